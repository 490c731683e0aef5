/** Drawings and building models. */
import { plain } from '../../area'

export default plain(
  `ProjectCadDrawing ProjectCadDrawingClass ProjectDrawingFile ProjectDrawingFileClass ProjectModel ProjectModelClass
  ProjectScenarioComparison`,
  { readOnly: true }
)
