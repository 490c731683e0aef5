/*
 * Tracks curtain wall and shear wall elements of the demo tower through the stages of their
 * delivery. Templates are stored first, then 60 elements, each with one history record per stage
 * reached so far. The stage depends on the storey of the element, and template and state IDs are
 * derived from names, so history, element and template agree without lookups.
 */
import { tower } from '../../../scripts/models-tower'
import { towerStoreys } from '../calendar'
import { type Site, seedSiteRecords } from '../fill'
import { at, pickCyclic, stableId } from '../make'
import { store } from '../store'
import { modelID } from './drawings'

/** The states of an element in their order, with their colours. */
const templates: Record<string, [state: string, colour: string][]> = {
  幕墙单元跟踪: [
    ['下单', '158,166,178'],
    ['加工完成', '255,193,7'],
    ['出厂', '255,129,64'],
    ['进场验收', '47,120,254'],
    ['安装完成', '27,210,131']
  ],
  核心筒铝模跟踪: [
    ['进场', '158,166,178'],
    ['入库', '255,193,7'],
    ['领料', '255,129,64'],
    ['安装', '47,120,254'],
    ['出场', '27,210,131']
  ]
}

const templateID = (site: Site, name: string): string => stableId(site.project, 'material template', name)
/**
 * Includes the template name, so that equal state names in two templates would still get different
 * IDs.
 */
const stateID = (site: Site, name: string, state: string): string => stableId(site.project, 'material state', name, state)

const fronts = tower.meshes.flatMap(({ parts }) => parts).filter(({ kind }) => kind === '幕墙' || kind === '剪力墙')

/** Tracked elements of the demo model. */
export default function trackedMaterials(site: Site): void {
  if (!site.isMain) return
  store(
    'MaterialTrackingTemplate',
    site.project,
    Object.entries(templates).map(([Name, states]) => ({
      by: '石明远',
      at: at(90, '10:00'),
      ID: templateID(site, Name),
      Name,
      ProjectMaterialTrackingTemplateState: states.map(([state, Color]) => ({ StateID: stateID(site, Name, state), Name: state, Color }))
    }))
  )
  seedSiteRecords(site, 'MaterialTracking', '材料跟踪', 60, ({ turn, daysAgo, by }) => {
    // Strides of seven spread the records over the model instead of taking neighbouring elements.
    // If the number of elements were a multiple of seven, only a seventh of them would ever be
    // picked.
    const element = pickCyclic(fronts, turn * 7)
    const TemplateName = element.kind === '幕墙' ? '幕墙单元跟踪' : '核心筒铝模跟踪'
    const states = templates[TemplateName] ?? []
    // The next state is reached every two weeks.
    const steps = Math.floor(((towerStoreys[element.storey] ?? 0) + 8) / 14)
    // Keeps the stage within the list. A storey value of 34 gives (34 + 8) / 14 = 3, the fourth
    // stage; 0 or a missing storey gives the first, and anything from 48 up the last.
    const reached = Math.min(Math.max(steps, 0), states.length - 1)
    const ID = stableId(site.project, 'material', turn)
    // Shared by the element and its history, so the two cannot differ in template or component.
    const common = {
      ModelID: modelID(site.project, 0),
      ComponentID: String(element.id),
      Name: element.name,
      Floor: element.storey,
      Family: element.kind,
      TemplateID: templateID(site, TemplateName),
      TemplateName,
      ProjectState: 4
    }
    const stateOf = (place: number) => {
      const [StateName = '', StateColor] = states[place] ?? []
      return { StateID: stateID(site, TemplateName, StateName), StateName, CurrentStateName: StateName, StateColor }
    }
    // One record for each stage up to the current one, five days apart. With stage 3 reached, they
    // are 15, 10, 5 and 0 days older than the element's own date.
    store(
      'ProjectMaterialTrackingRecord',
      site.project,
      states.slice(0, reached + 1).map((_, place) => ({
        by,
        at: at(daysAgo + (reached - place) * 5, '14:20'),
        ID: stableId(ID, place),
        MaterialTracking_ID: ID,
        ...common,
        ...stateOf(place)
      }))
    )
    // Shows the same stage as the newest history record.
    return { ID, ...common, ...stateOf(reached) }
  })
}
