/** Elements and properties of models for the viewer, and the notes and views that people store in it. */
import { area, homeOf, isVisible, plainAreas, type RequestContext, service } from '../../area'
import { throwHttpError } from '../../httpError'
import { findPerson, isInProject } from '../../people'
import { noID, type Row, type Table, table } from '../../rows'
import { mustBeAuthor, newRecord } from '../../saving'
import { select } from '../../select'
import { component, costOf, elementsIn, propertiesOf, treeOf } from '../../viewer/buildings'
import { isRelationTable, linkedTo, relationTables } from '../../viewer/links'

/**
 * The row holds only the name of the building data. Elements, tree and costs are looked up by
 * `DBName`.
 */
interface Model extends Row {
  DBName: string
}
interface View extends Row {
  IsDefault: boolean
}
interface Property extends Row {
  Name: string
  ComponentName: string
  ProjectModel_ID: string
  Component_ID: string
}

const models = table<Model>('ProjectModel')
const views = table<View>('ProjectModelView')
/**
 * These rows are stored with an empty scope instead of a project. Access to them is therefore
 * decided by the project of the model in `ProjectModel_ID`.
 */
const properties = table<Property>('ProjectModelExtendProperty')
const notes = table('ProjectModelViewport')
const replies = table<Row & { ProjectModelViewport_ID: string }>('ProjectModelCommentReply')
const codes = table<Row & { Category?: string }>('QRCodeCustom')
const problems = table<Row & { ProjectOptimizationproposal_ID: string }>('ProjectOptimizationproposalDetail')

const throwMissing = () => throwHttpError('该构件不存在', 404)
/**
 * The ID is lower-cased, so the spelling that a client uses doesn't matter. The search covers only
 * the project of the request, so a model of another project gives 404.
 */
const modelOf = ({ scope, query }: RequestContext): Model =>
  models.find(query('modelID')?.toLowerCase(), scope) ?? throwHttpError('该模型不存在', 404)
/**
 * Element IDs are unique only within a model, so the model is found first. An unknown model and an
 * unknown element both give 404, with different messages.
 */
const elementOf = (call: RequestContext) => elementsIn(modelOf(call).DBName).get(call.query('glid') ?? '') ?? throwMissing()

/** Returns the records that are linked to an element, without those that their own list leaves out, such as deleted files. */
function linkedIn(rows: Table, call: RequestContext, element?: string, model?: string) {
  // A table without an area has no rules for visibility, and all its linked rows pass.
  const home = homeOf(rows)
  return linkedTo(rows.all(call.scope), element, model).filter(row => !home || isVisible(home, row, call))
}

/** Clients send long filters in the body. */
const posted = (call: RequestContext): RequestContext => ({
  ...call,
  // Only `where` is taken from the body, as an empty text if it is missing. Other names still come
  // from the address.
  query: name => (name === 'where' ? String(call.body.where ?? '') : call.query(name))
})

/** Added properties belong to a model, and can be accessed by the members of its project. */
function allowedModel({ user }: RequestContext, modelID: unknown): string {
  // A missing ID becomes the text "undefined", which matches no model and so ends with 404.
  const id = String(modelID).toLowerCase()
  const project = models.scopeOf(id) ?? throwHttpError('该模型不存在', 404)
  // Callers store and compare the returned ID, not the one from the request, so that rows hold the
  // lower-case form.
  return isInProject(user, project) ? id : throwHttpError('项目内不存在该用户', 403)
}
/**
 * The only fields that can be edited later. PUT passes nothing else on, so a property stays with
 * its model and element whatever the body contains.
 */
const propertyFields = ({ body: { Name = '', ComponentName = '' } }: RequestContext) => ({
  Name: String(Name),
  ComponentName: String(ComponentName)
})

/** Makes a view the project's default. The empty ID clears the default. */
function setDefault({ scope, id }: RequestContext & { id: string }): string {
  // Checked before the loop, which would otherwise clear the current default for an unknown ID.
  if (id !== noID && !views.find(id, scope)) throwHttpError('该数据不存在或已被删除', 404)
  // Writes only the views whose flag has to change. If A is the default and B is chosen, A gets
  // false, B gets true and the others aren't touched. With the empty ID no view matches, so the
  // default is cleared.
  for (const { ID, IsDefault } of views.all(scope)) if (IsDefault !== (ID === id)) views.update(ID, { IsDefault: ID === id })
  return '设置成功！'
}

