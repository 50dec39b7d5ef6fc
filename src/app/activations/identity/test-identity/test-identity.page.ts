/*
 * Leads a customer through a chain of identity checks, each in a modal of its own. The loaded
 * answer gives the list of flows; each flow is turned into a description of a modal, the modal is
 * opened, and its dismissal is reduced to a role. After each role the loop decides whether another
 * check is due, and the last role closes the page itself. The list and the position in it are
 * fields, because looking up a check can lengthen the list while the loop runs.
 */
import { Component, DestroyRef, ElementRef, Input, OnInit, Type, inject } from '@angular/core';
import { Router } from '@angular/router';
import { ModalController } from '@ionic/angular/modal-controller';

import { ActivationModalId, AppTab } from '@core/constants/constants';
import { OcrDocumentScanService } from '@core/documents/ocr-document-scan.service';
import { Loading } from '@core/loading';
import { StepFrameComponent } from '@journey/step-frame.component';
import {
  IdentityTestFlow,
  IdentityTestFlows,
  IdentityTestUserData,
  TestIdentityFlowsService,
} from './test-identity-flows.service';

/**
 * Ionic's modal roles are text, so the outcome travels as text too. Compare it with 'true'; as a
 * condition the text 'false' would count as true.
 */
type Role = 'true' | 'false';

interface Check {
  id: string;
  /**
   * A dynamic import, so the page of a check is fetched only when its turn comes.
   */
  load: () => Promise<Type<unknown>>;
  componentProps: Record<string, unknown>;
  /** What leaving the check by the phone's back key means: the same as by its own back button. */
  left: { role: Role; data?: string };
}

/** Runs the checks that the backend has chosen for the customer, one after the other, and closes with a role. */
@Component({
  selector: 'kv-test-identity',
  imports: [StepFrameComponent],
  template: `<kv-step-frame heading="" [document]="flows" (kvBack)="end('false')" (kvRetry)="start()" />`,
})
export class TestIdentityPage implements OnInit {
  /** Reported with the code's events. */
  @Input() journey = '';
  /**
   * Goes into the request for the flows and, unchanged, into the check by one-time code.
   */
  @Input() testIdentityUserData?: IdentityTestUserData;

  /**
   * The arrow function reads the input when the load runs. At construction the input has no value
   * yet.
   */
  protected readonly flows = new Loading(() => this.testIdentityFlowsService.getConfigFlow(this.testIdentityUserData));

  private readonly modalController = inject(ModalController);
  private readonly ocrDocumentScanService = inject(OcrDocumentScanService);
  private readonly router = inject(Router);
  private readonly testIdentityFlowsService = inject(TestIdentityFlowsService);
  private readonly life = inject(DestroyRef);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  private flowsIdentity: IdentityTestFlow[] = [];
  /**
   * Index of the flow in progress. A failed load returns before the loop, so a retry after it
   * still begins at 0.
   */
  private countsFlow = 0;

  ngOnInit(): void {
    this.ocrDocumentScanService.ensureRequestId();
    void this.start();
  }

  protected async start(): Promise<void> {
    const answer = await this.flows.load();
    // Without an answer, or with a type other than 'automatic', no check is opened and the page
    // stays as it is. The page may also have been destroyed while the request was running.
    if (answer?.flow_type?.value !== 'automatic' || this.life.destroyed) return;
    // Copies the array, because searchMethodIdentity may append to it. The flows inside are still
    // the answer's own objects, so changes to a flow's name or its mandatory flag show there too.
    this.flowsIdentity = [...(answer.flows?.value ?? [])];
    await this.initTestIdentityAutomatic(answer);
  }

  /**
   * The role reaches the opener only through a modal. When the page was reached by navigation,
   * both outcomes lead to the same tab.
   */
  protected async end(role: Role): Promise<void> {
    const modal = this.element.closest('ion-modal');
    if (modal) await modal.dismiss(undefined, role);
    // It was opened by its address.
    else await this.router.navigateByUrl(`/tabs/${AppTab.activations}`);
  }

