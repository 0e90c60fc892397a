import { registerPlugin } from '@capacitor/core';
import type { CapacitorBarcodeScannerPlugin } from '@capacitor/barcode-scanner';

/** The plugin is called by its name, since its own module brings a browser scanner of 300 kB along. */
const Scanner = registerPlugin<CapacitorBarcodeScannerPlugin>('CapacitorBarcodeScanner');

const allKinds = 17;
const backCamera = 1;
const asHeld = 3;
const givenUp = 'OS-PLUG-BARC-0006';

export async function scanByPhone(closeLabel: string): Promise<string | null> {
  try {
    const { ScanResult } = await Scanner.scanBarcode({
      hint: allKinds,
      cameraDirection: backCamera,
      scanOrientation: asHeld,
      scanInstructions: ' ',
      scanButton: false,
      scanText: ' ',
      cancelButtonAccessibilityLabel: closeLabel,
    });
    return ScanResult;
  } catch (failure) {
    if ((failure as { code?: string }).code === givenUp) return null;
    throw failure;
  }
}
