/** Drawings and building models. */
import { plainAreas } from '../../area'

/**
 * The line break in the template literal separates two names, as the spaces do.
 */
export default plainAreas(
  `ProjectCadDrawing ProjectCadDrawingClass ProjectDrawingFile ProjectDrawingFileClass ProjectModel ProjectModelClass
  ProjectScenarioComparison`,
  { readOnly: true }
)