  /**
   * A 'false' does not stop the loop: the next flow is tried and the last role counts. A 'true'
   * stops it once no flow is still mandatory. Take A mandatory, B optional, C mandatory: 'true'
   * for A goes on to B because C is pending, and 'true' for C ends the run. A flow name without a
   * check counts as 'false'.
   */
  private async initTestIdentityAutomatic(answer: IdentityTestFlows): Promise<void> {
    let role: Role = 'false';
    for (; this.countsFlow < this.flowsIdentity.length; this.countsFlow++) {
      const flow = this.flowsIdentity[this.countsFlow];
      const check = this.searchMethodIdentity(flow, answer);
      if (!check) {
        role = 'false';
        continue;
      }
      const result = await this.callTestIdentity(flow, check);
      // The page has gone while the check was open, so there is nothing left to close.
      if (this.life.destroyed) return;
      role = result.role;
      const isPending = this.flowsIdentity.some(({ mandatory }) => mandatory?.show);
      // The data 'close' together with 'true' ends the run even while a mandatory flow is pending.
      if (role === 'true' && (!isPending || result.data === 'close')) break;
    }
    await this.end(role);
  }

  /**
   * More than a lookup: the case with the document scan changes the flow and the list, so call it
   * once per turn of the loop.
   */
  private searchMethodIdentity(flow: IdentityTestFlow, answer: IdentityTestFlows): Check | undefined {
    const photo = (id: string) => ({ originFlow: 'test-identity', upModalTestIdentiy: id });
    switch (flow.flow_name?.value) {
      case 'external-otp':
        return {
          id: 'test_identity_otp',
          load: () => import('./test-identity-otp.page').then((m) => m.TestIdentityOtpPage),
          componentProps: {
            initialData: flow.initial_data,
            validationsNumber: answer.validations_number,
            journey: this.journey,
            testIdentityOtpUserData: this.testIdentityUserData,
          },
          left: { role: 'true' },
        };
      case 'ocr-selfiematch':
        // The face is compared at the end, after every other check.
        flow.flow_name.value = 'selfiematch';
        // The loop compares with the list's current length, so an appended flow belongs to the
        // same run. It is the same object under its new name; with the old name its turn would
        // append it once more, without end.
        this.flowsIdentity.push(flow);
        return {
          id: ActivationModalId.ocrDocumentValidation,
          load: () => import('../photos/ocr-document-scan.page').then((m) => m.OcrDocumentScanPage),
          componentProps: photo(ActivationModalId.ocrDocumentValidation),
          left: { role: 'true', data: 'close' },
        };
      case 'selfiematch':
        return {
          id: ActivationModalId.ocrProfilePicturePage,
          load: () => import('../photos/ocr-profile-picture.page').then((m) => m.OcrProfilePicturePage),
          componentProps: photo(ActivationModalId.ocrProfilePicturePage),
          left: { role: 'false' },
        };
      default:
        return undefined;
    }
  }

  private async callTestIdentity(
    flow: IdentityTestFlow,
    { id, load, componentProps, left }: Check,
  ): Promise<{ role: Role; data?: unknown }> {
    // Cleared before the modal opens, so the check no longer counts as pending whatever its
    // outcome is.
    if (flow.mandatory) flow.mandatory.show = false;
    const modal = await this.modalController.create({
      component: await load(),
      id,
      componentProps,
      backdropDismiss: id !== 'test_identity_otp',
    });
    await modal.present();
    // Resolves when the dismissal starts, without waiting for the closing animation.
    const { role, data } = await modal.onWillDismiss();
    // Ionic closes with roles of its own, such as 'backdrop', or with none. Those are replaced by
    // what the check declares in left: 'backdrop' from the profile picture becomes 'false'.
    return role === 'true' || role === 'false' ? { role, data } : left;
  }
}
