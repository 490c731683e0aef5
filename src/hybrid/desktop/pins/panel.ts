/** Panels with records that are pinned to the model, one for each type. Only one panel is open. Opening another one removes its pins. */

import { reactive } from 'vue'
import type { AnyRecord } from '@/api/endpoint'
import { dayText } from '@/common/dates'
import { createTurns, type Turns } from '@/common/turns'
import { showError } from '@/runtime/dialogs'
import type { Block } from '@/shapes/blocks/blocks'
import { currentTime } from '@/utils/clock'
import type { Where } from '@/utils/where'
import { type PinKind, toPinQuery } from '../../panels/pinKinds'
import { elementsOf, pinRecords } from '../../panels/pinned'
import type { Scene } from '../../scene/scene'
import { highLight } from '../highLight'

/** The state that the panels share. */
export interface Board {
  scene: Scene
  /** Invalidated when another panel opens, so that pending responses don't add pins. */
  turns: Turns
  /** Closes the other panels, and removes their pins by default. */
  open(keepsPins?: boolean): void
  close(): void
}

export interface DeskKind extends PinKind {
  /** The filter for records with linked elements, if they aren't in `RelationComponent`. */
  linked?: Where
  /** Loads the filter options from the server, instead of `types`. */
  loadTypes?(project: string): Promise<readonly string[]>
  /** Loads the details of the selected record. */
  details(project: string, ID: string, type: string): Promise<AnyRecord>
  /** How the details are displayed. */
  blocks: readonly Block<AnyRecord>[]
}

/** Milliseconds until the same query can be sent again */
const pause = 1000

export function createPinPanel({ scene, turns, open, close }: Board, kind: DeskKind) {
  const chosen = createTurns()

  const panel = reactive({
    isShow: false,
    types: kind.types,
    Type: kind.types[0] ?? '',
    /** The period of the query */
    Star: '',
    To: currentTime().format('YYYY-MM-DD'),
    buttonDisabled: false,
    listData: [] as readonly AnyRecord[],
    /** The colour of each record's pin and elements, by its ID. */
    colours: new Map<string, string>() as ReadonlyMap<string, string>,
    /** ID of the selected record, and its details when they are loaded. */
    SelID: '',
    Info: undefined as AnyRecord | undefined,
    /** Returns how the list displays each record. */
    lines: () => kind.lines(panel.Type),
    blocks: kind.blocks,

    /** Opens the panel with the newest records, or with those of a period. */
    async Get(isQuery = false): Promise<void> {
      open()
      panel.isShow = true
      const isLast = turns.begin()
      if (isQuery) {
        panel.buttonDisabled = true
        setTimeout(() => {
          panel.buttonDisabled = false
        }, pause)
      }
      const query = toPinQuery(isQuery ? [panel.Star, panel.To] : undefined, kind.linked)
      const [records, types] = await Promise.all([kind.load(scene.project, query, panel.Type), kind.loadTypes?.(scene.project)])
      if (!isLast()) return
      if (types) panel.types = types
      const oldest = records.at(-1)
      if (oldest && !isQuery) panel.Star = dayText(oldest.CreatedTime) ?? ''
      panel.listData = records.filter(record => elementsOf(record).length)
      panel.colours = pinRecords(scene, panel.listData, ({ ID }) => void panel.GetInfo(ID))
    },

    /** Loads the details of a record. */
    async GetInfo(ID: string): Promise<void> {
      if (panel.SelID === ID) return
      panel.SelID = ID
      panel.Info = undefined
      const isLast = chosen.begin()
      try {
        const record = await kind.details(scene.project, ID, panel.Type)
        if (isLast()) panel.Info = record
      } catch (error) {
        // Lets another click retry the request.
        if (isLast()) panel.SelID = ''
        throw error
      }
    },

    /** Turns the view to where a record was made. */
    SetViewPos(record: AnyRecord): void {
      const [first, ...others] = elementsOf(record)
      if (!first) return
      if (scene.models.slotOf(first.ModelID)) scene.camera.LookTo([first, ...others])
      else showError(`"${first.ModelName}"没有打开！`)
    },

    /** Marks the elements of a record, and offers to open their models. */
    async ShowSelectedModel(record: AnyRecord): Promise<void> {
      const elements = elementsOf(record)
      if (elements.length) await highLight(scene, elements)
      else showError('未选择模型！')
    },

    /** Closes the panel. */
    Close(): void {
      panel.isShow = false
      close()
    }
  })
  return panel
}
export type PinPanel = ReturnType<typeof createPinPanel>
