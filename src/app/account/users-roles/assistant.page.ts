/*
 * Shows one assistant, chosen beforehand in UsersRolesService, and lets the owner withdraw the
 * invitation or unlink the person. The selection is read once while the page is constructed; the
 * texts come from a configuration document loaded through Loading. The status and that document
 * together decide in removalOf which removal is offered. A tap on its row leads through ask, which
 * opens a confirming alert, to remove, which calls the backend, clears the selection and reports
 * the outcome. Analytics events accompany these steps.
 */
import { Component, OnDestroy, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { ConfigAction, FormObject } from '@core/config/configuration-document';
import { SharedService } from '@core/feedback/shared.service';
import { fillFirst } from '@core/format/template';
import { UNEXPECTED_ERROR, resultOf } from '@core/http/response-envelope';
import { Loading } from '@core/loading';
import { ScreenTaps } from '@core/modals/screen-taps';
import { AlertService } from '@kit/alerts/alert.service';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { RowComponent } from '@kit/row/row.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { TitleHeaderComponent } from '@kit/title-header/title-header.component';
import { AssistantDetailConfig, UsersRolesService, describeAssistant } from './users-roles.service';

/** How somebody stops being an assistant: before or after accepting the invitation. */
interface Removal {
  /**
   * The three optional parts come from the configuration document and may be absent; without an
   * action whose show is true the template draws no row, so the removal can't be started. The
   * toast is fixed in removalOf.
   */
  action?: ConfigAction;
  title?: FormObject;
  description?: FormObject;
  toast: { id: string; message: string };
}

/**
 * Gives undefined when the icon is missing or its show flag is off, so a hidden icon's url never
 * reaches the row.
 */
const iconOf = ({ icon }: { icon?: FormObject['icon'] }) => (icon?.show ? icon.url : undefined);

/** Somebody who sells for the store or has been invited to, and how the owner ends that. */
@Component({
  selector: 'kv-assistant',
  imports: [IonContent, LoadFailedComponent, RowComponent, SkeletonComponent, TitleHeaderComponent],
  template: `
    <kv-title-header
      showBackButton
      [titleHeader]="config.value?.forms?.title?.show ? assistant.fullName : undefined"
      (backOnPress)="goBack()"
    />
    <ion-content>
      <main class="kv-page">
        @switch (config.state) {
          @case ('loading') {
            <kv-skeleton height="200px" />
          }
          @case ('failed') {
            <kv-load-failed class="kv-card" (kvRetry)="config.load()" />
          }
          @default {
            <div class="kv-list kv-fade-in">
              @if (config.value!.forms.personalInformation; as person) {
                @if (person.show) {
                  <kv-row
                    [tappable]="false"
                    [icon]="iconOf(person)"
                    [label]="person.label"
                    [detail]="assistant.fullName + ' / ' + assistant.phone"
                  />
                }
              }
              @if (config.value!.forms.accessType; as access) {
                @if (access.show) {
                  <kv-row
                    [tappable]="false"
                    [icon]="access.icon?.url"
                    [label]="access.label"
                    [detail]="assistant.role"
                  />
                }
              }
            </div>
            @if (removal; as removal) {
              @if (removal.action?.show) {
                <div class="kv-list kv-fade-in">
                  <kv-row
                    showArrow
                    [icon]="removal.action?.icon?.url"
                    [label]="removal.action?.label"
                    (click)="ask(removal)"
                  />
                </div>
              }
            }
          }
        }
      </main>
    </ion-content>
  `,
})
export class AssistantPage implements OnDestroy {
  /**
   * The arrow function puts off reading usersRolesService until load() runs. That matters because
   * the field is declared further down and isn't yet set when this line executes.
   */
  protected readonly config = new Loading(() => this.usersRolesService.getConfigAssistantDetail());
  protected readonly iconOf = iconOf;

  private readonly alertService = inject(AlertService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly navController = inject(NavController);
  private readonly router = inject(Router);
  private readonly sharedService = inject(SharedService);
  private readonly usersRolesService = inject(UsersRolesService);
  private readonly taps = new ScreenTaps();
  /**
   * Must stay below usersRolesService and above assistant: field initializers run from top to
   * bottom, and each of these needs the one before it.
   */
  private readonly selected = this.usersRolesService.getAssistantSelected();

  /**
   * Described once, from the selection as it was at construction. Clearing the selection in the
   * service later leaves name, phone and invitation id available here, which remove and track rely
   * on.
   */
  protected readonly assistant = describeAssistant(this.selected);

  constructor() {
    // With nobody selected there is nothing to load or to count as a visit; ionViewWillEnter then
    // leads away.
    if (!this.selected) return;
    void this.analyticsService.pageOrScreen('Datos de usuario');
    void this.config.load();
  }

  /** A page that was loaded anew knows nobody. */
  async ionViewWillEnter(): Promise<void> {
    // replaceUrl takes this page's entry out of the history, so going back from the list doesn't
    // return to a page without an assistant.
    if (!this.selected) await this.router.navigateByUrl('/tabs/account/users-roles', { replaceUrl: true });
  }

  ngOnDestroy(): void {
    // Called without an index, which clears the selection, so a page created later doesn't start
    // with this assistant.
    this.usersRolesService.setAssistantSelectedIndex();
  }

  protected goBack(): void {
    this.navController.back();
  }

  /**
   * Uses the full name only when both parts are filled; otherwise the first name alone. With 'Ana'
   * and no last name the alert's text gets 'Ana'.
   */
  protected getName(): string {
    const { firstName, lastName, fullName } = this.assistant;
    return firstName && lastName ? fullName : firstName;
  }

  /**
   * Computed anew at every reading, so the row appears as soon as the configuration has arrived.
   * It returns a fresh object each time; don't compare its results by identity.
   */
  protected get removal(): Removal | undefined {
    return removalOf(this.assistant.status, this.config.value);
  }

  /**
   * Opens the confirming alert and deletes nothing itself. The template calls it only from its
   * loaded branch and with an existing removal, which removalOf grants only with a configuration;
   * hence the assertion on config.value.
   */
  protected async ask(removal: Removal): Promise<void> {
    await this.taps.run(async () => {
      this.track('Clicked');
      const { confirm, back } = this.config.value!.actions;
      // Names alert before the constant below is assigned. This works because the function runs
      // only when the button is pressed, after create() has resolved; calling it earlier would
      // throw.
      const remove = () => this.taps.run(() => this.remove(removal, alert));
      const alert = await this.alertService.create({
        icon: 'assets/icons/user-state.svg',
        message: removal.title?.label,
        description: fillFirst(removal.description?.label, { '{{name}}': this.getName() }),
        buttons: [
          { text: confirm?.label, handler: remove },
          { text: back?.label, fill: 'clear', handler: () => alert.dismiss() },
        ],
      });
      await alert.present();
    });
  }

  /**
   * Serves both kinds of removal: the request is the same invitationId either way, and only the
   * toast differs. Takes the alert as a parameter because it closes it on success and on failure.
   */
  private async remove({ toast }: Removal, alert: HTMLIonModalElement): Promise<void> {
    this.track('Attempted');
    try {
      await this.sharedService.whileLoading(() => this.usersRolesService.assistantDelete(this.assistant.invitationId));
    } catch (error) {
      // resultOf may find no envelope in the error, for instance when the request got no answer.
      // The || also replaces an empty message, so the owner always reads some text.
      const result = resultOf(error);
      const message = result?.result_message?.formattedValue || UNEXPECTED_ERROR;
      this.track('Failed', { error_message: message, error_id: result?.code || '001' });
      void this.sharedService.presentFailure(message);
      await alert.dismiss();
      // The finally block still runs after this return; what is skipped is the success event, the
      // way back and the toast.
      return;
    } finally {
      // Without an answer nobody knows whether it was done: the list asks anew in any case.
      this.usersRolesService.setAssistantSelectedIndex();
    }
    this.track('Succeeded');
    await alert.dismiss();
    // Skips the navigation when taps.left is set, while the toast below appears in either case.
    if (!this.taps.left) this.goBack();
    await this.sharedService.presentToast({ ...toast, type: 'success', showIcon: true });
  }

  /**
   * Properties are spread last, so a caller could override journey or user_id. The event is
   * completed to a full name: 'Failed' becomes 'User Unlink Failed'. Nobody waits for the sending.
   */
  private track(event: string, properties: Record<string, unknown> = {}): void {
    const user_id = this.assistant.phone;
    void this.analyticsService.track(`User Unlink ${event}`, { journey: 'rbac', user_id, ...properties });
  }
}

/** None for an invitation that has lapsed. */
export function removalOf(status: string, config: AssistantDetailConfig | undefined): Removal | undefined {
  // Before the document has loaded, or after loading failed, no removal is offered.
  if (!config) return undefined;
  const { actions, forms } = config;
  // Compared exactly, capitals included. 'Creada' leads to cancelInvitation and the toast
  // 'invitation-cancel-success', 'Activada' to unlink and 'invitation-unlink-success'.
  switch (status) {
    case 'Creada':
      return {
        action: actions.cancelInvitation,
        title: forms.cancelInvitationAlertTitle,
        description: forms.cancelInvitationAlertDescription,
        toast: {
          id: 'invitation-cancel-success',
          message: 'Invitación cancelada con éxito. La invitación ya no podrá ser utilizada por este usuario.',
        },
      };
    case 'Activada':
      return {
        action: actions.unlink,
        title: forms.unlinkInvitationAlertTitle,
        description: forms.unlinkInvitationAlertDescription,
        toast: {
          id: 'invitation-unlink-success',
          message:
            'Usuario desvinculado con éxito. Desde ahora este usuario ya no podrá realizar transacciones con tu punto de venta.',
        },
      };
    // Any other status, an unknown one included, gives no removal, and the page shows the details
    // alone.
    default:
      return undefined;
  }
}
