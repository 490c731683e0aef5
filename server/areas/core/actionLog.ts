import { area } from '../../area'
import { isInProject } from '../../people'
import { type Row, table } from '../../rows'

interface Logged extends Row {
  ProjectInfo_ID: string
}

/** The log of actions on records, such as the use of a stamp. Users see the entries of their own projects. */
export default area(table<Logged>('ActionLog'), {
  readOnly: true,
  visible: ({ ProjectInfo_ID }, { user }) => isInProject(user, ProjectInfo_ID)
})
