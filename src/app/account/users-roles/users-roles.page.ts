/*
 * Lists the store's assistants and invitations, and leads to the detail of one or to a new
 * invitation. Each entry of the view runs load, which reads the configuration, may start a
 * reminder to verify the owner, and fetches the list when needed. The configuration and the list
 * fail separately: the first replaces the whole page with a retry, the second only the list, and
 * only while there are no earlier rows. The selection lives in UsersRolesService, and its index is
 * also what tells load that the user returns from a detail.
 */
import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { ModalController } from '@ionic/angular/modal-controller';
import { NavController } from '@ionic/angular/nav-controller';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { UNEXPECTED_ERROR, resultOf } from '@core/http/response-envelope';
import { Loading } from '@core/loading';
import { ScreenTaps } from '@core/modals/screen-taps';
import { EnableComponent } from '@kit/enable/enable.component';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { RowComponent } from '@kit/row/row.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { TitleHeaderComponent } from '@kit/title-header/title-header.component';
import { InviteAssistantService } from './invite-assistant.service';
import { ModalVerificationOwnerComponent } from './modal-verification-owner.component';
import { AssistantRecord, UsersRolesService, describeAssistant } from './users-roles.service';
import { ValidationOwnerService } from './validation-owner.service';

/**
 * One line of the list. Rows are addressed by position, so they must keep the order of the list
 * they were made from.
 */
interface AssistantRow {
  name: string;
  icon?: string;
  detail: string;
}

/** By the invitation's status. */
export function rowOf(record: AssistantRecord): AssistantRow {
  // The status is matched in lower case, so "Creada" and "creada" give the same row. With an
  // expiry label "Vence" and the value "mañana", a pending invitation gets the clock icon and the
  // detail "Vence mañana".
  const { fullName: name, role, status, expires } = describeAssistant(record);
  switch (status.toLowerCase()) {
    case 'activada':
      return { name, icon: 'assets/icons/user.svg', detail: role };
    case 'creada':
    case 'expirada':
      return { name, icon: 'assets/icons/time-blue.svg', detail: expires };
    default:
      // An unknown or missing status still gives a row with the name, but no icon and an empty
      // detail.
      return { name, detail: '' };
  }
}

/** Where the owner sees who sells for the store, and invites others. */
@Component({
  selector: 'kv-users-roles',
  imports: [EnableComponent, IonContent, LoadFailedComponent, RowComponent, SkeletonComponent, TitleHeaderComponent],
  template: `
    <kv-title-header
      backId="btn-back-users-roles"
      showBackButton
      [titleHeader]="content.value?.forms?.title?.show ? content.value?.forms?.title?.label : undefined"
      (backOnPress)="goBack()"
    />
    <ion-content>
      <main class="kv-page">
        @switch (content.state) {
          @case ('loading') {
            <kv-skeleton height="150px" />
            <kv-skeleton height="56px" />
          }
          @case ('failed') {
            <kv-load-failed class="kv-card" (kvRetry)="content.load()" />
          }
          @default {
            @let invite = content.value!.actions.inviteAssistant;
            @if (invite?.show) {
              <kv-enable [access]="invite?.access">
                <ng-template>
                  <div class="kv-list kv-fade-in" id="assistants">
                    @for (row of rows; track $index) {
                      <kv-row
                        showArrow
                        [icon]="row.icon"
                        [label]="row.name"
                        [detail]="row.detail"
                        (click)="onClickAssistant($index)"
                      />
                    } @empty {
                      @if (rows) {
                        <kv-row [tappable]="false" label="Todavía no tienes asistentes" />
                      } @else {
                        <kv-load-failed (kvRetry)="fetchAssistants()" />
                      }
                    }
                  </div>
                  <div class="kv-list kv-fade-in">
                    <kv-row showArrow [icon]="invite?.icon?.url" [label]="invite?.label" (click)="onClickInvite()" />
                  </div>
                </ng-template>
              </kv-enable>
            }
          }
        }
      </main>
    </ion-content>
  `,
})
export class UsersRolesPage {
  /**
   * The same Loading serves the first load, later entries and the retry button, so load must be
   * able to run repeatedly.
   */
  protected readonly content = new Loading(() => this.load());
  /** They stay until a fetch brings others. */
  protected rows?: AssistantRow[];

  private readonly analyticsService = inject(AnalyticsService);
  private readonly inviteAssistantService = inject(InviteAssistantService);
  private readonly modalController = inject(ModalController);
  private readonly navController = inject(NavController);
  private readonly router = inject(Router);
  private readonly usersRolesService = inject(UsersRolesService);
  private readonly validationOwnerService = inject(ValidationOwnerService);
  /**
   * Its left flag is consulted after each wait in remind, so that no sheet opens over another
   * page.
   */
  private readonly taps = new ScreenTaps();
  /**
   * The sheet on screen or about to be, kept so that leaving can dismiss it and a second one isn't
   * opened. It becomes undefined again when the sheet is dismissed.
   */
  private reminder?: HTMLIonModalElement;

