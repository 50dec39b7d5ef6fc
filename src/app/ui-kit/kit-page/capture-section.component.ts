/*
 * Starts the camera or a scanner from a button, or reads a QR code out of a chosen picture, and
 * shows what came back. The handlers share one result text, and 'nada' stands there when a service
 * returned nothing. The button handlers clear that text before they wait, so an old answer can't
 * pass for the new one. A photo is kept apart, since it is drawn as an image.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';

import { SharedService } from '@core/feedback/shared.service';
import { fileToBase64 } from '@core/images/image-files';
import { CameraPreviewService } from '@kit/camera/camera-preview.service';
import { CameraPreviewTexts, CaptureKind } from '@kit/camera/camera-preview-texts';
import { BarcodeScannerService } from '@kit/scanner/barcode-scanner.service';
import { QrScanService } from '@kit/scanner/qr-scan.service';

/** Camera and scanner by themselves, with the texts that their callers usually give. */
@Component({
  selector: 'kv-capture-section',
  imports: [IonButton, IonContent],
  template: `
    <ion-content>
      <main class="kv-page">
        @for (kind of kinds; track kind) {
          <ion-button expand="block" (click)="photograph(kind)">Foto: {{ kind }}</ion-button>
        }
        <ion-button expand="block" (click)="scanBarcodes(1)">Código de barras</ion-button>
        <ion-button expand="block" (click)="scanBarcodes(2)">Dos códigos seguidos</ion-button>
        <ion-button expand="block" (click)="scanQr()">Código QR</ion-button>
        <label>Imagen con QR <input type="file" accept="image/*" (change)="readPicture($event)" /></label>
        <p>
          Resultado: <output>{{ result }}</output>
        </p>
        @if (photo) {
          <img [src]="photo" alt="Foto tomada" />
        }
      </main>
    </ion-content>
  `,
})
export class CaptureSectionComponent {
  protected readonly kinds: CaptureKind[] = ['documento', 'selfie', 'generic'];
  protected result = '';
  protected photo?: string;

  private readonly cameraPreviewService = inject(CameraPreviewService);
  private readonly barcodeScanner = inject(BarcodeScannerService);
  private readonly qrScanService = inject(QrScanService);
  private readonly sharedService = inject(SharedService);

  protected async photograph(kind: CaptureKind): Promise<void> {
    this.result = '';
    this.photo = undefined;
    // The same texts serve every kind in the list, so a selfie is also asked for with the words
    // for a document.
    const texts: CameraPreviewTexts = {
      titleText: 'Frente de la cédula',
      titleShow: true,
      subtitleText: 'Coloca el documento dentro del marco, sobre una superficie oscura y con buena luz.',
      subtitleShow: true,
      takePhotoText: 'Tomar foto',
      takePhotoShow: true,
      takePhotoIcon: 'assets/icons/camera-white.svg',
      takePhotoIconShow: true,
      cancelText: 'Cancelar',
      cancelShow: true,
    };
    // Created before the camera opens because the camera call takes the overlay as an argument.
    const loading = await this.sharedService.createLoadingPrimary({ message: 'Validando documento', icon: 'loading' });
    this.photo = await this.cameraPreviewService.open(texts, 'ID front', 1, undefined, undefined, loading, kind);
    // Dismissed here only once a photo has come back; without one, this method leaves the overlay
    // alone.
    if (this.photo) await loading.dismiss();
    this.result = this.photo ? 'foto' : 'nada';
  }

  protected async scanBarcodes(count: number): Promise<void> {
    this.result = '';
    const label = 'Apunta la cámara al código de barras de la SIM';
    const codes: string[] = [];
    // A scan without a code still adds an entry, so the loop ends after count scans. With a count
    // of 2, a first scan that gives 123 and a second that gives nothing show "123 nada".
    while (codes.length < count) {
      // The length plus one is the number of the scan, counted from 1: the first call passes 1,
      // the second 2.
      codes.push((await this.barcodeScanner.open(label, true, 'Cancelar', true, codes.length + 1, 'sim')) ?? 'nada');
    }
    this.result = codes.join(' ');
  }

  protected async scanQr(): Promise<void> {
    this.result = '';
    this.result = (await this.qrScanService.openScan('Escanea el código QR de tu invitación')) ?? 'nada';
  }

  protected async readPicture(event: Event): Promise<void> {
    const [file] = (event.target as HTMLInputElement).files!;
    // Here the earlier result stays until the picture has been read, as nothing clears it first.
    this.result = (await this.qrScanService.scanFromBase64(await fileToBase64(file)))?.data ?? 'nada';
  }
}
