import { readdirSync } from 'node:fs'

/** The modules of a folder, by the alphabet. Tests, and what lies in folders of its own, aren't among them. */
export const modulesIn = (folder: URL): string[] =>
  readdirSync(folder)
    .flatMap(name => /^(\w+)\.ts$/.exec(name)?.[1] ?? [])
    .toSorted()
