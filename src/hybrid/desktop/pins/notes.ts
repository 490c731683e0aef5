/** Notes on the model with their replies, in pages of five. */
import { reactive } from 'vue'
import { addModelReply, countModelNotes, deleteModelReply } from '@/api/ModelDesk'
import { deleteModelNote, getModelNotes, type ModelNote, type ModelReply } from '@/api/ModelViewer'
import { actOn } from '@/common/actOn'
import { onceEach } from '@/common/once'
import { usePageData } from '@/components/load'
import { confirmDeletion, showError, showSuccess } from '@/runtime/dialogs'
import { isMissing, mayBeStored } from '@/utils/request'
import { combineFilters, where } from '@/utils/where'
import { noteImage, repliesOf, replyImage } from '../../panels/modelNotes'
import { elementsOf } from '../../panels/pinned'
import type { Client } from '../client'
import type { Board } from './panel'

const pageSize = 5

/** Replaces the images of a note with their URLs. */
const complete = (project: string, note: ModelNote) => ({
  ...note,
  GraffitiImg: noteImage(project, note),
  ProjectModelCommentReplies: repliesOf(note).map(reply => ({ ...reply, GraffitiImg: replyImage(project, reply) }))
})
type ShownNote = ReturnType<typeof complete>

export function createNotes({ scene, turns, open, close }: Board, { noteForms }: Client) {
  const ProjectID = scene.project
  const withoutForms = (): void => {
    console.warn('The client has no forms for notes: pass it noteForms.')
    showError('当前客户端不支持此操作')
  }

  async function addReply(note: ShownNote): Promise<void> {
    const Content = postil.txt_Comment[note.ID]?.trim()
    if (!Content) return showError('请输入评论内容!')
    const body = new FormData()
    body.append('Content', Content)
    body.append('ProjectModelViewport_ID', note.ID)
    const reply = await addModelReply(body, { ProjectID })
    note.ProjectModelCommentReplies.unshift({ ...reply, GraffitiImg: replyImage(ProjectID, reply) })
    // The user may have gone on typing.
    if (postil.txt_Comment[note.ID]?.trim() === Content) delete postil.txt_Comment[note.ID]
    showSuccess('添加成功!')
  }

  /** The search term of the displayed notes. */
  let searched = ''

  const postil = reactive({
    isShow: false,
    /** Search term for the names */
    Seach: '',
    currentPage: 1,
    allDataNum: 0,
    DataList: [] as ShownNote[],
    nowPostil: undefined as ShownNote | undefined,
    /** Drafts of replies by the note's ID */
    txt_Comment: {} as Record<string, string>,

    /** Opens the panel with a page of notes. */
    async Get(): Promise<void> {
      open()
      postil.isShow = true
      const isLast = turns.begin()
      // The current page may not exist in the results of a new search.
      if (postil.Seach !== searched) postil.currentPage = 1
      searched = postil.Seach
      const filter = combineFilters(postil.Seach && where`Name!=${null} And Name.Contains(${postil.Seach})`)
      const skip = (postil.currentPage - 1) * pageSize
      const [notes, number] = await Promise.all([
        getModelNotes({ ProjectID, take: pageSize, skip, order: 'CreatedTime desc', isRelation: 1, where: filter }),
        countModelNotes({ ProjectID, where: filter })
      ])
      if (!isLast()) return
      postil.DataList = notes.map(note => complete(ProjectID, note))
      postil.nowPostil = postil.DataList.find(({ ID }) => ID === postil.nowPostil?.ID) ?? postil.nowPostil
      postil.allDataNum = number
    },

    /** Opens the client's form for a new note, and passes the arguments on. */
    Add: (type?: unknown, data?: unknown): void => (noteForms?.Add ?? withoutForms)(type, data),
    /** Opens the client's form for a reply. */
    CommentAdd: (note: ShownNote): void => (noteForms?.CommentAdd ?? withoutForms)(note),

    /** Selects a note, for `Delete`. */
    SelectPostil(note: ShownNote): void {
      postil.nowPostil = note
    },
    /** Deletes the selected note, after a question. */
    async Delete(): Promise<void> {
      const note = postil.nowPostil
      if (!note) return showError('请选择要删除的批注！')
      if (!(await confirmDeletion(note.Name))) return
      try {
        await actOn(note, () => deleteModelNote({ ProjectID, ID: note.ID }))
      } catch (error) {
        // The note may be deleted. If it isn't, the user can select it again in the reloaded list.
        if (mayBeStored(error) || isMissing(error)) postil.nowPostil = undefined
        throw error
      }
      postil.DataList = postil.DataList.filter(({ ID }) => ID !== note.ID)
      postil.allDataNum--
      postil.nowPostil = undefined
      showSuccess('删除成功！')
    },

    /** Saves the reply that was typed for a note. */
    SaveComment: onceEach(addReply, note => note.ID),
    /** Deletes a reply, after a question. */
    async DeleteComment({ ID, Content }: ModelReply, note: ShownNote): Promise<void> {
      if (!(await confirmDeletion(Content))) return
      await deleteModelReply({ ProjectID, ID })
      note.ProjectModelCommentReplies = note.ProjectModelCommentReplies.filter(reply => reply.ID !== ID)
      showSuccess('删除成功！')
    },

    /** Marks the elements of a note, and turns to where it was written. */
    SetViewPos(note: ShownNote): void {
      scene.highlight.OnShowPosition(elementsOf(note))
    },
    /** Closes the panel. */
    Close(): void {
      postil.isShow = false
      close()
    }
  })
  usePageData(async () => {
    if (postil.isShow) await postil.Get()
    return true
  })
  return postil
}
