/*
 * Runs an in-page camera reader for as long as this component lives and emits the text of each
 * frame in which a code is read. If the camera can't be started, a failure notice replaces the
 * aiming box.
 */
import { AfterViewInit, Component, ElementRef, NgZone, OnDestroy, inject, output, viewChild } from '@angular/core';

import { findScannerCamera } from '@core/device/cameras';
import { CameraFailureComponent } from '@kit/camera/controls/camera-failure.component';
import { InPageReader } from './in-page-reader';

/**
 * In screen pixels. The drawn frame and the reader share it, so what the user sees is what gets
 * read.
 */
const BOX = { width: 300, height: 130 };

/** Reads barcodes in a browser: only what lies inside the box, so that the right one of several can be aimed at. */
@Component({
  selector: 'kv-barcode-scanner-pwa',
  imports: [CameraFailureComponent],
  template: `
    <div #reader id="reader"></div>
    @if (failed) {
      <kv-camera-failure />
    } @else {
      <div class="box" [style.width.px]="box.width" [style.height.px]="box.height"></div>
    }
  `,
  styleUrl: './barcode-scanner-pwa.component.scss',
})
export class BarcodeScannerPwaComponent implements AfterViewInit, OnDestroy {
  readonly decodedText = output<string>();

  protected readonly box = BOX;
  protected failed = false;

  private readonly element = viewChild.required<ElementRef<HTMLElement>>('reader');
  private readonly zone = inject(NgZone);
  private reader?: InPageReader;

  ngAfterViewInit(): void {
    void this.start();
  }

  ngOnDestroy(): void {
    this.reader?.stop();
  }

  private async start(): Promise<void> {
    const reader = new InPageReader(this.element().nativeElement, this.zone, { framesPerSecond: 13, box: BOX });
    // Kept before the first wait, so that leaving while the camera is still opening can stop it.
    this.reader = reader;
    try {
      await reader.start(await findScannerCamera(), (text) => this.decodedText.emit(text));
    } catch {
      // Also reached when no camera is found, since the reader throws without an id.
      this.failed = true;
    }
  }
}
