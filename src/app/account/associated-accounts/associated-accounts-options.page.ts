/*
 * Offers a PIN change and unlinking for the one account that was chosen on the account tab. The
 * account arrives through AssociatedAccountsService rather than the URL, so the page goes back to
 * the tab if there is none. Two configuration documents are loaded together: one describes the
 * options on the page, the other the question asked before unlinking. A tap on unlink builds that
 * question from the second document, and only its confirming button hands the account to
 * UnlinkAccountService.
 */
import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { SharedService } from '@core/feedback/shared.service';
import { Loading } from '@core/loading';
import { OneAtATime } from '@core/one-at-a-time';
import { PointOfSaleAccount } from '@core/ports/user-profile';
import { AlertService } from '@kit/alerts/alert.service';
import { EnableComponent } from '@kit/enable/enable.component';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { RowComponent } from '@kit/row/row.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { TitleHeaderComponent } from '@kit/title-header/title-header.component';
import { ChangePinService } from '../change-pin/change-pin.service';
import { AssociatedAccountsService, describeAccount, optionOf } from './associated-accounts.service';
import { UnlinkAccountService } from './unlink-account.service';

/** What can be done with the account that was chosen on the account tab. */
@Component({
  selector: 'kv-associated-accounts-options',
  imports: [EnableComponent, IonContent, LoadFailedComponent, RowComponent, SkeletonComponent, TitleHeaderComponent],
  template: `
    <kv-title-header
      backId="btn-back-associated"
      showBackButton
      [titleHeader]="title?.show ? title?.label : undefined"
      (backOnPress)="goBack()"
    />
    <ion-content>
      <main class="kv-page">
        @if (currentAccount; as account) {
          @switch (configs.state) {
            @case ('loading') {
              <kv-skeleton height="110px" />
            }
            @case ('failed') {
              <kv-load-failed class="kv-card" (kvRetry)="configs.load()" />
            }
            @default {
              @let config = configs.value!.options;
              @let pin = config.actions.pin;
              @let unlink = config.actions.unlink;
              <div class="kv-list kv-fade-in">
                <kv-row icon="assets/icons/store.svg" [tappable]="false">
                  <span label id="auto-text-name">{{ account.kal_vora?.store?.name }}</span>
                  <span detail id="auto-text-phone-associated">{{ describe(account, config) }}</span>
                </kv-row>
                @if (pin?.show) {
                  <kv-enable [access]="pin?.access">
                    <ng-template>
                      <kv-row
                        class="option"
                        showArrow
                        [icon]="pin?.icon?.show ? pin?.icon?.url : undefined"
                        (click)="onClickChangePin(account)"
                      >
                        <span label id="auto-text-Unlink">{{ pin?.show_label ? pin?.label : '' }}</span>
                      </kv-row>
                    </ng-template>
                  </kv-enable>
                }
                @if (unlink?.show) {
                  <kv-row
                    class="option"
                    [icon]="unlink?.icon?.show ? unlink?.icon?.url : undefined"
                    (click)="onClickUnlink(account)"
                  >
                    <span label id="auto-text-Unlink">{{ unlink?.label }} {{ nameOf(account) }}</span>
                  </kv-row>
                }
              </div>
            }
          }
        }
      </main>
    </ion-content>
  `,
  styles: `
    .option {
      border-top: 1px solid var(--kv-line);
    }
  `,
})
export class AssociatedAccountsOptionsPage {
  /**
   * The unlink document is fetched up front as well, so the question can be built without waiting
   * when its row is tapped. If either document fails, the page shows the retry card instead of the
   * options.
   */
  protected readonly configs = new Loading(async () => {
    const [options, unlink] = await Promise.all([
      this.associatedAccountsService.getAssociatedAccountsOptionsConfig(),
      this.associatedAccountsService.getAssociatedAccountsUnlinkConfig(),
    ]);
    return { options, unlink };
  });
  protected readonly describe = describeAccount;

