import { ActivationFlowType } from '@core/constants/constants';
import { ActivationsMainMenu } from '@journey/activations.service';

export interface ActivationMenuItem {
  id: string;
  entry: keyof ActivationsMainMenu['entries'];
  /** What analytics and later steps call the journey; a menu action may name it itself. */
  currentFlow?: ActivationFlowType;
  /** Opened where the menu action names none. */
  flow?: string;
  /** The flow says where its order is posted. */
  hasEndpoint?: boolean;
  event?: string;
}

/** In the order in which the tab shows them. */
export const activationMenu: readonly ActivationMenuItem[] = [
  { id: 'item-portability', entry: 'prepaidPortabilityActivation' },
  { id: 'item-customerIdentity', entry: 'prepaidActivation' },
  {
    id: 'item-preToPost',
    entry: 'prepaidToPostpaid',
    currentFlow: ActivationFlowType.migrationPreToPost,
    flow: 'prepaid_to_pospaid',
  },
  {
    id: 'item-changeRecoverySim',
    entry: 'simRecovery',
    currentFlow: ActivationFlowType.changeRecoverySim,
    flow: 'change_recovery_sim_flow',
  },
  {
    id: 'item-registration',
    entry: 'registration',
    currentFlow: ActivationFlowType.registration,
    flow: 'registration_prepaid_simonly',
  },
  { id: 'item-simBlock', entry: 'simBlock', currentFlow: ActivationFlowType.simBlock },
  {
    id: 'item-deviceRegistration',
    entry: 'deviceRegistration',
    currentFlow: ActivationFlowType.deviceRegistration,
    flow: 'registration_prepaid_device',
    hasEndpoint: true,
    event: 'Equipment Registration Clicked',
  },
  {
    id: 'item-technicalSupport',
    entry: 'technicalSupport',
    currentFlow: ActivationFlowType.technicalSupport,
    flow: 'technical_support_device',
    hasEndpoint: true,
    event: 'Technical Support Clicked',
  },
];
