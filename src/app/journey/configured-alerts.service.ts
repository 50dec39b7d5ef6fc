import { Injectable, inject } from '@angular/core';

import { FormObject, NamedAttribute } from '@core/config/configuration-document';
import { AlertService } from '@kit/alerts/alert.service';
import { AlertButton, ConfiguredAlertOptions } from '@kit/alerts/alert-options';

/** What a document says of an alert: a form object, or a rule within one. */
export type AlertTexts = Pick<FormObject, 'attributes'> | NamedAttribute;

export const partOf = (texts: AlertTexts | undefined, name: string): NamedAttribute | undefined =>
  (texts?.attributes as NamedAttribute[] | undefined)?.find((part) => part.name === name);

/** The part and its icon each have a switch. */
export const pictureOf = (part: NamedAttribute | undefined): ConfiguredAlertOptions['icon'] => ({
  icon: { ...part?.icon, show: !!part?.show && !!part.icon?.show },
});

export interface AlertExit {
  /** The part that has its label and its switch. */
  name: string;
  fill: AlertButton['fill'];
  /** For the first exit, where the document has no label for it or shows no exit at all. */
  ownLabel?: string;
  /** Runs once the alert closes. */
  run?: () => unknown;
}

export interface AlertWords {
  /** In place of the configured description, such as what the backend said. */
  description?: string;
  /** What the alert says where the document shows no text. Without them it doesn't open then. */
  ownWords?: string;
}

/** Alerts over the whole screen whose parts a step's document names. */
@Injectable({ providedIn: 'root' })
export class ConfiguredAlertsService {
  private readonly alertService = inject(AlertService);

  async present(texts: AlertTexts | undefined, exits: AlertExit[], words: AlertWords = {}): Promise<void> {
    const [message, text] = [partOf(texts, 'message'), partOf(texts, 'description')];
    const description = words.description || text?.label;
    const isSilent = !(message?.show && message.label) && !(text?.show && description);
    if (isSilent && !words.ownWords) return;
    const button = ({ fill, run }: AlertExit, label: string | undefined): AlertButton => ({
      text: label,
      fill,
      handler: () => {
        void alert.dismiss();
        return run?.();
      },
    });
    const [main] = exits;
    const ownLabel = main.ownLabel ?? 'CONTINUAR';
    const configured = exits.flatMap((exit) => {
      const part = partOf(texts, exit.name);
      const label = part?.label || (exit === main ? ownLabel : undefined);
      return part?.show && label ? [button(exit, label)] : [];
    });
    const alert = await this.alertService.createFullscreenError({
      id: 'fullscreen-error-modal',
      backdropDismiss: false,
      icon: pictureOf(partOf(texts, 'icon_main')),
      message: isSilent ? { show: true, label: words.description || words.ownWords } : message,
      description: { show: text?.show && !isSilent, label: description },
      // Nobody gets stuck in an alert whose document forgot the buttons.
      buttons: configured.length ? configured : [button(main, ownLabel)],
    });
    await alert.present();
  }
}