  private readonly alertService = inject(AlertService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly associatedAccountsService = inject(AssociatedAccountsService);
  private readonly changePinService = inject(ChangePinService);
  private readonly navController = inject(NavController);
  private readonly router = inject(Router);
  private readonly unlinkAccountService = inject(UnlinkAccountService);
  private readonly taps = new OneAtATime();

  /**
   * Must stay below the injected service, as fields are initialised in order. It is read once: a
   * later choice in the service does not change a page that already exists.
   */
  protected readonly currentAccount = this.associatedAccountsService.currentAccount;

  /**
   * The load starts even when no account was chosen; ionViewWillEnter then leads away.
   */
  constructor() {
    inject(SharedService).journey = 'profile';
    void this.configs.load();
  }

  /** A page that was loaded anew knows no chosen account. */
  async ionViewWillEnter(): Promise<void> {
    // replaceUrl takes this empty page out of the history, so going back does not land on it
    // again.
    if (!this.currentAccount) await this.router.navigate(['/tabs/account'], { replaceUrl: true });
  }

  /**
   * Undefined until the configuration is there, and the template then passes the header no title.
   */
  protected get title() {
    return this.configs.value?.options.forms.title;
  }

  /**
   * Called from the template only once the configuration has loaded, which the non-null assertion
   * relies on. An option without a formatted value gives an empty name.
   */
  protected nameOf(account: PointOfSaleAccount): string {
    return optionOf(this.configs.value!.options.dataObjects, account).formatted_value ?? '';
  }

  protected goBack(): void {
    this.navController.back();
  }

  /**
   * The data is handed over before navigating, so that it is already in the service when the next
   * page is built.
   */
  protected async onClickChangePin({ connection }: PointOfSaleAccount): Promise<void> {
    void this.analyticsService.track('Pin Change Selected', { journey: 'pin change' });
    this.changePinService.setData(connection, 'link', 'account');
    await this.router.navigate(['/tabs/account/change-pin']);
  }

  protected async onClickUnlink(account: PointOfSaleAccount): Promise<void> {
    await this.taps.run(() => this.ask(account));
  }

  /**
   * Puts the question together from the configuration and presents it. It ends once the alert is
   * shown, not once it is answered, so the unlinking itself runs later from the button's handler.
   */
  private async ask(account: PointOfSaleAccount): Promise<void> {
    void this.analyticsService.track('Unlink Account Clicked', { journey: 'profile' });
    const { actions, forms, dataObjects } = this.configs.value!.unlink;
    // The defaults keep toLowerCase below from failing on an option that has no formatted value.
    const { formatted_value = '', description = '' } = optionOf(dataObjects, account);
    // Separate from taps and new for each question, so the confirming answer is guarded apart from
    // the tap that opened it.
    const answers = new OneAtATime();
    const confirm = () =>
      answers.run(async () => {
        // alert is declared further down, which works because a handler can only run once the
        // alert exists. The question is put away first; if that rejects, nothing is unlinked.
        await alert.dismiss();
        await this.unlinkAccountService.unlink(account, dataObjects);
      });
    // Only the answers that the configuration shows become buttons, so the list may hold one, both
    // or none.
    const buttons = [
      ...(actions.unlink?.show ? [{ text: actions.unlink.label, fill: 'solid', handler: confirm }] : []),
      ...(actions.cancel?.show
        ? [{ text: actions.cancel.label, fill: 'outline', handler: () => alert.dismiss() }]
        : []),
    ];
    const question = forms.question?.show ? forms.question.label : undefined;
    // The name is inserted by a function because a plain replacement string would treat signs such
    // as $& in it as patterns. "Unlink $connection_name?" with "Store A" becomes "Unlink store
    // a?"; only the first placeholder is filled.
    const alert = await this.alertService.create({
      message: question?.replace('$connection_name', () => formatted_value.toLowerCase()) ?? '',
      description: forms.description?.show ? forms.description.label : '',
      descriptionItems: [description],
      icon: forms.question?.icon?.show ? forms.question.icon.url : '',
      // A question without an answer can at least be put away.
      backdropDismiss: !buttons.length,
      buttons,
    });
    await alert.present();
  }
}
