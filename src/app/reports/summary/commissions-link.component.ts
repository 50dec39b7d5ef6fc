/*
 * Shows a clear button, labelled from the configuration, when the given action has show set, and
 * passes the action's access to the kit's enable wrapper around it. A tap starts opening the
 * commissions screen and sends a click event, and neither is awaited. Without an action nothing is
 * rendered, so a parent can pass an optional value straight through.
 */
import { Component, Input, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { ConfigAction } from '@core/config/configuration-document';
import { ModalsService } from '@core/modals/modals.service';
import { EnableComponent } from '@kit/enable/enable.component';

/** From the day's figures to what the store earns with them. */
@Component({
  selector: 'kv-commissions-link',
  imports: [EnableComponent, IonButton],
  template: `
    @if (commissions?.show) {
      <kv-enable [access]="commissions?.access">
        <ng-template>
          <ion-button id="btn-open" fill="clear" (click)="redirectCommissions()">{{ commissions?.label }}</ion-button>
        </ng-template>
      </kv-enable>
    }
  `,
  styles: `
    :host {
      display: contents;
    }
    ion-button {
      min-height: var(--kv-touch);
      margin: 0 0 calc(-1 * var(--kv-space-2));
    }
  `,
})
export class CommissionsLinkComponent {
  @Input() commissions?: ConfigAction;

  private readonly analyticsService = inject(AnalyticsService);
  private readonly modalsService = inject(ModalsService);

  protected redirectCommissions(): void {
    // The page is imported inside the callback, which keeps it out of this component's static
    // imports.
    void this.modalsService.openScreen('comissions-page', () =>
      import('../commissions/commissions.page').then((module) => module.CommissionsPage),
    );
    // The flag is the configured label, so the reported value changes with the configuration.
    void this.analyticsService.track('Link Clicked', {
      journey: 'commissions',
      flag: this.commissions?.label,
      link: 'commissions',
    });
  }
}
