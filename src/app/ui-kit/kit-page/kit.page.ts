/*
 * Builds a menu of links from the same route array that leads to this page, leaving out the empty
 * path, which is the page itself.
 */
import { Component } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';

import sections from './kit.routes';

@Component({
  selector: 'kv-kit-page',
  imports: [IonContent, RouterLink],
  template: `
    <ion-content>
      <main class="kv-page">
        <h1 class="title-1">Piezas</h1>
        @for (section of sections; track section.path) {
          @if (section.path) {
            <a class="kv-card" [routerLink]="['/kit', section.path]">{{ section.path }}</a>
          }
        }
      </main>
    </ion-content>
  `,
})
export class KitPage {
  /**
   * Held as a field because a template can't reach an imported constant.
   */
  protected readonly sections = sections;
}
