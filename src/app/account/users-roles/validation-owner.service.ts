import { Injectable, inject } from '@angular/core';

import { MappedModule, MapperConfigService } from '@core/config/mapper-config.service';
import { DocumentsService } from '@core/config/documents.service';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { isAccepted } from '@core/http/response-envelope';
import { UserProfile } from '@core/ports/user-profile';
import { AuthService } from '@session/auth/auth.service';
import { BiometricService } from '@session/lock/biometric.service';

export interface OwnerDeviceValidationRequest {
  /** Under which the photos of the owner's document were sent. */
  requestId: string;
  userType: 'owner';
  verifiedType: 'OCR';
  ownerDevice: string;
}

type OwnerDevice = NonNullable<NonNullable<UserProfile['user_metadata']>['owner_device']>[number];

/** Knows the devices on which the store's owner has proved who they are, and has this one recorded. */
@Injectable({ providedIn: 'root' })
export class ValidationOwnerService {
  private readonly authService = inject(AuthService);
  private readonly biometricService = inject(BiometricService);
  private readonly documentsService = inject(DocumentsService);
  private readonly httpService = inject(HttpService);
  private readonly mapperConfigService = inject(MapperConfigService);

  async getModalValidationOwnerConfig(): Promise<MappedModule> {
    const document = await this.documentsService.read(environment.endpoints.usersAndRoles.validationOwnerConfig);
    return this.mapperConfigService.getModule(document);
  }

  /** Its caller tells of a failure. */
  async sendValidationOwner(body: OwnerDeviceValidationRequest): Promise<unknown> {
    const address = environment.endpoints.usersAndRoles.validationOwner;
    const answer = await this.httpService.post<{ data: unknown }>(address, body, {
      showToast: false,
      proof: isAccepted,
    });
    return answer?.response?.data;
  }

  getDevicesOwnerFromAuth0({ user_metadata }: UserProfile, deviceId: string): OwnerDevice | undefined {
    return user_metadata?.owner_device?.find(({ device_id }) => device_id === deviceId);
  }

  /** With `force` as the backend has it now, which may have taken the device off the list. */
  async isOwnersDevice(force = false): Promise<boolean> {
    const [profile, deviceId] = await Promise.all([
      this.authService.getProfile(force),
      this.biometricService.getDeviceId(),
    ]);
    return !!this.getDevicesOwnerFromAuth0(profile, deviceId);
  }
}
