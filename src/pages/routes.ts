/** The paths of all pages, for tools that go through the app. The app itself finds a page by its path, in table.ts. */
import { readdirSync } from 'node:fs'

const isPage = (file: string): boolean => /^\/\w+\/.+\/.+\.(vue|ts)$/.test(file) && !/\/parts\/|\/area\.ts$|\.test\.ts$/.test(file)

export const routes: readonly string[] = ['pages', 'pagesOA'].flatMap(folder =>
  readdirSync(new URL(`../${folder}`, import.meta.url), { recursive: true, encoding: 'utf8' })
    .map(file => `/${folder}/${file}`)
    .filter(isPage)
    .map(file => file.replace(/\.\w+$/, ''))
)
