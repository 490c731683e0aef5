/** The page behind the code of an element. */
import { html } from 'hono/html'
import { throwHttpError } from '../httpError'
import { type Row, table } from '../rows'
import { component, elementsIn, propertiesOf } from './buildings'

/**
 * Looks up a model and then one of its elements by `DBName`, and shows the element's properties as
 * a table.
 */
const models = table<Row & { DBName: string; Name: string }>('ProjectModel')

export function elementPage(project = '', modelID = '', ID = '') {
  // Model and project IDs are lowercased before the lookup, while the element's ID is used exactly
  // as sent. Either miss ends in a 404.
  const model = models.find(modelID.toLowerCase(), project.toLowerCase()) ?? throwHttpError('该模型不存在', 404)
  const element = elementsIn(model.DBName).get(ID) ?? throwHttpError('该构件不存在', 404)
  const { name, floor, family } = component(element)
  // Floor and family come first, in the same shape as the other properties, so one template
  // renders every row.
  const rows = [{ name: '楼层', value: floor }, { name: '族', value: family }, ...propertiesOf(element)]
  return html`<!doctype html>
<html lang="zh-CN">
  <meta charset="utf-8">
  <meta name="viewport" content="width=device-width, initial-scale=1">
  <title>${name}</title>
  <link rel="stylesheet" href="/dozuziz/view/records.css">
  <h2>${name}</h2>
  <p>${model.Name}</p>
  <table>${rows.map(row => html`<tr><th>${row.name}</th><td>${row.value}</td></tr>`)}</table>
</html>`
}
