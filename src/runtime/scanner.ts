/** Reads QR codes with the phone's camera. On a computer without one the code can be typed. */
import { loadCode } from './code'
import { isNative } from './native'

async function hasCamera(): Promise<boolean> {
  const devices = (await navigator.mediaDevices?.enumerateDevices()) ?? []
  return devices.some(({ kind }) => kind === 'videoinput')
}

/** The text of the code; nothing when the user leaves without one. */
export async function scanCode(): Promise<string> {
  if (!isNative && !(await hasCamera())) return prompt('请输入二维码内容') ?? ''
  // Fetched when it is needed: its browser side is larger than most pages.
  const { CapacitorBarcodeScanner, CapacitorBarcodeScannerTypeHint, CapacitorBarcodeScannerAndroidScanningLibrary } = await loadCode(
    () => import('@capacitor/barcode-scanner')
  )
  const options = {
    hint: CapacitorBarcodeScannerTypeHint.QR_CODE,
    // The other one needs services that many phones here don't have.
    android: { scanningLibrary: CapacitorBarcodeScannerAndroidScanningLibrary.ZXING }
  }
  return CapacitorBarcodeScanner.scanBarcode(options).then(
    ({ ScanResult }) => ScanResult,
    () => ''
  )
}
