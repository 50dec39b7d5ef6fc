/*
 * Changes the PIN of the connection held in ChangePinService, either because the user chose to or
 * because the backend demands it. The configuration is turned into input fields, the form reports
 * its state through `take`, and `submit` sends the change and passes on to `leave` or
 * `explainFailure`. The service must know the connection before the page opens; otherwise the user
 * is sent to the account tab. The action settled before sending, link or unlink, also decides
 * where a successful change ends.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { NavController } from '@ionic/angular/nav-controller';

import { FormObject } from '@core/config/configuration-document';
import { AnalyticsService } from '@core/analytics/analytics.service';
import { AppTab } from '@core/constants/constants';
import { SharedService } from '@core/feedback/shared.service';
import { unlessDone } from '@core/http/done-after-all';
import { RepeatedRequest } from '@core/http/repeated-request';
import { UNEXPECTED_ERROR, resultOf } from '@core/http/response-envelope';
import { Loading } from '@core/loading';
import { ModalsService } from '@core/modals/modals.service';
import { ScreenTaps } from '@core/modals/screen-taps';
import { FormOnlyComponent, FormState } from '@kit/form/form-only.component';
import { IconComponent } from '@kit/icon/icon.component';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { SplashService } from '@session/entry/splash.service';
import { BiometricService } from '@session/lock/biometric.service';
import { ValidatePinStatusService } from '@session/lock/validate-pin-status.service';

import { ChangePinService } from './change-pin.service';

/**
 * Derived from what the service returns, so a form added to its view is known here without a
 * second declaration.
 */
type ChangePinConfig = Awaited<ReturnType<ChangePinService['getConfig']>>;

const JOURNEY = 'pin change';

/** The backend hasn't looked at the PIN. */
const isBreakdown = (error: unknown) => error instanceof HttpErrorResponse && error.status >= 500;

/** The field under the name that the page knows it by. The document need not say that a PIN is hidden. */
function pinField(name: string, object: FormObject | undefined): FormObject[] {
  // An empty list lets `load` spread a hidden or missing field away without a check of its own.
  if (!object?.show) return [];
  const given = object.characteristics ?? [];
  // The order counts for a lookup that takes the first match: the page's name stands before the
  // document's entries and can't be replaced by them, while the password type stands last and
  // yields to a type that the document gives.
  const characteristics = [{ key: 'name', value: name }, ...given, { key: 'type', value: 'password' }];
  return [{ ...object, characteristics }];
}

@Component({
  selector: 'kv-change-pin',
  imports: [
    FormOnlyComponent,
    IconComponent,
    IonButton,
    IonContent,
    IonFooter,
    IonHeader,
    IonTitle,
    IonToolbar,
    LoadFailedComponent,
    SkeletonComponent,
  ],
  templateUrl: './change-pin.page.html',
})
export class ChangePinPage {
  /**
   * Refers to a field declared further down. That works because the callback first runs from the
   * constructor, when the field initializers are done.
   */
  protected readonly config = new Loading(() => this.changePinService.getConfig());
  protected inputs: FormObject[] = [];
  protected form?: FormState;
  protected refusals: Record<string, string> = {};
  protected busy = false;
  protected readonly changePinService = inject(ChangePinService);

  private readonly analyticsService = inject(AnalyticsService);
  private readonly biometricService = inject(BiometricService);
  private readonly modalsService = inject(ModalsService);
  private readonly navController = inject(NavController);
  private readonly router = inject(Router);
  private readonly sharedService = inject(SharedService);
  private readonly splashService = inject(SplashService);
  private readonly validatePinStatusService = inject(ValidatePinStatusService);
  private readonly taps = new ScreenTaps();
  /** Goes with the page: a PIN isn't kept, and may be reset elsewhere before somebody comes again. */
  private readonly change = new RepeatedRequest();

  constructor() {
    void this.analyticsService.pageOrScreen('Cambiar PIN');
    this.sharedService.journey = JOURNEY;
    void this.load();
  }

  /** A page that was loaded anew knows no account. */
  async ionViewWillEnter(): Promise<void> {
    // The connection is kept in memory only and is an empty string after a reload. Replacing the
    // entry keeps the back button from returning to this page.
    if (!this.changePinService.connection) await this.router.navigate(['/tabs/account'], { replaceUrl: true });
  }

  protected goBack(): void {
    this.navController.back();
  }

  protected take(form: FormState): void {
    this.form = form;
    // A message from the backend is about the values that were sent, so it goes as soon as the
    // form reports a new state.
    this.refusals = {};
  }

