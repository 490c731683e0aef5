/*
 * Runs both generators of `./desktop-api` on the real source, so that an outdated guide or a type
 * that can't be declared fails here.
 */
import { mkdtempSync, readdirSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { readGuide, writeTypes } from './desktop-api'

test('the guide of the desktop library is up to date: `npm run docs` updates it', () => {
  const { written, current } = readGuide()
  expect(written).toBe(current)
})

test('all types of the desktop library can be declared: those in its signatures are exported', () => {
  const folder = mkdtempSync(join(tmpdir(), 'types-'))
  // Throws on compiler diagnostics before it writes a file.
  writeTypes(folder)
  expect(readdirSync(folder)).toContain('controller.d.ts')
  rmSync(folder, { recursive: true })
})
