import { ConfiguredIcon, FormObject } from '@core/config/configuration-document';

export interface AlertButton {
  text?: string;
  /** "solid" when absent. */
  fill?: 'solid' | 'outline' | 'clear' | string;
  /** Closes the alert itself when the action should: no alert closes on a tap. */
  handler?: () => unknown;
}

interface CommonOptions {
  id?: string;
  backdropDismiss?: boolean;
  buttons?: AlertButton[];
}

export interface AlertOptions extends CommonOptions {
  /** Address of the picture. */
  icon?: string;
  message?: string;
  description?: string;
  /** Further lines under the description. */
  descriptionItems?: string[];
}

export interface ImageAlertOptions extends CommonOptions {
  /** Address of the picture across the top. */
  image?: string;
  message?: string;
  description?: string;
  /** Without a handler the close icon dismisses the alert. */
  closeButton?: () => unknown;
}

type ConfiguredText = Pick<FormObject, 'show' | 'label'>;

export interface ConfiguredAlertOptions extends CommonOptions {
  icon?: { icon?: ConfiguredIcon };
  message?: ConfiguredText;
  description?: ConfiguredText;
}

export interface SheetCloseButton {
  show?: boolean;
  icon?: string;
  handler?: () => unknown;
}

export interface SheetAlertOptions extends ConfiguredAlertOptions {
  closeButton?: SheetCloseButton;
}