export default [
  service('ProjectModel', {
    'POST List': call => select(models.all(call.scope), posted(call)).matching,
    'GET AllTree': call => treeOf(modelOf(call).DBName),
    'GET Tree': call => propertiesOf(elementOf(call)),
    'GET Component': call => component(elementOf(call)),
    'GET {glid}/CostInfo': ({ glid, ...call }) => {
      // The element's ID is part of the path here, so `elementOf`, which reads it from the query,
      // can't be used.
      const { DBName } = modelOf(call)
      return costOf(DBName, elementsIn(DBName).get(glid) ?? throwMissing())
    }
  }),

  service('ComponentRelationModule', {
    'GET {glid}/GetModule': ({ glid, ...call }) =>
      Object.entries(relationTables).flatMap(([TableName, rows]) =>
        linkedIn(rows, call, glid, call.query('modelID')).length ? { TableName } : []
      ),
    'GET GetComponentRelationInfo': call => {
      const { query } = call
      const TableName = query('tableName')
      // The name comes from the client and selects a table, so it must be one of the known names
      // before it is used as a key.
      if (!isRelationTable(TableName)) return throwHttpError('没有该类关联数据')
      const rows = linkedIn(relationTables[TableName], call, query('glid'), query('modelID'))
      // Without linked rows the answer is an empty list, not an entry with an empty
      // `RelationInfo`.
      return rows.length ? [{ TableName, RelationInfo: rows.map(row => ({ BaseData: row, SysUser: findPerson(String(row.UserID)) })) }] : []
    }
  }),

  area(views, {
    // Clients send the whole view when they rename it. Only `SetDefaultView` changes the default.
    beforeSave: (_view, _call, old) => ({ IsDefault: old?.IsDefault ?? false }),
    actions: {
      // The viewer needs all views, so its values for pagination are ignored.
      GET: ({ scope }) => views.all(scope).toReversed(),
      'PUT {id}/SetDefaultView': setDefault,
      'DELETE {ID}': ({ record }) => {
        views.remove(record.ID)
        return record.ID
      }
    }
  }),

  area(properties, {
    // A list request names no project, so each row is checked through the project of its model.
    visible: ({ ProjectModel_ID }, { user }) => isInProject(user, models.scopeOf(ProjectModel_ID) ?? ''),
    actions: {
      'GET {model}/{element}': ({ model, element, ...call }) => {
        const id = allowedModel(call, model)
        // Both IDs are compared, because two models can contain the same element ID.
        return properties.all('').filter(row => row.ProjectModel_ID === id && row.Component_ID === element)
      },
      POST: call => {
        const ProjectModel_ID = allowedModel(call, call.body.ProjectModel_ID)
        const Component_ID = String(call.body.Component_ID ?? throwHttpError('请选择构件'))
        // `newRecord` comes first, so the checked model ID and the converted texts replace values
        // of the same name.
        return properties.insert('', { ...newRecord(call), ...propertyFields(call), ProjectModel_ID, Component_ID })
      },
      'PUT {ID}': ({ record, ...call }) => properties.update(record.ID, propertyFields(call)),
      'DELETE {ID}': ({ record }) => {
        properties.remove(record.ID)
        return record
      }
    }
  }),

  area(notes, {
    children: [[replies, 'ProjectModelViewport_ID']],
    computed: {
      // Looked up at each read instead of being stored in the note, so new replies appear without
      // a change to it.
      ProjectModelCommentReplies: ({ ID }, { scope }) => replies.all(scope).filter(reply => reply.ProjectModelViewport_ID === ID)
    }
  }),
  area(replies, { guard: mustBeAuthor }),
  area(codes, { visible: ({ Category }, { query }) => !query('tag') || Category === query('tag') }),
  ...plainAreas('ProjectOptimizationproposal', { children: [[problems, 'ProjectOptimizationproposal_ID']] }),
  area(problems, {
    actions: {
      'GET GetProjectOptimizationproposalDetialList': ({ scope, query }) => ({
        details: problems.all(scope).filter(row => row.ProjectOptimizationproposal_ID === query('projectOptimizationproposalID'))
      })
    }
  }),

  service('ProjectFiles', {
    'GET Component': call => linkedIn(table('ProjectFiles'), call, call.query('ComID'), call.query('ModelID'))
  })
]
