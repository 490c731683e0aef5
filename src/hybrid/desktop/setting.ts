/** Settings for the display of the model, for walking, and for the controls. */
import { reactive, watch } from 'vue'
import { backColours, backPicture } from '../panels/backgrounds'
import type { Scene } from '../scene/scene'

export function createSetting({ commands, selection, engine, camera }: Scene) {
  const setting = reactive({
    backColour: 'grey',
    isSetBackImage: false,
    isApplyGravity: false,
    isApplyCollision: false,
    /** Whether to mark all other elements instead of the selected ones. */
    bOpposite: selection.bOpposite,
    rightMenuShow: true,
    cubeBoxShow: true
  })
  watch(
    () => backColours[setting.backColour],
    colour => colour && commands.SetBackColor(...colour),
    { immediate: true }
  )
  watch(
    () => setting.isApplyGravity,
    on => commands.ApplyGravity(on)
  )
  // A change of the camera mode turns gravity off, except for the walking figure.
  watch(camera.mode, mode => mode === 1 && commands.ApplyGravity(setting.isApplyGravity))
  watch(
    () => setting.isApplyCollision,
    on => commands.ApplyCollision(on)
  )
  watch(
    () => setting.isSetBackImage,
    on => (on ? commands.SetBackImg(backPicture) : commands.RemoveBackImg())
  )
  watch(
    () => setting.cubeBoxShow,
    on => {
      for (const part of engine.state.KV_cubeScene.children) part.visible = on
    }
  )
  return setting
}
