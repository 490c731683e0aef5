/** How far the elements of the project's models are on their way to the site. */
import { element, query, show } from '../records.js'

const row = (tag, ...cells) => element('tr', ...cells.map(cell => element(tag, ...[cell].flat())))

function state({ StateName, StateColor }) {
  const dot = element('i')
  dot.style.background = `rgb(${StateColor})`
  return [dot, StateName]
}

await show(`/api/Pro/${query.get('ProjectID')}/MaterialTracking`, materials => [
  element(
    'table',
    row('th', '构件', '楼层', '类别', '跟踪模板', '当前状态', '更新时间'),
    ...materials.map(one =>
      row('td', `${one.Name} ${one.ComponentID}`, one.Floor, one.Family, one.TemplateName, state(one), one.CreatedTime.slice(0, 10))
    )
  )
])
