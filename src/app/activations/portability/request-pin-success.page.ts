/*
 * Confirms that the PIN was asked for and leads on from there. On opening it settles the kind of
 * document, loads the configuration for it, and builds ticket rows from what the request screen
 * left in RequestPinService.data. The buttons start with built-in words and give way to configured
 * ones that match the current flow. Both ways on run closeModals, which reopens the activation
 * step or goes to the activations tab and then closes the two PIN modals.
 */
import { Component, Input, OnInit, inject } from '@angular/core';
import { Router } from '@angular/router';

import { ConfigAction } from '@core/config/configuration-document';
import { ActivationModalId, AppTab, RequestPinFlow } from '@core/constants/constants';
import { Loading } from '@core/loading';
import { ModalsService } from '@core/modals/modals.service';
import { OneAtATime } from '@core/one-at-a-time';
import { ActivationPortabilityService } from '@journey/activation-portability.service';
import { StepComponent } from '@journey/step-registry';
import { identificationText, maskedText } from '@journey/summary-texts';
import { ResultButton, ResultComponent, TicketRow } from '@kit/result/result.component';
import { shownRows } from '@kit/result/summary-rows';
import { RequestPinSuccessService } from './request-pin-success.service';
import { RequestPinService } from './request-pin.service';

/** The PIN is on its way to the customer. */
@Component({
  selector: 'kv-success',
  imports: [ResultComponent],
  template: `
    <kv-result
      outcome="done"
      [document]="config"
      [picture]="config.value?.forms?.confirm"
      [heading]="config.value?.forms?.confirmMessage"
      [message]="config.value?.forms?.detailMessage"
      [ownWords]="{ heading: 'PIN solicitado' }"
      [rows]="rows"
      [buttons]="buttons"
      [home]="closeModals"
    />
  `,
})
export class RequestPinSuccessPage implements OnInit {
  @Input() requestPinFlow?: (typeof RequestPinFlow)[keyof typeof RequestPinFlow];
  @Input() dataPostRequestPin: Record<string, unknown> = {};
  @Input() currentComponent?: StepComponent;

  /**
   * The service is injected further down, which works because this function isn't called before
   * ngOnInit.
   */
  protected readonly config = new Loading(() => this.requestPinSuccessService.getConfig());
  protected rows: TicketRow[] = [];
  protected buttons: ResultButton[] = [];

  private readonly activationPortabilityService = inject(ActivationPortabilityService);
  private readonly modalsService = inject(ModalsService);
  private readonly requestPinService = inject(RequestPinService);
  private readonly requestPinSuccessService = inject(RequestPinSuccessService);
  private readonly router = inject(Router);
  private readonly leaving = new OneAtATime();

  async ngOnInit(): Promise<void> {
    const engine = this.activationPortabilityService;
    // Outside a flow the kind of document comes from the form just sent: nationality 'A' with
    // id_type 'B' gives 'AB', and missing parts count as empty text. This has to stand before the
    // load, since getConfig reads currentUserType to choose the texts.
    if (!engine.currentFlowAllFlow) {
      const { nationality, id_type } = this.dataPostRequestPin;
      engine.currentUserType = `${nationality ?? ''}${id_type ?? ''}`;
    }
    const leave = () => this.modalsService.closeAll();
    const isInJourney = this.requestPinFlow === RequestPinFlow.activationPortability;
    // Set before the load, so there is a way out while the configuration is on its way, when it
    // doesn't come, and when none of its buttons fits.
    this.buttons = [
      { label: 'CONTINUAR', run: this.closeModals },
      ...(isInJourney ? [{ label: 'SALIR DE LA ACTIVACIÓN', run: leave }] : []),
    ];
    const config = await this.config.load();
    if (!config) return;
    const { phone, document, date } = config.forms;
    const { data } = this.requestPinService;
    this.rows = shownRows([
      { object: phone, value: maskedText(phone, data.phone) },
      { object: document, value: identificationText(document, data.document) },
      { object: date, value: data.date },
    ]);
    const { activationContinue, continueIndependent, activationReturn } = config.actions;
    // A configured button needs both `show` and the right flow. The first two do the same thing
    // under different labels.
    const configured = [
      { action: activationContinue, run: this.closeModals },
      { action: continueIndependent, run: this.closeModals },
      { action: activationReturn, run: leave },
    ].filter(({ action }) => action?.show && this.validateFlowActivationPortability(action.parameters));
    if (configured.length) this.buttons = configured.map(({ action, run }) => ({ label: action?.label, run }));
  }

  /** On to the step that asks for the PIN, or back to the menu. */
  protected readonly closeModals = () =>
    this.leaving.run(async () => {
      // Three cases: in an activation the step reopens with the form's data, without any flow the
      // router goes to the activations tab, and with another flow the modals just close.
      const { requestPinFlow, dataPostRequestPin } = this;
      if (requestPinFlow === RequestPinFlow.activationPortability) {
        // Opens first, so that no earlier step is seen in between.
        await this.activationPortabilityService.reopen(this.currentComponent, { requestPinFlow, dataPostRequestPin });
      }
      if (!requestPinFlow) await this.router.navigateByUrl(`/tabs/${AppTab.activations}`);
      // The request screen opened this one, so it is closed first and doesn't come into view when
      // the confirmation goes.
      await this.modalsService.closeModal(ActivationModalId.requestPin);
      await this.modalsService.closeModal(ActivationModalId.requestPinSuccess);
    });

  /** A button belongs to one kind of journey, or to none. */
  private validateFlowActivationPortability(parameters: ConfigAction['parameters']): boolean {
    // Without a 'flow_name' parameter this is undefined, which matches just when there is no
    // current flow either.
    const flow = parameters?.find(({ key }) => key === 'flow_name')?.value;
    return flow === this.activationPortabilityService.currentFlow;
  }
}
