import { Injectable, inject } from '@angular/core';

import { ConfigAction, FormObject } from '@core/config/configuration-document';
import { DocumentsService } from '@core/config/documents.service';
import { UtilsService } from '@core/config/utils.service';
import { environment } from '@core/environment/environment';

export interface NotificationCenterConfig {
  /** The bells of the title header; the balance header has its own. */
  actions: { notification?: ConfigAction; notificationAlert?: ConfigAction };
  form: {
    title?: FormObject;
    notificationDescriptionIcon?: FormObject;
    notificationMessage?: FormObject;
    notificationMessageDescription?: FormObject;
  };
}

@Injectable({ providedIn: 'root' })
export class NotificationCenterService {
  private readonly documentsService = inject(DocumentsService);
  private readonly utilsService = inject(UtilsService);

  async getConfig(): Promise<NotificationCenterConfig> {
    const config = await this.documentsService.read(environment.endpoints.sales.getNotificationCenterConfig);
    const form = (name: string) => this.utilsService.findFormObject(config, name);
    return {
      actions: {
        notification: this.utilsService.findAction(config, 'notification'),
        notificationAlert: this.utilsService.findAction(config, 'notification_alert'),
      },
      form: {
        title: form('title'),
        notificationDescriptionIcon: form('notification_description_icon'),
        notificationMessage: form('notification_message'),
        notificationMessageDescription: form('notification_message_description'),
      },
    };
  }
}
