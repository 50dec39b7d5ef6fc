import { Injectable, inject } from '@angular/core';

import { ConfigurationDocument, FormObject } from '@core/config/configuration-document';
import { Read, action, dataObjects, formObject } from '@core/config/document-view';
import { DocumentsService } from '@core/config/documents.service';
import { filterByFlow } from '@core/config/ordering';
import { UtilsService } from '@core/config/utils.service';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { DataAnswer } from '@core/http/response-envelope';
import { ActivationPortabilityService } from '@journey/activation-portability.service';
import { FormOptions, inputs } from '../customer/customer-forms.service';
import { RecoveryQuestion, SecurityQuestionsConfig } from './question-steps';

export interface RecoveryAnswerRequest {
  answers: { questionkey: string; answer: string }[];
  msisdn: string;
}

/** Questions that only the line's owner can answer. */
@Injectable({ providedIn: 'root' })
export class SecurityQuestionsService {
  private readonly activationPortabilityService = inject(ActivationPortabilityService);
  private readonly documentsService = inject(DocumentsService);
  private readonly httpService = inject(HttpService);
  private readonly utilsService = inject(UtilsService);
  private readonly endpoints = environment.endpoints.activations.questions;

  /** Flow and kind of document choose among the fields only; the texts around them count in every flow. */
  getSecurityQuestionsConfig(): Promise<SecurityQuestionsConfig> {
    const { currentFlowAllFlow, currentUserType } = this.activationPortabilityService;
    const formObjects: Read<FormObject[]> = (document) =>
      filterByFlow(inputs(document), currentFlowAllFlow, currentUserType);
    const ofVersion = (document: ConfigurationDocument) => ({
      ...document,
      form_objects: this.utilsService.filterFormObjects(document),
    });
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
    return this.documentsService.view(this.endpoints.getSecurityQuestionConfig, view, { filters: [ofVersion] });
  }

  async getSearchSecurityQuestion(phone: string): Promise<{ questionsList?: RecoveryQuestion[] }> {
    const answer = await this.httpService.get<{ data: { questionsList?: RecoveryQuestion[] } }>(
      this.endpoints.getSecurityQuestionList(encodeURIComponent(phone)),
    );
    return answer.response.data;
  }

  /** The status "Success" accepts the answers. */
  async postValidateSecurityQuestion(request: RecoveryAnswerRequest): Promise<{ status?: string } | undefined> {
    const answer: DataAnswer<{ status?: string }> = await this.httpService.post(
      this.endpoints.postValidationSecurityQuestiom,
      request,
    );
    return answer.response.data;
  }
}
