/** Replaces the app's pickers, uploads and tables, which the library's forms don't have. */
export const pickerKinds = {}
export const uploadKinds = {}
export const rowKinds = {}
