/** Reads QR codes with the camera. In a browser without a suitable one, the user can type the code. */
import { loadCode } from './code'
import { showMessage } from './dialogs'
import { explainRefusal } from './media'
import { isNative } from './native'
import { currentPage } from './pages'

const cancelled = 'OS-PLUG-BARC-0006'
const refused = 'OS-PLUG-BARC-0007'

/**
 * Starts the browser's camera for a moment, with the constraints of the scanner. Rejects if that fails: the scanner itself wouldn't report
 * it, and couldn't be closed any more.
 */
async function tryCamera(): Promise<void> {
  const stream = await navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment', height: { min: 576, ideal: 1920 } } })
  for (const track of stream.getTracks()) track.stop()
}

/**
 * Lets the user close the browser's scanner by the back key, and by its button before the camera runs. The scanner itself ignores both.
 * Returns a function that ends this.
 */
function controlClosing(): () => void {
  const page = currentPage()
  const end = new AbortController()
  const listening = { capture: true, signal: end.signal }
  const button = () => document.getElementById('cap-os-barcode-scanner-close-button')
  let isRunning = false
  let isClosing = false
  const close = () => {
    if (isRunning) button()?.click()
    isClosing = true
  }
  // The scanner's own handler for this event comes first.
  const start = () =>
    setTimeout(() => {
      isRunning = true
      if (isClosing) close()
    })
  document.addEventListener('playing', start, listening)
  document.addEventListener(
    'click',
    event => {
      if (isRunning || event.target !== button()) return
      event.stopPropagation()
      close()
    },
    listening
  )
  page?.overlays.add(close)
  return () => {
    page?.overlays.delete(close)
    end.abort()
  }
}

/** Resolves to the text of the code, or to an empty string if the user cancels. */
export async function scanCode(): Promise<string> {
  const fault = isNative ? undefined : await tryCamera().catch((error: Error) => error.name)
  if (fault === 'NotAllowedError') {
    await explainRefusal('需要相机权限')
    return ''
  }
  if (fault) return prompt('请输入二维码内容') ?? ''
  // Loaded on demand: its code for browsers is larger than most pages.
  const library = await loadCode(() => import('@capacitor/barcode-scanner')).catch(() => undefined)
  if (!library) {
    showMessage({ text: '请检查网络设置!' })
    return ''
  }
  const { CapacitorBarcodeScanner, CapacitorBarcodeScannerTypeHint, CapacitorBarcodeScannerAndroidScanningLibrary } = library
  const options = {
    hint: CapacitorBarcodeScannerTypeHint.QR_CODE,
    // The other library needs Google services, which many phones in China don't have.
    android: { scanningLibrary: CapacitorBarcodeScannerAndroidScanningLibrary.ZXING }
  }
  const endControl = controlClosing()
  try {
    return (await CapacitorBarcodeScanner.scanBarcode(options)).ScanResult
  } catch (error) {
    const { code } = error as { code?: string }
    if (code === refused) await explainRefusal('需要相机权限')
    else if (isNative && code !== cancelled) showMessage({ text: '扫描失败' })
    return ''
  } finally {
    endControl()
  }
}
