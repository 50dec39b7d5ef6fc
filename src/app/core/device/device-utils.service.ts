/*
 * Passes questions about the device's id and its details on to Capacitor's Device plugin, answers
 * unchanged.
 */
import { Injectable } from '@angular/core';
import { Device, DeviceId, DeviceInfo } from '@capacitor/device';

@Injectable({ providedIn: 'root' })
export class DeviceUtilsService {
  deviceId(): Promise<DeviceId> {
    return Device.getId();
  }

  getDeviceInfo(): Promise<DeviceInfo> {
    return Device.getInfo();
  }
}
