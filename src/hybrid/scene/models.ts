/** The models of a page. Each has its own slot: the keys of the elements in slot 0 are "tag0_125" and so on. */
import { computed, reactive } from 'vue'
import type { ElementName } from '@/common/elements'
import type { Engine } from '../engine/engine'
import type { SelectedElement } from './elements'

/** A model in the server's list */
export interface ModelRecord {
  ID: string
  Name: string
  /** Name of the model package */
  DBName: string
}

export interface OpenModel extends ModelRecord {
  /** Prefix of the elements' keys */
  tag: string
  /** A removed model keeps its slot, so that the others keep their tags. So does a failed one that is opened again. */
  state: 'loading' | 'open' | 'failed' | 'removed'
  /** Loading progress, from 0 to 1 */
  share: number
}

export type Models = ReturnType<typeof createModels>

/** `packages` is the URL of the server's folder with all model packages. */
export function createModels({ commands }: Engine, packages: string) {
  const slots = reactive<OpenModel[]>([])
  /** The models of the page, including those that have failed. */
  const all = computed(() => slots.filter(({ state }) => state !== 'removed'))
  const isHere = ({ state }: OpenModel): boolean => state === 'loading' || state === 'open'
  /** The models that are open or loading. */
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
    all,
    list,
    isLoading,
    slotOf,

    /** Opens further models. Resolves when all of them have been loaded or have failed. */
    async open(records: readonly ModelRecord[]): Promise<void> {
      for (const { ID, Name, DBName } of records) {
        if (slotOf(ID)) continue
        for (const earlier of slots) if (earlier.ID === ID) earlier.state = 'removed'
        const tag = `tag${slots.length}`
        // The server hasn't converted this model yet.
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

    /** Returns the key of an element, or `undefined` if its model isn't open. */
    keyOf({ ModelID, ID }: ElementName): string | undefined {
      const model = slotOf(ModelID)
      return model && `${model.tag}_${ID}`
    },
    /** Returns the keys of elements for the engine, joined by "#". Elements of models that aren't open are left out. */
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