  async ionViewWillEnter(): Promise<void> {
    // Not awaited, so analytics doesn't delay the content.
    void this.analyticsService.pageOrScreen('Usuarios y roles');
    await this.content.load();
  }

  /** The browser's own back key leaves the page under its sheet. */
  ionViewWillLeave(): void {
    // Does nothing when no sheet is open. The field is cleared by the handler that remind
    // registers on the sheet.
    void this.reminder?.dismiss();
  }

  protected goBack(): void {
    this.navController.back();
  }

  protected async onClickInvite(): Promise<void> {
    // Tracked before begin, so the event doesn't depend on what begin changes.
    this.track('User Invite Clicked');
    // Comes before the navigation, because the guard of the target route reads isSent from
    // InviteAssistantService.
    this.inviteAssistantService.begin();
    await this.router.navigateByUrl('/tabs/account/users-roles/invite-assistant');
  }

  protected async onClickAssistant(index: number): Promise<void> {
    // Must come first: the event below reports the record that this call selects, and the detail
    // page opens after both.
    this.usersRolesService.setAssistantSelectedIndex(index);
    this.track('User Selected', reported(this.usersRolesService.getAssistantSelected()));
    await this.router.navigateByUrl('/tabs/account/users-roles/assistant');
  }

  /**
   * Whatever rejects here, the device check included, rejects the load as a whole. The reminder
   * and the list are kept out of that: the first is caught on the spot and the second handles its
   * own errors.
   */
  private async load() {
    const config = await this.usersRolesService.getConfig();
    // Hidden it hides the lists, but a document without it would leave an empty page.
    if (!config.actions.inviteAssistant) throw new Error('The document says nothing of the assistants');
    // The device is looked up only when the configuration asks for the reminder, so without that
    // entry no profile is requested here.
    if (config.formatting.modalOwner?.value && !(await this.validationOwnerService.isOwnersDevice())) {
      // Not awaited, so the list doesn't wait for the sheet's configuration or for its dismissal.
      void this.remind().catch(console.warn);
    }
    // Back from a detail nothing has changed.
    if (!this.rows || this.usersRolesService.assistantSelectedIndex === undefined) await this.fetchAssistants();
    return config;
  }

  private async remind(): Promise<void> {
    // The configuration is awaited first, so the two flags after it are read as they are once the
    // answer has arrived.
    if (!(await this.hasReminder()) || this.reminder || this.taps.left) return;
    // The sheet has breakpoints at 0 and 0.5: it opens over half the screen, and dragging it down
    // to 0 closes it.
    const sheet = await this.modalController.create({
      component: ModalVerificationOwnerComponent,
      id: 'verificationOwner',
      initialBreakpoint: 0.5,
      breakpoints: [0, 0.5],
      cssClass: 'sheet',
    });
    // Creating the sheet takes time, in which the user may have gone. It was never presented, so
    // it is removed from the page rather than dismissed.
    if (this.taps.left) return sheet.remove();
    this.reminder = sheet;
    // Registered before present, so a dismissal that comes early still clears the field and a
    // later entry can remind again.
    void sheet.onWillDismiss().then(() => (this.reminder = undefined));
    await sheet.present();
  }

  /** Of a document that lacks its texts or its buttons an empty sheet would lie over the list. */
  private async hasReminder(): Promise<boolean> {
    const { forms, actions } = await this.validationOwnerService.getModalValidationOwnerConfig();
    // The button is required, and at least one of the two texts. A button with only a description
    // is enough, while both texts without the button are not.
    return !!actions['autenticate_now']?.show && !!(forms['title_card']?.show || forms['description_card']?.show);
  }

  protected async fetchAssistants(): Promise<void> {
    try {
      const list = await this.usersRolesService.getAssistantList();
      // Made from the same array that the service keeps as dataList, so a row's position is a
      // valid index for setAssistantSelectedIndex. On a failure this line isn't reached and the
      // earlier rows stay.
      this.rows = list.map(rowOf);
      const count = (status: string) => list.filter((record) => describeAssistant(record).status === status).length;
      this.track('Manage Users Loaded', {
        users: list.map(reported),
        count: count('Activada'),
        count_invitations: count('Creada'),
      });
    } catch (error) {
      // An error without a result in its response is reported with the general message and the
      // code 001. Nothing is thrown on, so the load goes on without a new list.
      const result = resultOf(error);
      this.track('Manage Users Failed', {
        error_message: result?.result_message?.formattedValue || UNEXPECTED_ERROR,
        error_id: result?.code || '001',
      });
    }
  }

  private track(event: string, properties: Record<string, unknown> = {}): void {
    void this.analyticsService.track(event, { journey: 'rbac', ...properties });
  }
}

/**
 * Shared by the events of the list and of a single choice, so both name a user in the same way.
 * Without a record the phone and the role are empty strings.
 */
function reported(record: AssistantRecord | undefined) {
  const { phone, fullName, role } = describeAssistant(record);
  return { user_id: phone, user_name: fullName, user_role: role };
}
