/*
 * Lists the ways to pay for a chosen package and starts the flow of the one that is tapped. The
 * configuration decides which methods appear and what they are called, while the code fixes their
 * order. The list is held back for a short time after the configuration arrives, and a tap hands
 * the package on together with the value found in the method's characteristics.
 */
import { Component, Input, OnInit, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { ConfigAction } from '@core/config/configuration-document';
import { MappedModule } from '@core/config/mapper-config.service';
import { Loading } from '@core/loading';
import { DividerComponent } from '@kit/divider/divider.component';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { RowComponent } from '@kit/row/row.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { TitleHeaderComponent } from '@kit/title-header/title-header.component';
import { CashInExitService } from './cash-in-exit.service';
import { CashinCtrFlowService } from './cashin-ctr-flow.service';
import { CashinPackage } from './cashin-records';
import { CashinService } from './cashin.service';

/**
 * The order on the screen. The configuration can hide or rename these, but an action whose name is
 * not listed here never appears.
 */
const methods = ['pay_with_bank_transfer', 'pay_with_credit_card', 'pay_with_kuvo_money', 'pay_with_qr_code'];
/** The second half of a double tap on an amount must not choose a method. */
const SETTLE_MS = 500;

/** How to pay. */
@Component({
  selector: 'kv-cash-in-menu-options',
  imports: [DividerComponent, IonContent, LoadFailedComponent, RowComponent, SkeletonComponent, TitleHeaderComponent],
  template: `
    <kv-title-header [titleHeader]="title" [showBackButton]="true" (backOnPress)="close()" />
    <ion-content>
      <main class="kv-page">
        @switch (config.state) {
          @case ('loading') {
            <kv-skeleton height="184px" />
          }
          @case ('failed') {
            <kv-load-failed (kvRetry)="config.load()" />
          }
          @default {
            <div class="kv-card kv-fade-in">
              @for (method of shownMethods; track method.name) {
                <kv-row
                  [id]="method.name"
                  [icon]="method.icon?.url"
                  [label]="method.label"
                  showArrow
                  (click)="choose(method)"
                />
                @if (method.name !== 'pay_with_qr_code') {
                  <kv-divider color="grey-60" />
                }
              }
            </div>
          }
        }
      </main>
    </ion-content>
  `,
  styles: `
    .kv-card {
      padding: 0;
      overflow: hidden;
    }
  `,
})
export class CashInMenuOptionsPage implements OnInit {
  @Input() packageCashin?: CashinPackage;

  /**
   * Wraps the private load below, so a retry repeats the pause as well as the request.
   */
  protected readonly config = new Loading(() => this.load());
  protected title?: string;

  private readonly cashInExitService = inject(CashInExitService);
  private readonly cashinCtrFlowService = inject(CashinCtrFlowService);
  private readonly cashinService = inject(CashinService);

  ngOnInit(): void {
    void this.config.load();
  }

  protected get shownMethods(): ConfigAction[] {
    const actions = this.config.value?.actions ?? {};
    // A method that the configuration lacks is undefined and drops out along with the hidden ones.
    // If only the QR code and the credit card are shown, the result is the card and then the QR
    // code.
    return methods.map((name) => actions[name]).filter((action) => action?.show);
  }

  /** The first characteristic names the road, whatever its key. */
  protected async choose({ characteristics }: ConfigAction): Promise<void> {
    // Without a package there is nothing to pay for, so the tap does nothing.
    if (this.packageCashin) await this.cashinCtrFlowService.onOpenFlow(characteristics?.[0]?.value, this.packageCashin);
  }

  protected close(): void {
    // Must be the id the modal was opened with. If no element has it, the exit service goes to the
    // start page instead.
    void this.cashInExitService.close('Cash-In-Menu-Options-Page');
  }

  private async load(): Promise<MappedModule> {
    const config = await this.cashinService.getMainMenuConfig();
    // Set before the pause, so the header has its title while the skeleton still shows.
    this.title = config.forms.title?.label;
    // Counted from the arrival of the configuration: if that takes 300 ms, the rows can be tapped
    // after about 800 ms.
    await new Promise((resolve) => setTimeout(resolve, SETTLE_MS));
    return config;
  }
}
