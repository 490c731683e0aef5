/** All panels with pins. Some are only available if the user's menus contain their module. */
import { reactive } from 'vue'
import { getPinned } from '@/api/ModelViewer'
import { createTurns } from '@/common/turns'
import { pageAddress } from '@/runtime/address'
import { onElements } from '../../panels/pinKinds'
import { pinRecords } from '../../panels/pinned'
import type { Scene } from '../../scene/scene'
import type { Client } from '../client'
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
      board.turns.begin()
      tuDing.isShowTuding = false
      tuDing.ShuaXin()
    }
  }

  const panels = {
    /** Quality and safety issues. */
    QS: createPinPanel(board, deskKinds.QS),
    /** Contracts, changes and supplementary agreements. */
    Contract: createPinPanel(board, deskKinds.Contract),
    /** Planned tenders. */
    Bid: createPinPanel(board, deskKinds.Bid),
    /** Drawings. */
    Darwing: createDrawings(board, client),
    /** Changes of the building, with the elements before and after. */
    ProjectChange: createProjectChange(board, client),
    /** Site instructions (签证单). */
    ProjectForm: Object.assign(createPinPanel(board, deskKinds.ProjectForm), {
      /** Opens a site instruction in a window. */
      Look: (ID: string) =>
        client.openFrame({
          title: '查看签证单',
          width: '1000px',
          height: '700px',
          url: pageAddress('/Projects/Construct/ProjectFormLook', { ProjectID: project, ID })
        })
    }),
    /** QR codes that users have made. */
    QrCode: createPinPanel(board, deskKinds.QrCode),
    /** Notes on the model (批注), with replies. */
    Postil: createNotes(board, client),
    /** Reports of elements that clash, with a form for each clash. */
    CollisionProblem: createClashForms(board)
  }

  const tuDing = reactive({
    ...panels,
    /** Whether a panel is open. */
    isShowTuding: false,
    /** Whether the user may see a kind of pins. */
    showItem: (kind: string): boolean => !modules[kind] || HasQzModuleKey(modules[kind]),

    /** Pictures, videos and cameras of the project. */
    TuDingBtn: {
      /** Pins them. */
      Get: () => pinMedia(scene, client, board.turns.join())
    },
    /** Quality and safety issues, in addition to the pins of an open panel. */
    QSTuDing: {
      /** Pins them. A click shows the issue in the client, or in the panel `QS`. */
      async Get(): Promise<void> {
        const isWanted = board.turns.join()
        const issues = await getPinned({ ProjectID: project, list: 'ProjectQS', isRelation: 1, where: onElements })
        const show = async (ID: string): Promise<void> => {
          if (client.showIssue) return client.showIssue(ID)
          // The last filter may exclude the issue.
          tuDing.QS.Type = tuDing.QS.types[0] ?? ''
          await tuDing.QS.Get()
          await tuDing.QS.GetInfo(ID)
        }
        if (isWanted()) pinRecords(scene, issues, ({ ID }) => void show(ID), true)
      }
    },

    /** Removes all pins (刷新). */
    ShuaXin: (): void => pins.RemoveAllMarker(),
    /** Closes all panels. */
    CloseAll(removesPins = true): void {
      // Prevents pending responses from adding pins.
      board.turns.begin()
      if (removesPins) tuDing.ShuaXin()
      for (const panel of Object.values(panels)) panel.isShow = false
    }
  })
  return tuDing
}
