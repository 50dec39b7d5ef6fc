/*
 * Reads the texts of the commissions detail step, posts the registration and answers who may
 * register what. The step asks for both rights first and builds its order from them. The rights
 * aren't in the step's own document: both come from access lists in the IMEI step's configuration,
 * which `checkAccess` compares with the user's roles.
 */
import { Injectable, inject } from '@angular/core';

import { RoleEntry } from '@core/access/access-rule';
import { RolesService } from '@core/access/roles.service';
import { WrappedValue } from '@core/config/configuration-document';
import { DocumentsService } from '@core/config/documents.service';
import { MappedModule, MapperConfigService } from '@core/config/mapper-config.service';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { DataAnswer } from '@core/http/response-envelope';
import { JourneyMemory } from '@journey/journey-memory';
import { ImeiService } from '../devices/imei.service';

/** The sale of a handset, for the retailer's reward, and the coupon that the customer used for it. */
export interface ManualRegistrationRequest {
  /**
   * `id` is left out when the journey has no IMEI.
   */
  rqv_resources?: { id_type: 'imei'; id?: string };
  /**
   * The amount travels as text, and is an empty string when the coupon has none.
   */
  coupon_resources?: { id: unknown; amount: string };
}

/**
 * One verdict of the backend. `registrationOutcome` compares `status.value` with the statuses that
 * the document names.
 */
interface Judged {
  attributes?: { status?: WrappedValue };
}

export interface ManualRegistrationResult {
  transaction_id?: WrappedValue;
  transaction_date?: WrappedValue;
  kuvo_reward?: Judged;
  coupon?: Judged;
}

/** Registers sales for the commission programme, and knows who may do so. */
@Injectable({ providedIn: 'root' })
export class RegisterCommissionsDetailService {
  private readonly documentsService = inject(DocumentsService);
  private readonly httpService = inject(HttpService);
  private readonly imeiService = inject(ImeiService);
  private readonly journeyMemory = inject(JourneyMemory);
  private readonly mapperConfigService = inject(MapperConfigService);
  private readonly rolesService = inject(RolesService);
  private readonly endpoints = environment.endpoints.activations.commissions;

  async getRegisterCommissionsDetailConfig(): Promise<MappedModule> {
    const document = await this.documentsService.read(this.endpoints.getRegisterCommissionsDetailConfig);
    return this.mapperConfigService.getModule(document);
  }

  /** Its screen says how it ended. */
  postRegisterCommissions(
    order: ManualRegistrationRequest | undefined,
  ): Promise<DataAnswer<ManualRegistrationResult | undefined>> {
    // `orderOf` is applied just when there is an order. Without one the body stays undefined.
    const body = order && this.journeyMemory.orderOf(order);
    return this.httpService.post(this.endpoints.postRegisterCommissionsManual, body, { showToast: false });
  }

  /** Whether the user's sales of handsets are rewarded. */
  async validateKuvoRewardWithPermission(): Promise<boolean> {
    // The optional chaining matters: a document without this entry passes undefined on to
    // `checkAccess`, where `RolesService` decides what that means.
    const { forms } = await this.imeiService.getConfig();
    return this.checkAccess(forms.validateKuvoRewardWithPermission?.access);
  }

  async validateCouponsWithPermission(): Promise<boolean> {
    const { forms } = await this.imeiService.getConfig();
    return this.checkAccess(forms.validateCouponsWithPermission?.access);
  }

  /** An empty list is for nobody here. */
  async checkAccess(access: RoleEntry[] | undefined): Promise<boolean> {
    return this.rolesService.checkAccess(await this.rolesService.getRoles(), access);
  }
}
