/** The models that a page has open, each in a slot of its own: the elements of slot 0 have keys like "tag0_125". */
import { computed, reactive } from 'vue'
import type { ElementName } from '@/common/elements'
import type { Engine } from '../engine/engine'
import type { SelectedElement } from './elements'

/** A model as the server lists it. */
export interface ModelRecord {
  ID: string
  Name: string
  /** The name of its package. */
  DBName: string
}

export interface OpenModel extends ModelRecord {
  /** The prefix of its elements' keys. */
  tag: string
  /** A removed model keeps its slot, so that the others keep their tags. */
  state: 'loading' | 'open' | 'failed' | 'removed'
  /** How much of it has come, 0 to 1. */
  share: number
}

export type Models = ReturnType<typeof createModels>

/** `packages` is the address of the folder in which the server keeps the models' packages. */
export function createModels({ commands }: Engine, packages: string) {
  const slots = reactive<OpenModel[]>([])
  const isHere = ({ state }: OpenModel): boolean => state === 'loading' || state === 'open'
  /** Models that are open, or on their way. */
  const list = computed(() => slots.filter(isHere))
  const isLoading = computed(() => slots.some(({ state }) => state === 'loading'))
  const slotOf = (ID: string): OpenModel | undefined => list.value.find(model => model.ID === ID)

  const ended: (() => void)[] = []

  function end(tag: string, state: OpenModel['state']): void {
    const model = slots.find(slot => slot.tag === tag)
    if (model?.state === 'loading') model.state = state
    if (isLoading.value) return
    for (const done of ended.splice(0)) done()
  }
  commands.OnModelLoaded = tag => end(tag, 'open')
  commands.OnModelFailed = tag => end(tag, 'failed')
  commands.OnModelCancelled = tag => end(tag, 'removed')
  commands.OnLoadModelProcess = (share, tag) => {
    const model = slots.find(slot => slot.tag === tag)
    if (model) model.share = share
  }

  const models = {
    slots,
    list,
    isLoading,
    slotOf,

    /** Opens models beside those that are open; resolves when the last one has arrived or failed. */
    async open(records: readonly ModelRecord[]): Promise<void> {
      for (const { ID, Name, DBName } of records) {
        if (slotOf(ID)) continue
        const tag = `tag${slots.length}`
        // The server hasn't converted every model.
        slots.push({ ID, Name, DBName, tag, state: DBName ? 'loading' : 'failed', share: 0 })
        if (!DBName) continue
        const name = encodeURIComponent(DBName)
        commands.AddModel(`${packages}/${name}/${name}.json`, tag)
      }
      if (isLoading.value) await new Promise<void>(done => ended.push(done))
    },

    remove(ID: string): void {
      const model = slotOf(ID)
      if (!model) return
      model.state = 'removed'
      commands.RemoveModel(model.tag)
    },

    /** The key of an element; nothing when its model isn't open. */
    keyOf({ ModelID, ID }: ElementName): string | undefined {
      const model = slotOf(ModelID)
      return model && `${model.tag}_${ID}`
    },
    /** The keys of elements as the engine takes them. Those of models that aren't open fall away. */
    keysOf(elements: readonly ElementName[]): string {
      return elements.flatMap(element => models.keyOf(element) ?? []).join('#')
    },
    elementOf(key: string): SelectedElement | undefined {
      const [tag, ID = ''] = key.split('_')
      const model = list.value.find(slot => slot.tag === tag)
      return model && { ModelID: model.ID, ModelName: model.Name, ID }
    }
  }
  return models
}
