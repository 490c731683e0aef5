/** Buildings and their parts, with their progress in each month. */
import { area, plainAreas } from '../../area'
import { manualOrder, type Ordered } from '../../manualOrder'
import { type Row, table } from '../../rows'

const buildings = table<Ordered>('ProjectBuilding')
const progress = table<Row & { ProjectBuilding_ID?: string }>('ProjectBuildingProgress')
const { rules, move } = manualOrder(buildings, ['Parent_ID'])

const progressOf = ({ ID }: Row, { scope }: { scope: string }) =>
  progress.all(scope).filter(({ ProjectBuilding_ID }) => ProjectBuilding_ID === ID)

/** The parts of a building are deleted with it. */
function remove(record: Ordered, scope: string): Ordered {
  for (const part of buildings.all(scope)) if (part.Parent_ID === record.ID) remove(part, scope)
  for (const { ID } of progressOf(record, { scope })) progress.remove(ID)
  buildings.remove(record.ID)
  return record
}

export default [
  ...plainAreas('ProjectBuildingProgress'),
  area(buildings, {
    ...rules,
    relations: { Parent: buildings },
    computed: { ProjectBuildingProgress: progressOf },
    actions: {
      'DELETE {ID}': ({ record, scope }) => remove(record, scope),
      'GET {ID}/MoveUp': ({ record, query }) => move(record, true, query('Neighbour_ID')),
      'GET {ID}/MoveDown': ({ record, query }) => move(record, false, query('Neighbour_ID'))
    }
  })
]
