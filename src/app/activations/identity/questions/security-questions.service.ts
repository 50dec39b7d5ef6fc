/*
 * Fetches what the security questions step needs and sends the answers to be judged. The
 * configuration comes from a journey document reduced to a small view, while the questions and the
 * judgement come from the backend over HTTP. The page asks for the configuration first, then for
 * the questions of a phone number, and finally posts the collected answers. The service keeps no
 * state between these calls.
 */
import { Injectable, inject } from '@angular/core';

import { FormObject } from '@core/config/configuration-document';
import { Read, action, dataObjects, formObject, inputs } from '@core/config/document-view';
import { filterByFlow } from '@core/config/ordering';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { DataAnswer, isAnswered } from '@core/http/response-envelope';
import { ActivationPortabilityService } from '@journey/activation-portability.service';
import { JourneyDocumentsService } from '@journey/journey-documents.service';
import { FormOptions } from '@kit/widgets/choice-option';
import { RecoveryQuestion, SecurityQuestionsConfig } from './question-steps';

export interface RecoveryAnswerRequest {
  /**
   * The questionkey is the id of a question as the backend listed it, and the page keeps one entry
   * for each.
   */
  answers: { questionkey: string; answer: string }[];
  msisdn: string;
}

/** Questions that only the line's owner can answer. */
@Injectable({ providedIn: 'root' })
export class SecurityQuestionsService {
  private readonly activationPortabilityService = inject(ActivationPortabilityService);
  private readonly httpService = inject(HttpService);
  private readonly journeyDocumentsService = inject(JourneyDocumentsService);
  private readonly endpoints = environment.endpoints.activations.questions;

  /** Flow and kind of document choose among the fields only; the texts around them count in every flow. */
  getSecurityQuestionsConfig(): Promise<SecurityQuestionsConfig> {
    // Both values are read when the configuration is asked for, not when the document arrives, so
    // a later change of flow does not affect a request under way.
    const { currentFlowAllFlow, currentUserType } = this.activationPortabilityService;
    // A reader that is run on the document later on; it narrows the inputs, while the readers
    // under `forms` pick their objects by name without regard to the flow.
    const formObjects: Read<FormObject[]> = (document) =>
      filterByFlow(inputs(document), currentFlowAllFlow, currentUserType);
    const view = {
      formObjects,
      forms: {
        title: formObject('title'),
        titleCard: formObject('title_card'),
        alertInfo: formObject('alert_info'),
        alertError: formObject('alert_error'),
        skipValidateStatusUser: formObject('skip_validate_status_user'),
      },
      actions: { confirm: action('confirm') },
      dataObjects: dataObjects<FormOptions>(),
    };
    return this.journeyDocumentsService.view(this.endpoints.getSecurityQuestionConfig, view, ['version']);
  }

  async getSearchSecurityQuestion(phone: string): Promise<{ questionsList?: RecoveryQuestion[] }> {
    // The number becomes part of the address, so it is encoded: a leading "+" turns into "%2B".
    // The list may be absent from the answer, and the caller has to treat that like an empty one.
    const answer = await this.httpService.get<{ data: { questionsList?: RecoveryQuestion[] } }>(
      this.endpoints.getSecurityQuestionList(encodeURIComponent(phone)),
    );
    return answer.response.data;
  }

  /** The status "Success" accepts the answers. Without any nobody has judged them: they can be sent again. */
  async postValidateSecurityQuestion(request: RecoveryAnswerRequest): Promise<{ status?: string }> {
    const answer: DataAnswer<{ status?: string }> = await this.httpService.post(
      this.endpoints.postValidationSecurityQuestiom,
      request,
      { proof: isAnswered },
    );
    return answer.response.data;
  }
}
