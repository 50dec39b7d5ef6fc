/*
 * Lets the customer draw a signature on a canvas in landscape, sends it as a PNG for validation
 * and moves on to the next step. The pad is created once the canvas has been rendered, and an
 * observer fits the canvas to its parent's size. Strokes, clearing, resizing and turning the
 * device all meet in two flags, which tell whether there is enough to save and whether the help
 * still shows. Portrait is locked again before the journey goes on or back, and once more when the
 * page is destroyed.
 */
import {
  Component,
  ElementRef,
  EventEmitter,
  HostListener,
  NgZone,
  OnDestroy,
  OnInit,
  Output,
  effect,
  inject,
  viewChild,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import SignaturePad from 'signature_pad';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { FormObject } from '@core/config/configuration-document';
import { BrowserService } from '@core/device/browser.service';
import { ScreenOrientationService } from '@core/device/screen-orientation.service';
import { OcrDocumentScanService, UnusablePhoto } from '@core/documents/ocr-document-scan.service';
import { DOCUMENT_CHANNEL, OcrValidationRequest, isError } from '@core/documents/ocr-validation';
import { environment } from '@core/environment/environment';
import { SharedService } from '@core/feedback/shared.service';
import { WaitingService } from '@core/feedback/waiting.service';
import { Loading } from '@core/loading';
import { OneAtATime } from '@core/one-at-a-time';
import { StepScreen } from '@journey/step-screen';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { SignatureConfigService } from './signature-config.service';

/** Until a turned phone has laid its screen out anew. */
const TURN_MS = 600;
/** What has no more is a slip of the finger. */
const SLIP_POINTS = 10;

/** The customer signs on the phone's screen. */
@Component({
  selector: 'kv-dinamic-signature',
  imports: [IonButton, LoadFailedComponent, SkeletonComponent],
  templateUrl: './dinamic-signature.page.html',
  styleUrl: './dinamic-signature.page.scss',
})
export class DinamicSignaturePage extends StepScreen implements OnInit, OnDestroy {
  /**
   * Emits true when the validation returned a result that is no error; a failure emits nothing.
   */
  @Output() readonly responseSendImage = new EventEmitter<boolean>();

  /** The end button waits for a signature. */
  savePadButton = true;
  /** True as long as the help shows: until the first stroke. */
  hideHelpSignature = true;

  protected readonly config = new Loading(() => this.signatureConfigService.getConfing());
  protected readonly saving = new OneAtATime();

  /**
   * Undefined while the template shows no canvas. As a signal it runs the effect in the
   * constructor again once the canvas appears.
   */
  private readonly canvas = viewChild<ElementRef<HTMLCanvasElement>>('canvas');
  private readonly analyticsService = inject(AnalyticsService);
  private readonly browserService = inject(BrowserService);
  private readonly ocrDocumentScanService = inject(OcrDocumentScanService);
  private readonly screenOrientationService = inject(ScreenOrientationService);
  private readonly sharedService = inject(SharedService);
  private readonly signatureConfigService = inject(SignatureConfigService);
  private readonly waitingService = inject(WaitingService);
  private readonly zone = inject(NgZone);
  /**
   * Zone.js does not patch ResizeObserver by default, so the callback enters the zone by hand;
   * otherwise the flags set by fit might not reach the view.
   */
  private readonly resizes = new ResizeObserver(() => this.zone.run(() => this.fit()));
  private pad?: SignaturePad;
  private turning?: ReturnType<typeof setTimeout>;

  constructor() {
    super();
    effect(() => {
      const canvas = this.canvas()?.nativeElement;
      // The pad listens to every pointer move. Registered outside the zone, those listeners do not
      // start a change detection for each one.
      if (canvas) this.zone.runOutsideAngular(() => this.createPad(canvas));
    });
  }

  ngOnInit(): void {
    // Tells the rest of the journey, through the shared service, that this kind of signature is in
    // use.
    this.activationPortabilityService.dynamicSignature = true;
    void this.screenOrientationService.lock('landscape-primary');
    void this.start();
  }

  ngOnDestroy(): void {
    // The timer, the observer and the pad's listeners would otherwise outlive the page and work on
    // a canvas that is gone.
    clearTimeout(this.turning);
    this.resizes.disconnect();
    this.pad?.off();
    void this.screenOrientationService.lock('portrait-primary');
  }

  /** Devices hold the screen as it is. */
  @HostListener('window:orientationchange')
  onOrientationChange(): void {
    // Turning again within the delay starts it anew, so several quick turns empty the pad once.
    clearTimeout(this.turning);
    if (!environment.native) this.turning = setTimeout(() => this.emptyPad(), TURN_MS);
  }

  clearPad(): void {
    this.report('Digital Signature Cleared');
    this.emptyPad();
  }

  async savePad(): Promise<void> {
    await this.saving.run(async () => {
      this.report('Digital Signature Completed');
      // The picture is a data URL, which starts with "data:image/png;base64,". Failures of the
      // validation call are caught inside, so they do not stop the next line.
      await this.sendSignatureImg(this.pad!.toDataURL('image/png'));
      // Whatever became of the picture, the journey goes on.
      await this.nextStepInFlow();
    });
  }

  async nextStepInFlow(): Promise<void> {
    // The lock is awaited before moving on, so the next step is not laid out in landscape.
    await this.screenOrientationService.lock('portrait-primary');
    await this.next();
  }

  async onClickBackButton(): Promise<void> {
    await this.screenOrientationService.lock('portrait-primary');
    await this.back();
  }

  async openLink(link: FormObject | undefined): Promise<void> {
    this.report('Link Clicked');
    await this.browserService.openLink(link?.parameters?.find(({ key }) => key === 'url')?.value);
  }

  protected async start(): Promise<void> {
    // Reported when the configuration has loaded, not when the page merely opens.
    if (await this.config.load()) this.report('Digital Signature Loaded');
  }

  private createPad(canvas: HTMLCanvasElement): void {
    // The ground goes into the picture too: white strokes on nothing could not be read.
    const { backgroundColor } = getComputedStyle(canvas);
    this.pad = new SignaturePad(canvas, { minWidth: 5, penColor: 'white', backgroundColor });
    // The pad was created outside the zone, so its events have to come back in for the flags to
    // update the view.
    this.pad.addEventListener('beginStroke', () => this.zone.run(() => this.begin()));
    this.pad.addEventListener('endStroke', () => this.zone.run(() => this.drawComplete()));
    // The parent is watched because fit takes its size from there. An observer also fires when it
    // starts watching, and this gives the canvas its first size.
    this.resizes.observe(canvas.parentElement!);
  }

  private begin(): void {
    // A phone that was just turned must not take away what is drawn by now.
    clearTimeout(this.turning);
    this.hideHelpSignature = false;
  }

  private drawComplete(): void {
    // Counts over all strokes: two strokes of 4 and 6 points make 10 and still count as a slip,
    // while one more point frees the button.
    const points = this.pad!.toData().reduce((count, stroke) => count + stroke.points.length, 0);
    this.savePadButton = points <= SLIP_POINTS;
  }

  /** Gives the drawing all the room there is, which empties it. Under the next step there is none. */
  private fit(): void {
    const canvas = this.canvas()?.nativeElement;
    const { clientWidth = 0, clientHeight = 0 } = canvas?.parentElement ?? {};
    // A parent without width means the page is covered or hidden, and the drawing is kept. An
    // unchanged size is left alone too, because setting a canvas's width or height wipes it even
    // when the value is the same.
    if (!canvas || !clientWidth || (canvas.width === clientWidth && canvas.height === clientHeight)) return;
    canvas.width = clientWidth;
    canvas.height = clientHeight;
    // Resizing wiped the pixels, but the pad still holds its strokes and the background is gone.
    // Clearing brings all of them and the flags back in step.
    this.emptyPad();
  }

  private emptyPad(): void {
    // The pad may not exist yet, since a turn of the device can come before the canvas has been
    // rendered.
    this.pad?.clear();
    this.savePadButton = true;
    this.hideHelpSignature = true;
  }

  private async sendSignatureImg(image: string): Promise<void> {
    const request: OcrValidationRequest = {
      request_id: this.ocrDocumentScanService.requestId,
      validation_type: 'national_id_validation',
      channel: DOCUMENT_CHANNEL,
      resources: [{ type: 'signature', sub_type: 'signature', image, image_type: 'png' }],
    };
    // An empty text in the document falls back to the fixed word as well, hence `||`.
    const message = this.config.value?.formatting.messageLoading || 'Enviando';
    try {
      const result = await this.waitingService.during(() => this.ocrDocumentScanService.validate(request), message);
      if (isError(result)) await this.showError(result?.status?.description);
      else this.responseSendImage.emit(true);
    } catch (failure) {
      // Just an unusable picture gets a message here; other failures end quietly, and the caller
      // goes on in both cases.
      if (failure instanceof UnusablePhoto) {
        await this.showError('Lo sentimos, Este documento no he podido ser procesado.');
      }
    }
  }

  private showError(message?: string): Promise<void> {
    return this.sharedService.presentFailure(message, 3000);
  }

  private report(event: string): void {
    void this.analyticsService.track(event, this.analyticsService.currentPropertiesActivation());
  }
}
