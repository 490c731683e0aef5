/*
 * Checks how `readSheet` turns a workbook into records, using small .xlsx files that are zipped in
 * memory from XML strings. `workbook` supplies the fixed parts, and each case passes only the rows
 * of the sheet that is listed first. The last case passes a file that is no workbook.
 */
import { strToU8, zipSync } from 'fflate'
import { expect, test } from 'vitest'
import { readSheet } from './spreadsheets'

/** Creates a workbook whose sheets are in a different order than their files. */
function workbook(rows: string): File {
  const main = 'xmlns="http://schemas.openxmlformats.org/spreadsheetml/2006/main"'
  const link = 'xmlns:r="http://schemas.openxmlformats.org/officeDocument/2006/relationships"'
  const parts = {
    'xl/workbook.xml': `<workbook ${main} ${link}><sheets><sheet name="清单" r:id="rId2"/><sheet name="空" r:id="rId1"/></sheets></workbook>`,
    'xl/_rels/workbook.xml.rels':
      '<Relationships><Relationship Id="rId1" Target="worksheets/sheet1.xml"/><Relationship Id="rId2" Target="worksheets/sheet2.xml"/></Relationships>',
    'xl/sharedStrings.xml': `<sst ${main}><si><t>名称</t></si><si><r><t>砖</t></r><r><t>墙</t></r><rPh><t>zhuan</t></rPh></si></sst>`,
    'xl/worksheets/sheet1.xml': `<worksheet ${main}/>`,
    'xl/worksheets/sheet2.xml': `<worksheet ${main}><sheetData>${rows}</sheetData></worksheet>`
  }
  // The sheet listed first links to sheet2.xml, which holds the rows. A reader that went by file
  // names would find the empty sheet1.xml.
  return new File([zipSync(Object.fromEntries(Object.entries(parts).map(([name, text]) => [name, strToU8(text)])))], '清单.xlsx')
}

test('the first sheet is read into rows, with the names in its first row as fields', async () => {
  const head = '<row><c r="A1" t="s"><v>0</v></c><c r="C1" t="inlineStr"><is><t>数量</t></is></c><c r="AA1" t="str"><v>合格</v></c></row>'
  const rows = [
    '<row><c r="A2" t="s"><v>1</v></c><c r="B2"><v>9</v></c><c r="C2"><v>12.5</v></c><c r="AA2" t="b"><v>1</v></c></row>',
    '<row><c r="A3"/></row>',
    '<row><c r="C4"><v>0</v></c></row>'
  ]
  // B2 is dropped as its column has no name, and row 3 as it is empty, but the 0 in C4 is kept.
  // The hint "zhuan" must not get into the text.
  expect(await readSheet(workbook(head + rows.join('')))).toEqual([{ 名称: '砖墙', 数量: 12.5, 合格: true }, { 数量: 0 }])
  expect(await readSheet(workbook(head))).toEqual([])
  // Without positions, cells are counted from the left.
  const unplaced = '<row><c t="str"><v>名称</v></c><c t="str"><v>数量</v></c></row><row><c t="str"><v>砖</v></c><c><v>3</v></c></row>'
  expect(await readSheet(workbook(unplaced))).toEqual([{ 名称: '砖', 数量: 3 }])
  await expect(readSheet(new File(['名称,数量'], 'a.csv'))).rejects.toThrow()
})
