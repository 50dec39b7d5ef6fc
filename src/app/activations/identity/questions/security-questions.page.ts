/*
 * Loads the security questions, shows one form at a time and sends all answers together after the
 * last. Loading first decides whether the customer must be asked at all; if so, an information
 * alert comes before the first question. Every submit stores an answer in one shared request and
 * either shows the next question or has the request judged. A right judgement leads to the next
 * step, a wrong one to an alert whose button resets the activation. Since the customer may leave
 * during any wait, `left` is looked at before the page moves on or opens an alert.
 */
import { Component, ElementRef, OnInit, inject } from '@angular/core';

import { AnalyticsService, EventProperties } from '@core/analytics/analytics.service';
import { UtilsService } from '@core/config/utils.service';
import { WaitingService } from '@core/feedback/waiting.service';
import { formatMask } from '@core/format/masks';
import { Loading } from '@core/loading';
import { onBack } from '@core/modals/on-back';
import { OneAtATime } from '@core/one-at-a-time';
import { ActivationsService } from '@journey/activations.service';
import { ConfiguredAlertsService, partOf } from '@journey/configured-alerts.service';
import { StepFrameComponent } from '@journey/step-frame.component';
import { StepScreen } from '@journey/step-screen';
import { FormSubmitEvent } from '@kit/form/form-submission';
import { FormComponent } from '@kit/form/form.component';
import { OtpService } from '../otp/otp.service';
import { PrevalidationCustomerIdentityService } from '../prevalidation/prevalidation-customer-identity.service';
import { QuestionStep, SecurityQuestionsConfig, questionSteps } from './question-steps';
import { RecoveryAnswerRequest, SecurityQuestionsService } from './security-questions.service';

const SKIP_AFTER_MS = 500;
const SHOW_AFTER_MS = 1000;

/**
 * The timer cannot be cancelled, so callers look at `left` once it has run out.
 */
const later = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));

/** Asks, one by one, what only the line's owner knows. Wrong answers end the activation. */
@Component({
  selector: 'kv-security-questions',
  imports: [FormComponent, StepFrameComponent],
  template: `
    <kv-step-frame [document]="questions" [heading]="title?.show ? title?.label : ''" (kvBack)="onClickBack()">
      @for (question of questions.value; track question.id) {
        <kv-form
          [hidden]="!question.show"
          [config]="question.config"
          [isLoading]="sending.running"
          (submitFormEvent)="submitForm($event, $index)"
        />
      }
    </kv-step-frame>
  `,
  styles: `
    kv-form[hidden] {
      display: none;
    }

    /* It is read out to the customer. */
    kv-form ::ng-deep legend {
      margin-bottom: var(--kv-space-3);
      font-size: 18px;
    }
  `,
})
export class SecurityQuestionsPage extends StepScreen implements OnInit {
  protected readonly questions = new Loading(() => this.load());
  protected readonly sending = new OneAtATime();

