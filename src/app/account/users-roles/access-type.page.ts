/*
 * Offers the roles that an assistant can be given and sends the invitation with the chosen one.
 * The invitee's data must already be in InviteAssistantService; it is read once, when the page is
 * created, and without it nothing loads and the user is sent to the invitation form. Submitting
 * stores the role in that service, posts the request and stores the id that comes back, after
 * which the page with the QR code opens. A failure is passed to the service's `invitation` and
 * tracked.
 */
import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { NavController } from '@ionic/angular/nav-controller';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { DeviceUtilsService } from '@core/device/device-utils.service';
import { WaitingService } from '@core/feedback/waiting.service';
import { fillBold } from '@core/format/template';
import { UNEXPECTED_ERROR, resultOf } from '@core/http/response-envelope';
import { Loading } from '@core/loading';
import { ScreenTaps } from '@core/modals/screen-taps';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { TitleHeaderComponent } from '@kit/title-header/title-header.component';
import { AssistantInvitation, InviteAssistantService } from './invite-assistant.service';
import { OwnerValidationService } from './owner-validation.service';

interface RoleOption {
  id?: string | number;
  name?: string;
  description?: string;
}

const HOME = '/tabs/account/users-roles';

/** Asks what the invited assistant may do, and sends the invitation. */
@Component({
  selector: 'kv-access-type',
  imports: [IonButton, IonContent, IonFooter, LoadFailedComponent, SkeletonComponent, TitleHeaderComponent],
  templateUrl: './access-type.page.html',
  styleUrl: './access-type.page.scss',
})
export class AccessTypePage {
  protected readonly content = new Loading(() => this.load());
  protected type?: RoleOption;
  protected readonly sending = new ScreenTaps();

  private readonly analyticsService = inject(AnalyticsService);
  private readonly deviceUtilsService = inject(DeviceUtilsService);
  private readonly inviteAssistantService = inject(InviteAssistantService);
  private readonly navController = inject(NavController);
  private readonly ownerValidationService = inject(OwnerValidationService);
  private readonly router = inject(Router);
  private readonly waitingService = inject(WaitingService);
  /**
   * Has to stay below the injected service, because field initializers run in order and this one
   * uses it at once. The callback in `content` may refer to later fields, as it runs only when
   * loading starts.
   */
  private readonly invited = this.inviteAssistantService.getInviteAssistantFormData();

  constructor() {
    // Without an invitee neither the event nor the requests go out; `ionViewWillEnter` takes care
    // of the redirect.
    if (!this.invited) return;
    this.track('User Invite Role Requested');
    void this.content.load();
  }

  /** A page that was loaded anew knows nobody to invite. */
  async ionViewWillEnter(): Promise<void> {
    if (!this.invited) await this.router.navigateByUrl(`${HOME}/invite-assistant`, { replaceUrl: true });
  }

  protected goBack(): void {
    this.navController.back();
  }

  protected async onClickSubmit(): Promise<void> {
    // Taken at the tap, so that choosing another role while the invitation is being sent doesn't
    // alter the one in the request.
    const { type } = this;
    if (type) await this.sending.run(() => this.invite(type));
  }

  private async load() {
    // The two requests run side by side and both are needed: if either fails, the whole load does.
    const [config, { response }] = await Promise.all([
      this.inviteAssistantService.getConfigRoles(),
      this.inviteAssistantService.getAssistantRoles(),
    ]);
    // The backend wraps each value in an object. The id is taken raw because it goes back in the
    // request, the texts in their formatted form. A missing wrapper gives undefined.
    const options = response.data.map(({ id, name, description }): RoleOption => ({
      id: id?.value,
      name: name?.formattedValue,
      description: description?.formattedValue,
    }));
    // A single role leaves nothing to choose, so it is selected beforehand. With several, the user
    // has to pick one before submitting does anything.
    if (options.length === 1) this.type = options[0];
    return { config, options, subtitle: fillBold(config.forms.subtitleCard?.label, '{{name}}', this.invited?.name) };
  }

  private async invite(role: RoleOption): Promise<void> {
    const user_role = role.name;
    this.track('User Invite Role Submitted', { user_role });
    // Stored before the request, unlike the invitation id, which is known only once the backend
    // has answered.
    this.inviteAssistantService.setRole(user_role);
    try {
      const invitationId = await this.waitingService.forAnswer(() => this.post(role));
      // The user may have left during the wait. The id is then not stored, and they aren't pulled
      // away from the page where they are.
      if (this.sending.left) return;
      this.inviteAssistantService.setInvitationId(invitationId);
      await this.router.navigateByUrl(`${HOME}/share-qr`, { replaceUrl: true });
    } catch (error) {
      // The error goes no further than this block, so the run started by `onClickSubmit` ends
      // normally.
      this.inviteAssistantService.invitation.fail(error);
      const result = resultOf(error);
      // With `||` empty texts are replaced as well; an answer without a code is tracked as "001".
      this.track('User Invite Failed', {
        user_role,
        error_message: result?.result_message?.formattedValue || UNEXPECTED_ERROR,
        error_id: result?.code || '001',
      });
    }
  }

  private async post(role: RoleOption): Promise<string | undefined> {
    // The device id is awaited before the request is built, so if it can't be had, nothing is
    // posted and `invite` handles the error.
    const { identifier } = await this.deviceUtilsService.deviceId();
    return this.inviteAssistantService.postOwnerAssistantinvitation(this.requestFor(role, identifier));
  }

  /**
   * Only the name and the phone number of the assistant are known here; the other personal fields
   * go out as empty strings. The role is sent as a list with one entry.
   */
  private requestFor({ id, name }: RoleOption, device_id: string): AssistantInvitation {
    return {
      assistant: {
        name: this.invited?.name,
        last_name: '',
        identification_number: '',
        identification_type: '',
        contact: [{ type: 'phone_number', value: this.invited?.phone_number }],
        roles: [{ id, name }],
      },
      type: 'QR',
      request_id: this.ownerValidationService.getRequestId(),
      device_id,
    };
  }

  private track(event: string, properties: Record<string, unknown> = {}): void {
    // The given properties come last, so one named `journey` would replace the default.
    void this.analyticsService.track(event, { journey: 'rbac', ...properties });
  }
}
