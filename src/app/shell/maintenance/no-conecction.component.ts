import { Component, Input, OnInit, inject } from '@angular/core';
import { IonAccordion } from '@ionic/angular/ion-accordion';
import { IonAccordionGroup } from '@ionic/angular/ion-accordion-group';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';

import { ConfigAction, ConfigurationDocument, FormObject } from '@core/config/configuration-document';
import { UtilsService } from '@core/config/utils.service';

import { NoConecctionService } from './no-conecction.service';

@Component({
  selector: 'kv-no-conecction',
  imports: [IonAccordion, IonAccordionGroup, IonButton, IonContent, IonItem, IonLabel],
  templateUrl: './no-conecction.component.html',
  styleUrl: './no-conecction.component.scss',
})
export class NoConecctionComponent implements OnInit {
  @Input() config!: ConfigurationDocument;

  protected retryButton?: ConfigAction;
  protected title?: FormObject;
  protected description?: FormObject;
  protected items: { title: FormObject; content: FormObject }[] = [];

  protected readonly noConecctionService = inject(NoConecctionService);
  private readonly utilsService = inject(UtilsService);

  ngOnInit(): void {
    const form = (name: string) => this.utilsService.findFormObject(this.config, name);
    this.retryButton = this.utilsService.findAction(this.config, 'retry');
    this.title = form('title');
    this.description = form('description');
    this.items = (this.config.form_objects ?? []).flatMap((title) => {
      if (!title.name?.includes('-title')) return [];
      const content = form(title.name.replace('-title', '-content'));
      return content ? [{ title, content }] : [];
    });
  }

  protected retry(): void {
    void this.noConecctionService.ping(true);
  }
}
