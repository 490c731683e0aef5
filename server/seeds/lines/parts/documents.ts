/*
 * Gives a project three folders, each with a subfolder for earlier versions, a text written online
 * and two attached files. `prefix` picks the tables, so the business lines share this code.
 */
import { attachmentsJson } from '../../files'
import { writer } from '../../line'
import { at, stableId } from '../../make'
import type { Name } from '../../people'

/** Folders with files, and a document that was written online. */
export function storeDocuments(prefix: string, project: string, by: Name): void {
  const write = writer(project, by)
  for (const [turn, Name] of ['收件资料', '计算底稿', '成果文件'].entries()) {
    // The ID is fixed before anything is written, because the subfolder and the files refer to it.
    const folder = stableId(project, 'folder', Name)
    const common = { Recycle: false, FileType: 0, UpdatedTime: at(10 + turn, '16:20'), IsCollet: false }
    write(`${prefix}ProjectFileClass`, { ...common, ID: folder, Name, Parent_ID: null, Parent: null, FileType: 2 })
    write(`${prefix}ProjectFileClass`, {
      ...common,
      ID: stableId(folder, 'below'),
      Name: '往期版本',
      Parent_ID: folder,
      Parent: { ID: folder, Name },
      FileType: 2
    })
    write(
      `${prefix}ProjectFile`,
      {
        ...common,
        Name: `${Name}说明`,
        OrzFileClass_ID: folder,
        Content: `<h3>${Name}</h3><p>本目录由专人维护，更新后请通知项目负责人。</p>`,
        AnnexFile: null
      },
      ...['工程量计算表', '检测报告'].map(Name => {
        // The size is read back from the attachment's JSON, so the row and its file agree.
        const AnnexFile = attachmentsJson(['sample', Name])
        return { ...common, Name, OrzFileClass_ID: folder, AnnexFile, Length: JSON.parse(AnnexFile)[0].Length }
      })
    )
  }
}
