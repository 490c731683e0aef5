/** Records voice notes, and plays the last one. Times are in whole seconds. */
import { computed, onBeforeUnmount, ref, shallowRef, watch } from 'vue'
import { usePlayer } from '@/components/files/player'
import { showMessage } from '@/runtime/dialogs'
import type { Microphone } from '@/runtime/microphone'
import { currentTime } from '@/utils/clock'

interface Take {
  file: File
  url: string
  length: number
}

export function useRecorder(microphone: () => Microphone | undefined, limits: () => { minTime: number; maxTime: number }) {
  const seconds = ref(0)
  const recording = ref(false)
  const take = shallowRef<Take>()
  const player = usePlayer()
  const playing = computed(() => !!take.value && player.playing.value === take.value.url)

  let ticks: ReturnType<typeof setInterval> | undefined
  /** Updates the displayed time every 100 ms for `length` seconds. */
  function run(length: number, show: (passed: number) => number, done?: () => void) {
    clearInterval(ticks)
    // The phone's clock may be corrected meanwhile.
    const start = performance.now()
    ticks = setInterval(() => {
      const passed = Math.min(length, Math.floor((performance.now() - start) / 1000))
      seconds.value = show(passed)
      if (passed < length) return
      clearInterval(ticks)
      done?.()
    }, 100)
  }

  function forget() {
    clearInterval(ticks)
    player.stop()
    if (take.value) URL.revokeObjectURL(take.value.url)
    take.value = undefined
    recording.value = false
    seconds.value = 0
  }
  onBeforeUnmount(forget)

  /** During a phone call, for example, other applications can't use the microphone. */
  function fail() {
    forget()
    showMessage({ text: '录音失败，请重试' })
  }

  let started: Promise<void> | undefined
  function start() {
    forget()
    recording.value = true
    started = microphone()?.start()
    started?.catch(fail)
    run(limits().maxTime, passed => passed, stop)
  }

  async function stop() {
    if (!recording.value) return
    recording.value = false
    clearInterval(ticks)
    const length = seconds.value
    let file: File | undefined
    try {
      await started
      file = await microphone()?.stop(`录音${currentTime().format('YYYYMMDDHHmmss')}`)
    } catch {
      // Android can't end a recording that has only just begun.
      if (length > 0 && !recording.value) fail()
    }
    // A new recording may have started meanwhile.
    if (!file || recording.value) return
    if (length >= limits().minTime) take.value = { file, url: URL.createObjectURL(file), length }
    else if (length > 0) showMessage({ text: `不能小于${limits().minTime}秒,请重新录制` })
  }

  function listen() {
    if (!take.value) return
    const { url, length } = take.value
    player.toggle(url)
    if (playing.value) run(length, passed => length - passed)
  }
  watch(playing, now => {
    if (now || !take.value) return
    clearInterval(ticks)
    seconds.value = take.value.length
  })

  return { seconds, recording, take, playing, start, stop, listen, forget }
}
