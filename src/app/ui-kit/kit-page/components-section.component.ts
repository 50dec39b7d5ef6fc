/*
 * Shows a list section of remote components with a local row projected into it. A click on that
 * row adds or removes a separate wrapper. The wrapper gets an event list whose handler writes this
 * class's header flag, so the remote part can hide the toolbar and take over its space.
 */
import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';

import { RowComponent } from '@kit/row/row.component';
import { WcListSectionComponent } from '@kit/web-components/wc-list-section.component';
import { WcWrapperComponent } from '@kit/web-components/wc-wrapper.component';
import { WcCustomEvent } from '@kit/web-components/web-component';

/** Remote components as rows, and one placed by the screen that may take the whole of it. */
@Component({
  selector: 'kv-components-section',
  imports: [IonContent, IonHeader, IonTitle, IonToolbar, RowComponent, WcListSectionComponent, WcWrapperComponent],
  template: `
    @if (showHeader) {
      <ion-header>
        <ion-toolbar color="primary"><ion-title>Componentes</ion-title></ion-toolbar>
      </ion-header>
    }
    <ion-content>
      <main class="kv-page">
        <kv-wc-list-section sectionName="activations" sectionType="list">
          <kv-row label="Fila propia" showArrow (click)="placed = !placed" />
        </kv-wc-list-section>
        @if (placed) {
          <kv-wc-wrapper
            class="kv-card"
            sectionName="kuvo-money"
            sectionType="standalone"
            componentId="kuvo-money"
            [customEvents]="events"
          />
        }
      </main>
    </ion-content>
  `,
})
export class ComponentsSectionComponent {
  protected placed = false;
  protected showHeader = true;
  /**
   * The handler is an arrow function so that it writes to this component. A status of false
   * removes the header, true brings it back.
   */
  protected readonly events: WcCustomEvent[] = [
    { type: 'wcToggleHome', handle: ({ detail }) => (this.showHeader = detail.status) },
  ];
}
