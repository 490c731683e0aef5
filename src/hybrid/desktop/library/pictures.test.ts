/*
 * Checks that Base64 conversions keep texts intact and that addresses are split into regions.
 */
import { expect, test } from 'vitest'
import { dataURLtoBlob, decode, encode } from './pictures'
import { OnSite } from './site'

test('texts and files are decoded without changes', async () => {
  expect(['图纸 100% #1+2', '', 'a/b?c=d&e'].map(text => decode(encode(text)))).toEqual(['图纸 100% #1+2', '', 'a/b?c=d&e'])
  // The four Base64 characters are three bytes, the UTF-8 form of one Chinese character; the
  // charset is dropped from the type.
  const blob = dataURLtoBlob('data:text/plain;charset=utf-8;base64,5bel')
  expect([blob.type, await blob.text()]).toEqual(['text/plain', '工'])
  expect(() => dataURLtoBlob('data:text/plain,a')).toThrow()
})

test.each([
  ['北京市北京市东城区', ['北京市', '北京市', '东城区']],
  ['内蒙古自治区锡林郭勒盟锡林浩特市', ['内蒙古自治区', '锡林郭勒盟', '锡林浩特市']],
  ['福建省厦门市思明区湖滨南路1号', ['福建省', '厦门市', '思明区']],
  ['福建省', ['福建省']],
  ['别处', []]
])('splits the address %s into its parts', (address, parts) => {
  expect(OnSite.Set(address)).toEqual(parts)
  // The joined parts must be a prefix of the address; street and number are left out.
  expect(address.startsWith(OnSite.Get(parts))).toBe(true)
})
