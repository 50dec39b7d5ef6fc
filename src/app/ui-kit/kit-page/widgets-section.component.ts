/*
 * Sets the form widgets side by side with fixed options, to compare their states without a form
 * around them. The same select appears with a value, as required with errors, and disabled. No
 * outputs are bound, so a choice stays inside its widget and nothing on the page reacts to it. The
 * option lists below feed the template, and some serve several widgets.
 */
import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { CalendarFormComponent } from '@kit/widgets/calendar-form.component';
import { CheckboxFormComponent } from '@kit/widgets/checkbox-form.component';
import { ExpeditionDateComponent } from '@kit/widgets/expedition-date.component';
import { ListCheckboxFormComponent } from '@kit/widgets/list-checkbox-form.component';
import { RadiosFormComponent } from '@kit/widgets/radios-form.component';
import { SelectFormComponent } from '@kit/widgets/select-form.component';
import { SelectInputFormComponent } from '@kit/widgets/select-input-form.component';

/** The form widgets by themselves. */
@Component({
  selector: 'kv-widgets-section',
  imports: [
    CalendarFormComponent,
    CheckboxFormComponent,
    ExpeditionDateComponent,
    IonContent,
    ListCheckboxFormComponent,
    RadiosFormComponent,
    SelectFormComponent,
    SelectInputFormComponent,
  ],
  template: `
    <ion-content>
      <main class="kv-page">
        <section class="kv-card kv-page" style="display: flex">
          <kv-select-form
            [options]="departments"
            label="Departamento"
            [showLabel]="true"
            value="leon"
            status="touched"
          />
          <kv-select-form
            [options]="departments"
            label="Departamento"
            [showLabel]="true"
            [required]="true"
            [erros]="true"
          />
          <kv-select-form
            [options]="departments"
            label="Departamento"
            [showLabel]="true"
            [disabled]="true"
            value="leon"
          />
          <kv-select-input-form
            [options]="districts"
            label="Barrio"
            placeholder="Escribe el barrio"
            [showLabel]="true"
          />
          <kv-calendar-form
            label="Fecha de nacimiento"
            placeholder="dd/mm/aaaa"
            inputFormat="dd/mm/yyyy"
            formatBackend="dd/mm/yyyy"
            minDate="100 years"
            maxDate="0 days"
            [noHoliday]="true"
            [showLable]="true"
          />
          <kv-expedition-date
            label="Fecha de emisión de la cédula"
            labelInput="Año"
            placeholder="aaaa"
            placeholderMonth="Mes"
            formatOut="dd/mm/yyyy"
            [options]="months"
          />
          <kv-radios-form label="¿Cómo envía la factura?" [options]="ways" value="sms" placeholder="Escribe cuál" />
          <kv-radios-form
            label="Operador actual"
            customStyle="vertical"
            [options]="operators"
            placeholder="Escribe cuál"
          />
          <kv-checkbox-form [formObject]="{ label: 'Servicios', show_label: true }" [items]="ways" />
          <kv-list-checkbox-form label="¿Usa otros servicios?" [options]="ways" />
        </section>
      </main>
    </ion-content>
  `,
})
export class WidgetsSectionComponent {
  /**
   * The first entry has an empty value and repeats the label, as a choice that stands for none.
   * The seven names in the middle are their own values, so "Boaco" gives "Boaco", while the last
   * two have codes. The template's preset "leon" must match such a code exactly, not the name
   * "León".
   */
  protected readonly departments = [
    { name: 'Departamento', value: '' },
    ...['Boaco', 'Carazo', 'Chinandega', 'Chontales', 'Estelí', 'Granada', 'Jinotega'].map((name) => ({
      name,
      value: name,
    })),
    { name: 'León', value: 'leon' },
    { name: 'Managua', value: 'managua' },
  ];
  /**
   * A list of 300 entries, long enough to try typing and scrolling. Names count from 1 and values
   * from 0: "Barrio 1" has value 0 and "Barrio 300" has 299. The first value is therefore falsy,
   * though it is a real choice.
   */
  protected readonly districts = Array.from({ length: 300 }, (_, index) => ({
    name: `Barrio ${index + 1}`,
    value: index,
  }));
  /**
   * Values are two-digit texts, in keeping with the mm of the output format. February is left out,
   * so a month's place in the list isn't its number: "03" stands at index 2.
   */
  protected readonly months = [
    { name: 'Mes', value: '' },
    { name: 'Enero', value: '01' },
    { name: 'Marzo', value: '03' },
  ];
  /**
   * Three widgets share this one array: the first radio group, the checkbox group and the checkbox
   * list. Changing a value here affects them all, and the radio group's preset "sms" has to remain
   * among the values.
   */
  protected readonly ways = [
    { name: 'Correo', value: 'mail' },
    { name: 'Mensaje', value: 'sms' },
  ];
  /**
   * "Otro" has an empty value, so it can't be told from an unset one by its value alone.
   */
  protected readonly operators = [
    { name: 'Telefonía del Lago', value: 'lago' },
    { name: 'Otro', value: '' },
  ];
}