  private readonly activationsService = inject(ActivationsService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly configuredAlertsService = inject(ConfiguredAlertsService);
  private readonly otpService = inject(OtpService);
  private readonly prevalidationService = inject(PrevalidationCustomerIdentityService);
  private readonly securityQuestions = inject(SecurityQuestionsService);
  private readonly utilsService = inject(UtilsService);
  private readonly waitingService = inject(WaitingService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /**
   * Set by load before the questions are there; until then the title is undefined.
   */
  private config?: SecurityQuestionsConfig;
  /**
   * Filled by submitForm over several submits; the phone number is added just before sending.
   */
  private readonly questionResolved: RecoveryAnswerRequest = { answers: [], msisdn: '' };
  /** The right answers: the backend takes them once, and they still hold on the way back. */
  private proved?: string;

  constructor() {
    super();
    onBack(() => void this.onClickBack());
  }

  ngOnInit(): void {
    // Escape asks the former question too, as the phone's back key does.
    const modal = this.element.closest('ion-modal');
    if (modal) modal.backdropDismiss = false;
    void this.questions.load();
  }

  protected get title() {
    return this.config?.forms.title;
  }

  /**
   * The index comes from the template's loop, where every question has its own form on the page,
   * hidden or not.
   */
  protected async submitForm({ dataForm }: FormSubmitEvent, index: number): Promise<void> {
    const questions = this.questions.value!;
    const { id, name } = questions[index];
    this.report('Customer Identity Proof Submitted', { question_name: name, question_id: id });
    const answer = String(dataForm['question'] ?? '');
    const { answers } = this.questionResolved;
    // A question answered again after going back has its entry changed in place. This keeps one
    // answer per question and the order of the list, on which the comparison in validateQuestions
    // relies.
    const given = answers.find(({ questionkey }) => questionkey === id);
    if (given) given.answer = answer;
    else answers.push({ questionkey: id, answer });
    if (index < questions.length - 1) this.ask(questions, index + 1);
    else await this.sending.run(() => this.validateQuestions());
  }

  protected async onClickBack(): Promise<void> {
    // While the answers are being judged, going back is ignored, so the visible question cannot
    // change under a running request.
    if (this.sending.running) return;
    const questions = this.questions.value ?? [];
    const index = questions.findIndex(({ show }) => show);
    // Covers both the first question (0) and no visible question (-1), as while loading; in either
    // case the customer leaves this step.
    if (index < 1) return this.back();
    questions[index].show = false;
    questions[index - 1].show = true;
  }

  private get phone(): string {
    // A prevalidation that skipped itself knows none: then it's the line that got the code.
    const { phone_number } = this.prevalidationService.dataPrevalidationCustomerIdentity.dataForm;
    // An empty number counts as missing too, hence `||`; with neither source the result is an
    // empty text.
    return phone_number || this.otpService.phoneOtp || '';
  }

  private async load(): Promise<QuestionStep[]> {
    // Kept on the page as well, because the heading and the error alert read their texts from it
    // later.
    const config = (this.config = await this.securityQuestions.getSecurityQuestionsConfig());
    const { status } = this.prevalidationService;
    // Who was never judged is asked.
    if (config.forms.skipValidateStatusUser?.show && status && status !== 'PartiallyCompleted') {
      return this.pass();
    }
    this.analyticsService.saveValidationProcess = true;
    const { questionsList = [] } = await this.securityQuestions.getSearchSecurityQuestion(this.phone);
    // Without this, taking the first question apart further down would fail on an empty list.
    if (!questionsList.length) throw new Error('There is nothing to ask');
    const questions = questionSteps(config, questionsList);
    await later(SHOW_AFTER_MS);
    // The questions are handed over after the alert's promise settles, so they are not drawn
    // before that.
    if (!this.left) await this.alertPage(config);
    const [{ id, name }] = questions;
    // Reports the first question here, since ask handles just the later ones.
    this.report('Customer Identity Proof Requested', { question_name: name, question_id: id });
    return questions;
  }

  /** The customer has proved enough already. */
  private async pass(): Promise<never> {
    this.analyticsService.saveValidationProcess = false;
    this.report('Customer Identity Proof Skipped', { reason: 'user_emply' });
    await later(SKIP_AFTER_MS);
    if (!this.left) await this.skip();
    // Nothing is left to show.
    return new Promise<never>(() => undefined);
  }

  private ask(questions: QuestionStep[], index: number): void {
    // Sets the flag on every step, so exactly one is visible afterwards, whichever was before.
    questions.forEach((question, place) => (question.show = place === index));
    const { id, name } = questions[index];
    this.report('Customer Identity Proof Requested', { question_name: name, question_id: id });
  }

  private async validateQuestions(): Promise<void> {
    this.questionResolved.msisdn = this.phone;
    // Holds the phone number as well as the answers, so a change in either makes a new text and a
    // new request. Going back and submitting the same answers gives the same text and moves on
    // without a call.
    const given = JSON.stringify(this.questionResolved);
    if (given === this.proved) return this.next();
    let isRight: boolean;
    try {
      const judgement = await this.waitingService.forAnswer(() =>
        this.securityQuestions.postValidateSecurityQuestion(this.questionResolved),
      );
      isRight = judgement.status === 'Success';
    } catch {
      // The call has shown its message.
      return;
    }
    // The customer may have left while the backend was judging; then neither the next step nor the
    // alert may open.
    if (this.left) return;
    if (isRight) this.proved = given;
    await (isRight ? this.next() : this.alertErrorPage());
  }

  private async alertPage({ forms: { alertInfo } }: SecurityQuestionsConfig): Promise<void> {
    // The description is a part within the alert's own texts; when it is absent or not shown, the
    // alert gets no description from here.
    const text = partOf(alertInfo, 'description');
    const phone = formatMask(this.phone, this.utilsService.findCharacteristics(text, 'mask'));
    // The replacement is passed as a function so that a "$" in the formatted number is not read as
    // a replacement pattern.
    const description = text?.show ? text.label?.replace('phone', () => phone) : undefined;
    await this.configuredAlertsService.present(alertInfo, [{ name: 'button_modal', fill: 'solid' }], { description });
  }

  private alertErrorPage(): Promise<void> {
    // Runs on the alert's button: the activation's state is reset first, then every modal is
    // closed.
    const run = () => {
      this.activationsService.reset();
      return this.modalsService.closeAll();
    };
    const texts = this.config?.forms.alertError;
    return this.configuredAlertsService.present(
      texts,
      [{ name: 'button_modal', fill: 'solid', run, ownLabel: 'VOLVER A INICIO' }],
      {
        ownWords: 'Las respuestas no son correctas',
      },
    );
  }

  private report(event: string, properties: EventProperties): void {
    const activation = this.analyticsService.currentPropertiesActivation(true, 'Prueba de identidad');
    // The properties of the single event are spread last and win over the activation's where names
    // collide.
    void this.analyticsService.track(event, { ...activation, msisdn: this.phone, ...properties });
  }
}
