/*
 * Lets the user pick a handset from the journey's catalogue and puts it into the activation order.
 * The catalogue is loaded once on entry, and the search narrows it in memory without asking the
 * backend again. A press on a row hands the change of the order to `next`, which takes the journey
 * onward. The order itself is shared through `ActivationsService`, so later steps see the choice
 * there.
 */
import { Component, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { Loading } from '@core/loading';
import { ActivationsService } from '@journey/activations.service';
import { StepFrameComponent } from '@journey/step-frame.component';
import { StepScreen } from '@journey/step-screen';
import { RowComponent } from '@kit/row/row.component';
import { SearchComponent } from '@kit/search/search.component';
import { DeviceOffer, DeviceService } from './device.service';
import { searchDevices } from './search-devices';

/** The handset that the customer takes with the line. */
@Component({
  selector: 'kv-devices',
  imports: [RowComponent, SearchComponent, StepFrameComponent],
  template: `
    <kv-step-frame heading="Confirma el teléfono" [document]="catalogue" (kvBack)="back()">
      <kv-search placeholder="Buscar..." (kvSearch)="text = $event" />
      <section>
        <h2 class="subtitle-1-bold">Catalogo de Dispositivos</h2>
        @if (devices.length) {
          <div class="kv-list">
            @for (device of devices; track $index) {
              <!-- A press leaves the focus, and so the keyboard, where it is. -->
              <kv-row
                icon="assets/icons/device.svg"
                [label]="device.name?.show ? device.name?.formattedValue : undefined"
                [detail]="device.description_product?.formattedValue"
                [amount]="device.price?.show ? priceOf(device) : undefined"
                (mousedown)="$event.preventDefault()"
                (click)="onClickSelect(device)"
              />
            }
          </div>
        } @else {
          <p class="kv-card kv-center" role="status">No encontramos teléfonos.</p>
        }
      </section>
    </kv-step-frame>
  `,
  styles: `
    h2 {
      margin-bottom: var(--kv-space-3);
    }
  `,
})
export class DevicesPage extends StepScreen implements OnInit {
  protected readonly catalogue = new Loading(() => this.load());
  protected text = '';

  private readonly activationsService = inject(ActivationsService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly deviceService = inject(DeviceService);

  ngOnInit(): void {
    void this.catalogue.load();
  }

  /**
   * Worked out anew at each read, so typing needs no handler beyond setting `text`. Before the
   * catalogue arrives, the list is empty.
   */
  protected get devices(): readonly DeviceOffer[] {
    return searchDevices(this.catalogue.value ?? [], this.text);
  }

  protected priceOf({ currency, price }: DeviceOffer): string {
    // A missing part counts as empty text: `$` and `1,200` give `$1,200`, and without a currency
    // just `1,200` remains.
    return `${currency?.formattedValue ?? ''}${price?.formattedValue ?? ''}`;
  }

  protected async onClickSelect(device: DeviceOffer): Promise<void> {
    await this.taps.run(async () => {
      // Saving is passed as a function, so `next` decides when it runs.
      await this.next(() => this.saveDataWelcomePack(device));
    });
  }

  private async load(): Promise<DeviceOffer[]> {
    const devices = await this.deviceService.getCatalog(this.activationPortabilityService.journey);
    // Reached just when the catalogue was read; a read that fails isn't reported as a viewed list.
    this.track('Product ListViewed');
    return devices;
  }

  private saveDataWelcomePack({ id, name }: DeviceOffer): void {
    const order = this.activationsService.dataConfirmActivation;
    // Needs an order that already has a first activation, since its offer and resources are
    // carried over.
    const { offer, resources } = order.activation[0];
    // Replaces the whole list with a single entry made of three members. Choosing another handset
    // later therefore overwrites `offer_device` and doesn't add a second one.
    order.activation = [{ offer: { ...offer }, offer_device: { id: id?.value, name: name?.value }, resources }];
    this.track('Product Clicked', { product_id: id?.value, product_name: name?.value });
  }

  private track(event: string, properties: Record<string, unknown> = {}): void {
    // Later spreads win: the given properties override the two defaults, and those of the current
    // activation override both. The call isn't awaited, so tracking doesn't hold up the step.
    void this.analyticsService.track(event, {
      list_id: 'device catalog',
      product_variant: 'devices',
      ...properties,
      ...this.analyticsService.currentPropertiesActivation(),
    });
  }
}
