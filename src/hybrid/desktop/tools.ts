/** Tools that work on the whole scene. */
import { reactive } from 'vue'
import { showMessage } from '@/runtime/dialogs'
import { type Measure, measured } from '../panels/measures'
import type { Scene } from '../scene/scene'

export function createTools(scene: Scene) {
  const { commands } = scene
  const tools = reactive({
    /** Exploded view. */
    Blow: {
      value: 0,
      /** Moves the elements apart. */
      modelBlow(value: number): void {
        tools.Blow.value = value
        commands.Blow(value)
      }
    },
    /** Search for an element. */
    Search: {
      elementID: '',
      /** Moves the camera to the element with the entered ID. */
      flytoElement: () => scene.highlight.flytoElementByID(tools.Search.elementID.trim())
    },
    /** Section through the model. */
    Clip: {
      isClip: false,
      isShowClipBox: true,
      /** Begins or ends the section. */
      clipModel(): void {
        tools.measure()
        tools.Clip.isClip = !tools.Clip.isClip
        if (tools.Clip.isClip) {
          tools.Clip.isShowClipBox = true
          commands.StartClip()
          showMessage({ text: '右键剖切' })
        } else commands.StopClip()
      },
      /** Hides or shows the box around the section. */
      SetClipBoxVisible(isHidden: boolean): void {
        tools.measure()
        tools.Clip.isShowClipBox = !isHidden
        commands.SetClipBoxVisible(!isHidden)
      }
    },
    /** A rectangle chooses the elements in it. */
    kuangxuan: false,
    /** Begins or ends the selection by a rectangle (框选). */
    kuangXuan(): void {
      tools.kuangxuan = !tools.kuangxuan
      if (tools.kuangxuan) commands.StartRectCheck()
      else commands.CloseRectCheck()
    },
    /** The last result, shown while the user is measuring. */
    measureResult: { data: [] as string[], show: false },
    /** Begins to measure a distance, an angle, an area or a volume, or ends it. */
    measure(kind?: Measure): void {
      tools.measureResult = { data: [], show: !!kind }
      commands.StopMeasure()
      if (!kind) {
        // Lets the mouse drag the faces of the section again.
        if (tools.Clip.isClip && tools.Clip.isShowClipBox) commands.SetClipBoxVisible(true)
        return
      }
      commands.StartMeasure(Object.keys(measured).indexOf(kind))
      commands.OnMeasureResult = result => {
        const numbers = result.split(',')
        tools.measureResult.data = measured[kind].map(([label, unit], n) => `${label}${numbers[n]}${unit}`)
      }
    },
    /** Resets the view to its state after the models were loaded. Saved adjustments stay. */
    mobileRefresh(): void {
      scene.Refresh()
      tools.Blow.value = 0
      tools.Clip.isClip = false
      tools.measureResult = { data: [], show: false }
    },
    /** Moves the model that was clicked last, in millimetres. */
    ModelTranslation: scene.ModelTranslationXYZ,
    /** Turns the model that was clicked last, in degrees. */
    ModelRotation: scene.ModelRotation
  })
  const leaveRectangle = ({ key }: KeyboardEvent): void => {
    if (key === 'Escape' && tools.kuangxuan) tools.kuangXuan()
  }
  document.addEventListener('keyup', leaveRectangle, { signal: scene.engine.signal })
  return tools
}
