/*
 * Loads a form description from the backend, by the name in the query string, and reshapes it into
 * the configuration the form components take. The name 'light' picks the simple form, and other
 * names the full one. Choices in the full form are answered with options from the same document,
 * without another request. Submissions from either form end in one method that counts and prints
 * them.
 */
import { JsonPipe } from '@angular/common';
import { Component, OnInit, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';

import { ConfigurationDocument } from '@core/config/configuration-document';
import { sortByOrder } from '@core/config/ordering';
import { UtilsService } from '@core/config/utils.service';
import { PreloadedCustomer } from '@core/documents/preloaded-customer';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { ConfigAnswer } from '@core/http/response-envelope';
import { DynamicFormConfig } from '@kit/form/dynamic-form-config';
import { FormCenterComponent } from '@kit/form/form-center.component';
import { ChangeSelectEvent, FormComponent } from '@kit/form/form.component';
import { FormSubmitEvent } from '@kit/form/form-submission';
import { ChoiceOption } from '@kit/widgets/choice-option';

/**
 * These parts come with the configuration itself, so one answer is enough to run the whole form.
 */
interface KitDocument extends ConfigurationDocument {
  dataObjects: Record<string, ChoiceOption[]>;
  /** A document that was read before the form opened. */
  customer?: PreloadedCustomer;
  /** The options that follow a choice, as a screen would load them. */
  following?: Record<string, Record<string, ChoiceOption[]>>;
}

/** Forms of every kind: `?document=name` opens the one of the local backend's documents under "kit". */
@Component({
  selector: 'kv-forms-section',
  imports: [FormCenterComponent, FormComponent, IonContent, JsonPipe],
  template: `
    <ion-content>
      <main class="kv-page">
        @if (light) {
          <kv-form-center
            [title]="config?.forms?.['titleCard']"
            [inputs]="config?.formObjects"
            [button]="config?.actions?.['confirm']"
            (kvSubmit)="show($event)"
          />
        } @else if (config) {
          <kv-form
            #form
            line="88881234"
            [config]="config"
            [dataPreloadedCustomer]="document?.customer"
            (submitFormEvent)="submit($event)"
            (changeSelectEvent)="load(form, $event)"
          />
        }
        @if (submissions) {
          <p role="status">Envíos: {{ submissions }}</p>
          <pre class="caption">{{ submitted | json }}</pre>
        }
      </main>
    </ion-content>
  `,
})
export class FormsSectionComponent implements OnInit {
  protected document?: KitDocument;
  protected config?: DynamicFormConfig;
  protected light = false;
  protected submissions = 0;
  protected submitted?: object;

  private readonly httpService = inject(HttpService);
  private readonly utilsService = inject(UtilsService);
  /**
   * A snapshot is read once when the component is created; a later change of the query alone
   * doesn't load another document.
   */
  private readonly parameters = inject(ActivatedRoute).snapshot.queryParamMap;

  async ngOnInit(): Promise<void> {
    const name = this.parameters.get('document') ?? 'customer';
    const { baseUrl } = environment.endpoints;
    // Until this resolves, neither form is drawn, since both flags of the template are still
    // unset. If it rejects, they stay that way.
    const answer: ConfigAnswer<KitDocument> = await this.httpService.get(`${baseUrl}/kit/${name}/configuration`);
    const document = answer.response.config;
    // Indexes a list by name, so the template can look up one entry such as forms['titleCard'].
    // When two entries share a name the later one wins, and a missing list gives an empty object.
    const named = (entries: { name?: string }[] = []) => Object.fromEntries(entries.map((one) => [one.name, one]));
    // Only inputs become fields, whereas the index by name further down takes the form objects of
    // every subtype, titles included.
    const inputs = document.form_objects?.filter(({ subtype }) => subtype === 'input');
    this.document = document;
    this.light = name === 'light';
    this.config = {
      formObjects: sortByOrder(inputs),
      dataObjects: document.dataObjects,
      forms: named(document.form_objects),
      actions: named(document.actions),
      formatting: { otherStyleCategory: this.utilsService.findFormatting(document, 'other_style_category') },
    };
  }

  protected load(form: FormComponent, { arraychanged, value }: ChangeSelectEvent): void {
    // Looks up first the field, then the chosen value as text: field "city" with value 5 reads
    // following.city["5"]. A missing step gives undefined, which is still passed on to the form.
    const childrens = this.document?.following?.[arraychanged]?.[String(value)];
    form.changeChildresOpction({ children: arraychanged, childrens });
  }

  protected submit({ dataForm, manualInputOCR, outputObject, object }: FormSubmitEvent): void {
    // Picks four parts of the event, so whatever else it carries isn't printed.
    this.show({ dataForm, manualInputOCR, outputObject, object });
  }

  protected show(submitted: object): void {
    // The count tells a repeated submission from the first even when the printed data is the same.
    this.submissions++;
    this.submitted = submitted;
  }
}
