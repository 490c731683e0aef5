/** Buildings and their parts, with their progress in each month. */
import { area, plainAreas } from '../../area'
import { manualOrder, type Ordered } from '../../manualOrder'
import { type Row, table } from '../../rows'

const buildings = table<Ordered>('ProjectBuilding')
const progress = table<Row & { ProjectBuilding_ID?: string }>('ProjectBuildingProgress')
/**
 * Parent_ID is the grouping field, so a building is ordered among those with the same parent.
 */
const { rules, move } = manualOrder(buildings, ['Parent_ID'])

/**
 * Progress is stored in rows of its own that point to their building. They are gathered on each
 * reading, within the project, so the building's record needs no copy of them.
 */
const progressOf = ({ ID }: Row, { scope }: { scope: string }) =>
  progress.all(scope).filter(({ ProjectBuilding_ID }) => ProjectBuilding_ID === ID)

export default [
  ...plainAreas('ProjectBuildingProgress'),
  area(buildings, {
    ...rules,
    relations: { Parent: buildings },
    children: [
      [buildings, 'Parent_ID'],
      [progress, 'ProjectBuilding_ID']
    ],
    computed: { ProjectBuildingProgress: progressOf },
    actions: {
      'GET {ID}/MoveUp': ({ record, query }) => move(record, true, query('Neighbour_ID')),
      'GET {ID}/MoveDown': ({ record, query }) => move(record, false, query('Neighbour_ID'))
    }
  })
]
