/*
 * Asks the backend which identity checks apply to a customer and describes the shape of its
 * answer. Nearly everything in that answer is optional, so callers have to cope with missing
 * flows, names and numbers.
 */
import { Injectable, inject } from '@angular/core';

import { WrappedValue } from '@core/config/configuration-document';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { DataAnswer, isAnswered } from '@core/http/response-envelope';

export interface IdentityTestUserData {
  documentId: string;
  documentType: string;
}

/** The customer's registered numbers. */
export type RegisteredNumbers = WrappedValue<{ key: string; value: string }[]>;

/**
 * One check of the list; initial_data carries the numbers that a check by code can offer the
 * customer.
 */
export interface IdentityTestFlow {
  flow_name?: WrappedValue;
  /** Its `show` marks the check as still to be done. */
  mandatory?: WrappedValue<boolean>;
  initial_data?: RegisteredNumbers;
}

export interface IdentityTestFlows {
  validations_number?: WrappedValue;
  flow_type?: WrappedValue;
  flows?: WrappedValue<IdentityTestFlow[]>;
}

/** By which checks a customer proves who they are. */
@Injectable({ providedIn: 'root' })
export class TestIdentityFlowsService {
  private readonly httpService = inject(HttpService);

  /**
   * Without arguments no query parameters are sent. The answer has to pass isAnswered before its
   * data is handed out.
   */
  async getConfigFlow(params: Partial<IdentityTestUserData> = {}): Promise<IdentityTestFlows> {
    const answer: DataAnswer<IdentityTestFlows> = await this.httpService.get(
      environment.endpoints.testIdentity.getTestIdentityConfigFlows,
      { options: { params }, proof: isAnswered },
    );
    return answer.response.data;
  }
}
