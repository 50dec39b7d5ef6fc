/*
 * Names the entries that are read from a configuration document and fetches them as a typed view.
 * The `view` constant serves both ends: `getConfig` passes it to the documents service, and the
 * result's type is derived from it, so a new entry needs no second declaration.
 */
import { Injectable, inject } from '@angular/core';

import { DocumentView, action, formObject } from '@core/config/document-view';
import { DocumentsService } from '@core/config/documents.service';
import { environment } from '@core/environment/environment';

const view = {
  /** The bells of the title header; the balance header has its own. */
  actions: { notification: action('notification'), notificationAlert: action('notification_alert') },
  form: {
    title: formObject('title'),
    notificationDescriptionIcon: formObject('notification_description_icon'),
    notificationMessage: formObject('notification_message'),
    notificationMessageDescription: formObject('notification_message_description'),
  },
};
export type NotificationCenterConfig = DocumentView<typeof view>;

@Injectable({ providedIn: 'root' })
export class NotificationCenterService {
  private readonly documentsService = inject(DocumentsService);

  /**
   * Failures aren't caught here; they reach the caller.
   */
  getConfig(): Promise<NotificationCenterConfig> {
    return this.documentsService.view(environment.endpoints.sales.getNotificationCenterConfig, view);
  }
}
