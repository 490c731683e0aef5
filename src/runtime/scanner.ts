/** Reads QR codes with the camera. On a computer without a camera, the user can type the code. */
import { loadCode } from './code'
import { showMessage } from './dialogs'
import { explainRefusal } from './media'
import { isNative } from './native'

const cancelled = 'OS-PLUG-BARC-0006'
const refused = 'OS-PLUG-BARC-0007'

async function hasCamera(): Promise<boolean> {
  const devices = (await navigator.mediaDevices?.enumerateDevices()) ?? []
  return devices.some(({ kind }) => kind === 'videoinput')
}

/** Resolves to the text of the code, or to an empty string if the user cancels. */
export async function scanCode(): Promise<string> {
  if (!isNative && !(await hasCamera())) return prompt('请输入二维码内容') ?? ''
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
  try {
    return (await CapacitorBarcodeScanner.scanBarcode(options)).ScanResult
  } catch (error) {
    const { code } = error as { code?: string }
    if (code === refused) await explainRefusal('需要相机权限')
    else if (isNative && code !== cancelled) showMessage({ text: '扫描失败' })
    return ''
  }
}
