/*
 * Shows two ways to read an invitation's QR code, by camera or from the gallery, and joins the
 * user to the point of sale with the text found. Both ways record the chosen method, get the text
 * and hand it to postInvitation(), which closes the sheet, runs join() and reports the outcome.
 * join() accepts the invitation, refreshes the user and goes home. The work goes on after the
 * sheet has closed, so from then on messages go through SharedService and not through this
 * template.
 */
import { Component, inject } from '@angular/core';
import { ModalController } from '@ionic/angular/modal-controller';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { environment } from '@core/environment/environment';
import { SharedService } from '@core/feedback/shared.service';
import { unlessDone } from '@core/http/done-after-all';
import { UNEXPECTED_ERROR, resultOf } from '@core/http/response-envelope';
import { injectLazy } from '@core/late';
import { script } from '@core/scripts';
import { DividerComponent } from '@kit/divider/divider.component';
import { RowComponent } from '@kit/row/row.component';
import { QrScanService } from '@kit/scanner/qr-scan.service';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';

import { SplashService } from '@session/entry/splash.service';
import { AfterLoginService } from '@session/entry/after-login.service';
import { AssistantInvitationConfig, AssociationsService } from '@session/accounts/associations.service';
import { AuthService } from '@session/auth/auth.service';

/** Joins an assistant to a point of sale by its owner's QR invitation. */
@Component({
  selector: 'kv-accept-invitation',
  imports: [DividerComponent, RowComponent, SkeletonComponent],
  template: `
    @if (config) {
      @if (config.actions.qrCameraScan; as camera) {
        @if (camera.show) {
          <kv-row [icon]="camera.icon?.url" [label]="camera.label" showArrow (click)="onClickScanQR()" />
        }
      }
      <kv-divider />
      @if (config.actions.qrGalleryScan; as gallery) {
        @if (gallery.show) {
          <kv-row [icon]="gallery.icon?.url" [label]="gallery.label" showArrow (click)="onClickUploadQR()" />
        }
      }
    } @else {
      <kv-skeleton height="100px" />
    }
  `,
  styles: `
    :host {
      display: block;
      padding: var(--kv-space-6) var(--kv-space-4);
    }
  `,
})
export class AcceptInvitationComponent {
  protected config?: AssistantInvitationConfig;

  private readonly afterLoginService = inject(AfterLoginService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly associationsService = inject(AssociationsService);
  private readonly authService = inject(AuthService);
  /**
   * The module is imported when join() first needs it, so opening the sheet doesn't fetch it.
   */
  private readonly inviteAssistantService = injectLazy(() =>
    import('@account/users-roles/invite-assistant.service').then((module) => module.InviteAssistantService),
  );
  private readonly modalController = inject(ModalController);
  private readonly qrScanService = inject(QrScanService);
  private readonly sharedService = inject(SharedService);
  private readonly splashService = inject(SplashService);
  /**
   * Set by choose() and read by postInvitation(), so that the later events name the same method as
   * the first one.
   */
  private method = '';

  constructor() {
    // Until config is set the template shows the skeleton, so neither row can be tapped before its
    // label is there.
    this.associationsService.getConfigAssistantInvitation().then(
      (config) => (this.config = config),
      () => undefined,
    );
  }

  /**
   * A scan that fails or yields no text ends quietly here: nothing is posted and the sheet stays
   * open for another try.
   */
  protected async onClickScanQR(): Promise<void> {
    this.choose('qr_scan');
    const text = await this.qrScanService.openScan(this.config?.forms.scanDescription?.label).catch(() => undefined);
    if (text) await this.postInvitation(text);
  }

  /**
   * Same path as the camera, with a rejected or fruitless pick treated as no text.
   */
  protected async onClickUploadQR(): Promise<void> {
    this.choose('qr_upload');
    const text = await this.readFromGallery().catch(() => undefined);
    if (text) await this.postInvitation(text);
  }

  /**
   * Must run before the text is read, as postInvitation() takes the method from the field. The
   * choice is tracked even if no code is found afterwards.
   */
  private choose(method: string): void {
    this.method = method;
    void this.analyticsService.track('QR Login Option Selected', { journey: 'login', login_method: method });
  }

  /**
   * Asks for the photo as a data URL because that is what is handed to the scanner. Without image
   * data the scanner isn't called, and without a code in the image the result is undefined.
   */
  private async readFromGallery(): Promise<string | undefined> {
    const { Camera, CameraResultType, CameraSource } = await script(import('@capacitor/camera'));
    const photo = await Camera.getPhoto({
      quality: 90,
      allowEditing: false,
      resultType: CameraResultType.DataUrl,
      source: CameraSource.Photos,
    });
    const code = photo.dataUrl && (await this.qrScanService.scanFromBase64(photo.dataUrl));
    return code ? code.data : undefined;
  }

  /**
   * Failures of the join end here: they are tracked and shown, not passed on to the click
   * handlers.
   */
  private async postInvitation(invitation: string): Promise<void> {
    const report = { journey: 'login', login_method: this.method };
    // The id must equal the one the sheet was created with. Closing comes first, so the loading
    // indicator and a failure message aren't shown over an open sheet.
    await this.modalController.dismiss(undefined, undefined, 'acceptInvitationModal');
    try {
      void this.analyticsService.track('QR Login Attempted', report);
      await this.sharedService.whileLoading(() => this.join(invitation));
      void this.analyticsService.track('QR Login Succeeded', report);
    } catch (error) {
      // The message falls back when it is missing or empty, the id when there is no code. An error
      // without a result therefore gives UNEXPECTED_ERROR and '001', while one with only a code
      // keeps that code beside the general message.
      const result = resultOf(error);
      const message = result?.result_message?.formattedValue || UNEXPECTED_ERROR;
      void this.analyticsService.track('QR Login Failed', {
        ...report,
        error_message: message,
        error_id: result?.code || '001',
      });
      await this.sharedService.presentFailure(message);
    }
  }

  /**
   * The steps build on each other: the invitation is accepted, the user is read again, the app is
   * initialized with that user, and then home opens.
   */
  private async join(invitation: string): Promise<void> {
    const inviteAssistantService = await this.inviteAssistantService();
    // The second function tells whether the acceptance has taken effect, judged by the pda
    // connection being among the user's connections.
    await unlessDone(
      () => inviteAssistantService.acceptInvitation(invitation),
      async () => (await this.authService.getAllConnections(true)).includes(environment.auth.connections.pda),
    );
    await this.splashService.initializations(await this.afterLoginService.refreshUser());
    // The tab page asks for it as it opens.
    inviteAssistantService.setInvited(true);
    try {
      await this.splashService.goToHome();
    } catch (error) {
      // The mark was set ahead of the navigation, so it must be taken back when home didn't open.
      // Rethrowing lets postInvitation() report the failure.
      inviteAssistantService.setInvited(false);
      throw error;
    }
  }
}
