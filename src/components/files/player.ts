/** Plays audio files, one at a time in the whole app. */
import { onBeforeUnmount, readonly, shallowRef } from 'vue'
import { showMessage } from '@/runtime/dialogs'

const playing = shallowRef<string>()
let audio: HTMLAudioElement | undefined

function stop(): void {
  audio?.pause()
  playing.value = undefined
}

function play(url: string): void {
  stop()
  const started = new Audio(url)
  audio = started
  playing.value = url
  const ended = () => {
    if (audio === started) playing.value = undefined
  }
  started.onended = ended
  started.play().catch(() => {
    if (audio === started && playing.value) showMessage({ text: '播放失败！' })
    ended()
  })
}

/** `playing` is the URL of the current audio file. Playback stops when the component is unmounted. */
export function usePlayer() {
  onBeforeUnmount(stop)
  return { playing: readonly(playing), play, stop, toggle: (url: string): void => (playing.value === url ? stop() : play(url)) }
}
