import { Component, OnDestroy, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { Loading } from '@core/loading';
import { StepFrameComponent } from '@journey/step-frame.component';
import { StepScreen } from '@journey/step-screen';
import { TypedAnswers } from '@journey/typed-answers';
import { FormSubmitEvent } from '@kit/form/form-submission';
import { FormComponent } from '@kit/form/form.component';
import { mapperListSelect, mapperListSelectAccesories, namesOf } from './technical-support-order';
import { TechnicalSupportService } from './technical-support.service';

/** What is wrong with the device, and what the customer leaves with it. */
@Component({
  selector: 'kv-device-status',
  imports: [FormComponent, StepFrameComponent],
  template: `
    <kv-step-frame [document]="config" (kvBack)="back()">
      @if (config.value) {
        <kv-form
          [config]="config.value"
          [isLoading]="taps.running"
          (fieldsFormReadyEvent)="typedAnswers.putBack($event)"
          (submitFormEvent)="submitForm($event)"
        />
      }
    </kv-step-frame>
  `,
})
export class DeviceStatusPage extends StepScreen implements OnInit, OnDestroy {
  protected readonly config = new Loading(() => this.load());
  protected readonly typedAnswers = new TypedAnswers('diagnosis');

  private readonly analyticsService = inject(AnalyticsService);
  private readonly technicalSupportService = inject(TechnicalSupportService);

  ngOnInit(): void {
    void this.config.load();
  }

  ngOnDestroy(): void {
    this.typedAnswers.keep();
  }

  protected async submitForm(event: FormSubmitEvent): Promise<void> {
    await this.taps.run(async () => {
      const accesory = namesOf(this.technicalSupportService.listAccesories, event.dataForm['phone_accessories']);
      this.track('Service Issue Submitted', { accesory });
      const isOfDevice = (key: string) => event.outputObject.find((output) => output.key === key)?.value === 'device';
      await this.next(() => this.technicalSupportService.writeAnswers(event, isOfDevice));
    });
  }

  private async load() {
    const [lists, config] = await Promise.all([
      this.technicalSupportService.getListSelect(false, true, true),
      this.technicalSupportService.getDeviceConfig(),
    ]);
    const failures = mapperListSelect(lists.failures);
    // Nobody gets on without a failure to choose: the retry asks again.
    if (!failures.length && config.formObjects.some(({ name }) => name === 'failures')) {
      throw new Error('There are no failures');
    }
    const accesories = mapperListSelectAccesories(lists.accesories);
    this.technicalSupportService.listFailures = failures;
    this.technicalSupportService.listAccesories = accesories;
    this.track('Service Diagnose Loaded', { damage: '' });
    return { ...config, dataObjects: { ...config.dataObjects, failures, accesories } };
  }

  private track(event: string, properties: Record<string, unknown>): void {
    const activation = this.analyticsService.currentPropertiesActivation();
    void this.analyticsService.track(event, { ...activation, flag: 'Tipo de falla', ...properties });
  }
}
