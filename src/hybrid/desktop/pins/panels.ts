/** All that can be pinned to the model, each kind for those whose menus hold its module. */
import { reactive } from 'vue'
import { getPinned } from '@/api/ModelViewer'
import { onElements } from '../../panels/pinKinds'
import { pinRecords } from '../../panels/pinned'
import type { Scene } from '../../scene/scene'
import type { Client } from '../client'
import { createTurns } from '../turns'
import { createClashForms } from './clashes'
import { createDrawings } from './drawings'
import { deskKinds, modules } from './kinds'
import { pinMedia } from './media'
import { createNotes } from './notes'
import { type Board, createPinPanel } from './panel'
import { createProjectChange } from './projectChange'

export function createPinPanels(scene: Scene, client: Client, HasQzModuleKey: (key: string) => boolean) {
  const { project, pins } = scene

  const board: Board = {
    scene,
    turns: createTurns(),
    open(keepsPins = false) {
      tuDing.CloseAll(!keepsPins)
      if (!keepsPins) scene.filter.reset()
      tuDing.isShowTuding = true
    },
    close() {
      tuDing.isShowTuding = false
      tuDing.ShuaXin()
    }
  }

  const panels = {
    QS: createPinPanel(board, deskKinds.QS),
    Contract: createPinPanel(board, deskKinds.Contract),
    Bid: createPinPanel(board, deskKinds.Bid),
    Darwing: createDrawings(board, client),
    ProjectChange: createProjectChange(board, client),
    ProjectForm: Object.assign(createPinPanel(board, deskKinds.ProjectForm), {
      /** The form itself is a page of the client. */
      Look: (ID: string) =>
        client.openFrame({
          title: '查看签证单',
          width: '1000px',
          height: '700px',
          url: `/Projects/Construct/ProjectFormLook?${new URLSearchParams({ ProjectID: project, ID })}`
        })
    }),
    QrCode: createPinPanel(board, deskKinds.QrCode),
    Postil: createNotes(board, client),
    CollisionProblem: createClashForms(board)
  }

  const tuDing = reactive({
    ...panels,
    /** A panel is open. */
    isShowTuding: false,
    /** Whether the user may see a kind. */
    showItem: (kind: string): boolean => !modules[kind] || HasQzModuleKey(modules[kind]),

    TuDingBtn: { Get: () => pinMedia(scene, client) },
    /** Issues beside whatever is pinned; a tap shows one where the client shows its issues. */
    QSTuDing: {
      async Get(): Promise<void> {
        const issues = await getPinned({ ProjectID: project, list: 'ProjectQS', isRelation: 1, where: onElements })
        const show = async (ID: string): Promise<void> => {
          if (client.showIssue) return client.showIssue(ID)
          await tuDing.QS.Get()
          await tuDing.QS.GetInfo(ID)
        }
        pinRecords(scene, issues, ({ ID }) => void show(ID), true)
      }
    },

    ShuaXin: (): void => pins.RemoveAllMarker(),
    CloseAll(removesPins = true): void {
      // Answers to earlier questions show no pins any more.
      board.turns.begin()
      if (removesPins) tuDing.ShuaXin()
      for (const panel of Object.values(panels)) panel.isShow = false
    }
  })
  return tuDing
}
