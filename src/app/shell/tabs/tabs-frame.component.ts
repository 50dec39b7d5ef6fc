import { Component, QueryList, ViewChild } from '@angular/core';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { IonTabs } from '@ionic/angular/common';

/**
 * Stands in for the interface kit's own tabs, which bring along every element that any screen of the app uses. The tab
 * bar is given the open tab by its binding.
 */
@Component({
  // The kit's elements look for it by this name.
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: 'ion-tabs',
  imports: [IonRouterOutlet],
  template: `
    <div class="screens" #tabsInner>
      <ion-router-outlet
        #outlet
        tabs="true"
        (stackWillChange)="onStackWillChange($any($event))"
        (stackDidChange)="onStackDidChange($any($event))"
      />
    </div>
    <ng-content />
  `,
  styles: `
    :host {
      position: absolute;
      inset: 0;
      display: flex;
      flex-direction: column;
      contain: layout size style;
    }

    .screens {
      position: relative;
      flex: 1;
      contain: layout size style;
    }
  `,
})
export class TabsFrameComponent extends IonTabs {
  @ViewChild('outlet', { read: IonRouterOutlet }) override outlet!: IonRouterOutlet;
  override tabBar = undefined;
  override tabBars = new QueryList<never>();
  override tabs = new QueryList<never>();
}
