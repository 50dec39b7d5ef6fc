/*
 * Turns the configuration document it is given into the connection screen's title, description,
 * retry button and accordion items. The view describes what to pick, and ngOnInit applies it to
 * the input. A retry goes to the service, which also decides whether the screen closes.
 */
import { Component, Input, OnInit, inject } from '@angular/core';
import { IonAccordion } from '@ionic/angular/ion-accordion';
import { IonAccordionGroup } from '@ionic/angular/ion-accordion-group';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';

import { ConfigurationDocument } from '@core/config/configuration-document';
import { DocumentView, action, formObject, viewOf } from '@core/config/document-view';
import { IconComponent } from '@kit/icon/icon.component';

import { NoConecctionService } from './no-conecction.service';

const view = {
  retryButton: action('retry'),
  title: formObject('title'),
  description: formObject('description'),
  /** Each "…-title" with its "…-content". */
  items: (document: ConfigurationDocument) =>
    (document.form_objects ?? []).flatMap((title) => {
      // "accordion-one-title" is kept and paired with "accordion-one-content"; the plain "title"
      // has no hyphen before it and is skipped. A title whose content is missing is left out as
      // well.
      if (!title.name?.includes('-title')) return [];
      const content = formObject(title.name.replace('-title', '-content'))(document);
      return content ? [{ title, content }] : [];
    }),
};

@Component({
  selector: 'kv-no-conecction',
  imports: [IconComponent, IonAccordion, IonAccordionGroup, IonButton, IonContent, IonItem, IonLabel],
  templateUrl: './no-conecction.component.html',
  styleUrl: './no-conecction.component.scss',
})
export class NoConecctionComponent implements OnInit {
  @Input() config!: ConfigurationDocument;

  protected texts!: DocumentView<typeof view>;

  protected readonly noConecctionService = inject(NoConecctionService);

  ngOnInit(): void {
    // Read once, so a document set later doesn't change the texts on screen.
    this.texts = viewOf(this.config, view);
  }

  protected retry(): void {
    void this.noConecctionService.ping(true);
  }
}
