/*
 * Loads the invitation form's configuration and shows the form, a skeleton or a retry card,
 * depending on the loading state. What the owner submits is kept in InviteAssistantService, and
 * the router moves on to the choice of access type. Nothing is sent to the backend as an
 * invitation at this step.
 */
import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { Loading } from '@core/loading';
import { FormCenterComponent } from '@kit/form/form-center.component';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { TitleHeaderComponent } from '@kit/title-header/title-header.component';
import { InvitationFormData, InviteAssistantService } from './invite-assistant.service';

/** Asks whom the owner invites. */
@Component({
  selector: 'kv-invite-assistant',
  imports: [FormCenterComponent, IonContent, LoadFailedComponent, SkeletonComponent, TitleHeaderComponent],
  template: `
    <kv-title-header
      showBackButton
      [titleHeader]="config.value?.forms?.title?.show ? config.value?.forms?.title?.label : undefined"
      (backOnPress)="goBack()"
    />
    <ion-content>
      <main class="kv-page">
        @switch (config.state) {
          @case ('loading') {
            <kv-skeleton height="250px" />
          }
          @case ('failed') {
            <kv-load-failed class="kv-card" (kvRetry)="config.load()" />
          }
          @default {
            <kv-form-center
              updateOn="blur"
              [title]="config.value!.forms.titleCard"
              [inputs]="config.value!.inputs"
              [button]="config.value!.actions.confirm"
              (kvSubmit)="onSubmitForm($event)"
            />
          }
        }
      </main>
    </ion-content>
  `,
})
export class InviteAssistantPage {
  /**
   * Goes through the page's own load() so that a retry from the failure card also records the
   * event.
   */
  protected readonly config = new Loading(() => this.load());

  private readonly analyticsService = inject(AnalyticsService);
  private readonly inviteAssistantService = inject(InviteAssistantService);
  private readonly navController = inject(NavController);
  private readonly router = inject(Router);

  constructor() {
    void this.config.load();
  }

  protected goBack(): void {
    this.navController.back();
  }

  /**
   * The data is stored before navigating, so it is already in the service when the next route
   * opens. Analytics isn't awaited and can't hold the navigation up.
   */
  protected async onSubmitForm(data: InvitationFormData): Promise<void> {
    const { name: user_name, phone_number: phone } = data;
    void this.analyticsService.track('User Invite Form Submitted', { journey: 'rbac', user_name, phone });
    this.inviteAssistantService.setInviteAssistantFormData(data);
    await this.router.navigateByUrl('/tabs/account/users-roles/access-type');
  }

  /**
   * The event is recorded only after the document has arrived. If getConfig rejects, the error
   * passes on to Loading and no 'Loaded' event is sent.
   */
  private async load() {
    const config = await this.inviteAssistantService.getConfig();
    void this.analyticsService.track('User Invite Form Loaded', { journey: 'rbac' });
    return config;
  }
}