  protected async submit(): Promise<void> {
    const config = this.config.value;
    if (this.busy || !this.form?.valid || !config) return;
    void this.analyticsService.track('Pin Change Attempted', { journey: JOURNEY });
    // Settled before anything is sent, because both the request and `leave` depend on it.
    const action = this.changePinService.getAction(config.dataObjects);
    if (!action) {
      // The document doesn't say what becomes of the account.
      await this.sharedService.presentFailure();
      return;
    }
    // Nothing is awaited between the check of `busy` and this line on the way to a request, so a
    // second quick tap finds it set.
    this.busy = true;
    try {
      // The keys are the names that `load` gave to `pinField`. The confirmation isn't part of the
      // request.
      const { current_pin: pin = '', new_pin: newPin = '' } = this.form.value as Record<string, string>;
      const { connection } = this.changePinService;
      const wanted = { pin, newPin, connection, action };
      // The id is asked for with everything that makes up the change, so it can stay the same for
      // a repeat and differ once a PIN, the connection or the action does.
      const request = { ...wanted, request_id: this.change.idOf(wanted) };
      await this.sharedService.whileLoading(() =>
        unlessDone(
          () => this.changePinService.postChangePin(request),
          () => this.isDone(connection),
        ),
      );
      // Reached only when the change counts as made. After an error `fail` is told instead, and
      // gets the error to judge by.
      this.change.forget();
    } catch (error) {
      this.change.fail(error);
      await this.explainFailure(error);
      return;
    } finally {
      // Runs for the return inside the catch block too, so a failed attempt doesn't block the next
      // one.
      this.busy = false;
    }
    // Stands outside the try block, so an error on the way out isn't reported as a failed change
    // of the PIN.
    await this.leave(action, config);
  }

  protected async load(): Promise<void> {
    const config = await this.config.load();
    if (!config) return;
    const { txtCurrentPin, txtNewPin, txtConfirmNewPin, changePinWarningMessage } = config.forms;
    // The fields appear in the order of this list. With `txtNewPin` hidden, for example, it holds
    // just the current PIN and the confirmation.
    this.inputs = [
      ...pinField('current_pin', txtCurrentPin),
      ...pinField('new_pin', txtNewPin),
      ...pinField('confirm_new_pin', txtConfirmNewPin),
    ];
    // The warning is for users who were brought here by the backend's demand; those who came by
    // themselves don't get it.
    if (!this.changePinService.isRequired) return;
    const message = changePinWarningMessage?.label ?? '';
    await this.sharedService.presentToast({ message, type: 'info', showIcon: true, duration: 6000 });
  }

  /** Only of a change that it has asked for the backend says whether it was made. */
  private async isDone(connection: string): Promise<boolean> {
    // A change by choice gives false without a request: such a connection may never have been
    // pending, so "not pending" would prove nothing. For a demanded one, no longer pending means
    // done.
    return this.changePinService.isRequired && !(await this.validatePinStatusService.isPending(connection));
  }

  /**
   * An unlink ends at the landing page, a demanded change at the account tab or the user's home
   * address, and a change by choice on the page before. The unlink is tested first, so it goes to
   * the landing page even when the change was demanded.
   */
  private async leave(action: string, { forms }: ChangePinConfig): Promise<void> {
    const confirmation = forms.changePinConfirmationMessage;
    if (confirmation?.show) {
      void this.sharedService.presentToast({ message: confirmation.label ?? '', type: 'success', showIcon: true });
    }
    void this.analyticsService.track('Pin Change Succeeded', { journey: JOURNEY });
    const { isRequired } = this.changePinService;
    // Stands before the branches, so a demanded change that ends in an unlink lifts the block too.
    if (isRequired) this.validatePinStatusService.setBlocked(false);
    if (action === 'unlink') {
      // Closed before the navigation, so that no modal stays open over the landing page.
      await this.modalsService.closeAll();
      this.biometricService.stopIdleAndClearSubscription();
      await this.router.navigate(['/landing-associations'], { replaceUrl: true });
    } else if (isRequired) {
      // Only the change was open to a role without the account tab.
      const isAtHome = await this.splashService.mayOpen(AppTab.account).catch(() => true);
      // When the check above fails, it counts as permission and the account tab is tried.
      const address = isAtHome ? '/tabs/account' : await this.splashService.getHomeAddress();
      await this.router.navigateByUrl(address, { replaceUrl: true });
      // Another account may have to change its PIN too.
      void this.validatePinStatusService.getStatus().catch(() => undefined);
    } else if (!this.taps.left) {
      // Skipped when the user has already left: another step back would take them off the page
      // where they are now.
      this.goBack();
    }
  }

  private async explainFailure(error: unknown): Promise<void> {
    const refusal = resultOf(error)?.result_message?.value;
    const message = refusal || UNEXPECTED_ERROR;
    void this.analyticsService.track('Pin Change Failed', {
      journey: JOURNEY,
      error_id: 'pin_change_error',
      error_message: message,
      error_type: 'http',
    });
    // A message over the page would hide the field that it is about.
    if (refusal && !isBreakdown(error) && this.config.value?.forms.txtCurrentPin?.show) {
      // Needs a text from the backend, a status below 500 and a visible field. A 400 with a text
      // is shown at the current PIN; a 503 with the same text goes to the failure message below.
      this.refusals = { current_pin: refusal };
      return;
    }
    await this.sharedService.presentFailure(message);
  }
}
