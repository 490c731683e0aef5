/** Reads QR codes with the camera. On a computer without a camera, the user can type the code. */
import { loadCode } from './code'
import { isNative } from './native'

async function hasCamera(): Promise<boolean> {
  const devices = (await navigator.mediaDevices?.enumerateDevices()) ?? []
  return devices.some(({ kind }) => kind === 'videoinput')
}

/** Resolves to the text of the code, or to an empty string if the user cancels. */
export async function scanCode(): Promise<string> {
  if (!isNative && !(await hasCamera())) return prompt('请输入二维码内容') ?? ''
  // Loaded on demand: its code for browsers is larger than most pages.
  const { CapacitorBarcodeScanner, CapacitorBarcodeScannerTypeHint, CapacitorBarcodeScannerAndroidScanningLibrary } = await loadCode(
    () => import('@capacitor/barcode-scanner')
  )
  const options = {
    hint: CapacitorBarcodeScannerTypeHint.QR_CODE,
    // The other library needs Google services, which many phones in China don't have.
    android: { scanningLibrary: CapacitorBarcodeScannerAndroidScanningLibrary.ZXING }
  }
  return CapacitorBarcodeScanner.scanBarcode(options).then(
    ({ ScanResult }) => ScanResult,
    () => ''
  )
}
