/** Records sound as AAC in an ".m4a" file, the only format that both Android and iOS play. */

import { CapacitorAudioRecorder } from '@capgo/capacitor-audio-recorder'
import { showConfirm } from './dialogs'
import { explainRefusal, readPhoneFile } from './media'
import { isNative } from './native'

export interface Microphone {
  start(): Promise<void>
  /** Stops the recording and resolves to its file, with the extension of its format. */
  stop(name: string): Promise<File>
  close(): void
}

/** Asks for the permission. If it is denied, tells the user what to do and resolves to `undefined`. */
export async function openMicrophone(): Promise<Microphone | undefined> {
  try {
    return await (isNative ? openOnPhone() : openInBrowser())
  } catch (error) {
    if (error instanceof DOMException && error.name === 'NotAllowedError') await explainRefusal('需要麦克风权限')
    else await showConfirm({ title: isSecureContext ? '系统麦克风已关闭' : '当前网址不能录音，请改用 https 开头的网址', cancel: false })
  }
}

async function openOnPhone(): Promise<Microphone> {
  const { recordAudio } = await CapacitorAudioRecorder.requestPermissions()
  if (recordAudio !== 'granted') throw new DOMException('', 'NotAllowedError')
  let isRecording = false
  return {
    start() {
      isRecording = true
      return CapacitorAudioRecorder.startRecording()
    },
    async stop(name) {
      isRecording = false
      const { uri = '' } = await CapacitorAudioRecorder.stopRecording()
      return readPhoneFile(uri, `${name}.m4a`)
    },
    // Android would also delete the last recording, which may still be uploading.
    close: () => void (isRecording && CapacitorAudioRecorder.cancelRecording())
  }
}

async function openInBrowser(): Promise<Microphone> {
  const stream = await navigator.mediaDevices.getUserMedia({ audio: true })
  const mimeType = ['audio/mp4', 'audio/webm'].find(type => MediaRecorder.isTypeSupported(type))
  let recorder: MediaRecorder
  return {
    async start() {
      recorder = new MediaRecorder(stream, { mimeType })
      recorder.start()
    },
    stop: name =>
      new Promise(done => {
        const extension = mimeType === 'audio/mp4' ? 'm4a' : 'weba'
        recorder.ondataavailable = ({ data }) => done(new File([data], `${name}.${extension}`, { type: data.type }))
        recorder.stop()
      }),
    close() {
      for (const track of stream.getTracks()) track.stop()
    }
  }
}
