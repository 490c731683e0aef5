import { readdirSync } from 'node:fs'

/** Returns the names of a folder's modules in alphabetical order, without tests and subfolders. */
export const modulesIn = (folder: URL): string[] =>
  readdirSync(folder)
    .flatMap(name => /^(\w+)\.ts$/.exec(name)?.[1] ?? [])
    .toSorted()
