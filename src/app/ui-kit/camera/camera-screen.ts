/*
 * Runs one visit to a camera screen: it waits for the layout, starts the camera through the
 * service, takes a photo on a tap, crops it and closes the screen with the result. Subclasses give
 * the ratio, the quality and the service, and may override where the camera lies and what follows
 * a failed photo. Finishing and cancelling both end in the service's stop, which does nothing for
 * a capture that has already ended.
 */
import { AfterViewInit, Directive, Input, OnDestroy, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { environment } from '@core/environment/environment';
import { SharedService } from '@core/feedback/shared.service';
import { cropImage } from '@core/images/image-files';
import { onBack } from '@core/modals/on-back';
import type { CameraPreviewService } from './camera-preview.service';
import { CameraPreviewTexts } from './camera-preview-texts';

export interface CameraArea {
  height: number;
  width: number;
  x: number;
  y: number;
}

/** Until the screen is laid out. */
const LAYOUT_MS = environment.pwa ? 1200 : 600;

/** What the camera screens share: one photo, cropped by itself, or a way out. */
@Directive()
export abstract class CameraScreen implements OnInit, AfterViewInit, OnDestroy {
  @Input() config: CameraPreviewTexts = {};
  /** The caller's overlay. */
  @Input() loading?: HTMLIonLoadingElement;

  isLoading = false;
  /** The photo while it is cropped. */
  image?: string;
  readonly isPwa = environment.pwa;

  protected failed = false;
  protected capture?: CameraPreviewService['capture'];
  /** Width to height. */
  protected abstract readonly ratio: number;
  /** Of the JPEG, up to 100. */
  protected abstract readonly quality: number;
  /**
   * Left to the subclasses: the service imports the pages, and they extend this class, so this
   * file imports only its type and doesn't need the service loaded first.
   */
  protected abstract readonly cameraPreviewService: CameraPreviewService;

  private readonly analyticsService = inject(AnalyticsService);
  private readonly sharedService = inject(SharedService);
  private opening?: Promise<HTMLIonLoadingElement>;
  private timer?: ReturnType<typeof setTimeout>;
  private destroyed = false;

  constructor() {
    onBack(() => void this.onClickCancel());
  }

  ngOnInit(): void {
    // Kept from the start, because the service replaces its capture at the next open; a late photo
    // or cancel then still ends this one and not the newer.
    this.capture = this.cameraPreviewService.capture;
    if (this.isPwa) this.opening = this.presentOpening();
  }

  ngAfterViewInit(): void {
    void this.startCamera();
  }

  ngOnDestroy(): void {
    this.destroyed = true;
    this.isLoading = false;
    // A cleared timer leaves its wait pending for good, so the finally of startCamera may not be
    // reached; the overlay is therefore dismissed here too.
    clearTimeout(this.timer);
    void this.dismissOpening();
  }

  async onClickTakePhoto(): Promise<void> {
    if (this.isLoading) return;
    // Stays true after a success, so a second tap takes no other photo while the screen closes.
    this.isLoading = true;
    try {
      const photo = await this.cameraPreviewService.takePhoto();
      if (!photo) throw new Error('The camera gave no picture');
      this.image = `data:image/png;base64,${photo}`;
      await this.imageCropped(await cropImage(this.image, this.ratio, this.quality));
    } catch {
      // Both are reset before photoFailed is awaited, so the button is free even while an override
      // is still busy.
      this.image = undefined;
      this.isLoading = false;
      await this.photoFailed();
    }
  }

  async imageCropped(photo: string): Promise<void> {
    await this.cameraPreviewService.stop(photo, this.capture);
  }

  async onClickCancel(): Promise<void> {
    await this.cameraPreviewService.stop(undefined, this.capture);
  }

  /** Where a device draws its camera. */
  protected async cameraArea(): Promise<CameraArea> {
    return { height: innerHeight, width: innerWidth, x: 0, y: 0 };
  }

  protected async photoFailed(): Promise<void> {
    // The button is free again; that is all.
  }

  /** Never comes back once the screen is closed. */
  protected wait(milliseconds: number): Promise<void> {
    return new Promise((resolve) => {
      if (!this.destroyed) this.timer = setTimeout(resolve, milliseconds);
    });
  }

  private async startCamera(): Promise<void> {
    await this.wait(LAYOUT_MS);
    // A screen that is closing must not start the camera of the next one.
    if (this.capture?.ended) return;
    try {
      // In the PWA the whole window counts and cameraArea isn't asked; the width is withheld from
      // start but still reported.
      const area = this.isPwa ? { height: innerHeight, width: innerWidth, x: 0, y: 0 } : await this.cameraArea();
      await this.cameraPreviewService.start(area.height, this.isPwa ? undefined : area.width, area.x, area.y);
      this.report('Camera Open Success', { height_screen: area.height, width_screen: area.width });
    } catch (error) {
      // A failure after the screen is gone is neither shown nor reported; the finally below still
      // runs.
      if (this.destroyed) return;
      this.failed = true;
      this.report('Camera Open Failed', { error_message: String(error) });
    } finally {
      await this.dismissOpening();
    }
  }

  private async presentOpening(): Promise<HTMLIonLoadingElement> {
    const message = this.config.loadingText || 'Cargando cámara...';
    const overlay = await this.sharedService.createLoadingPrimary({ message, icon: 'loading' });
    await overlay.present();
    return overlay;
  }

  private async dismissOpening(): Promise<void> {
    // Waits for an overlay that is still being created, so that it can't stay behind; without one
    // it does nothing.
    await (await this.opening)?.dismiss();
  }

  private report(event: string, properties: Record<string, unknown>): void {
    const activation = this.analyticsService.currentPropertiesActivation();
    void this.analyticsService.track(event, { ...activation, ...properties });
  }
}
