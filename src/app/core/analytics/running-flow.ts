/*
 * Maps each activation flow to the journey, title and default validation process that analytics
 * report. `AnalyticsService` looks up the running flow in `flowReports`, copies the title into its
 * own state and puts the other two into the event's properties. The table is typed as a record
 * over all flows, so a new flow without an entry here fails to compile.
 */
import { ActivationFlowType } from '../constants/constants';

/** Titles of the running transaction, from which activation screens build their event names. */
export const TransactionTitle = {
  newActivation: 'Activation',
  portabilityActivation: 'Activation',
  changeRecoverySim: 'SIM Change',
  migrationPreToPost: 'Migration',
  registration: 'Registration',
  keepnumber: 'keepnumber',
  simBlock: 'SIM Block',
  kuvoMoney: 'Activation',
  deviceRegistration: 'Registration',
  technicalSupport: 'Service Request',
  manualRegistrationCommissions: 'Sale Registration',
} as const;
/**
 * The union of the texts above, under the same name as the constant. Several keys share one text,
 * such as 'Activation' for new activations and portability, so a title does not tell which flow is
 * running.
 */
export type TransactionTitle = (typeof TransactionTitle)[keyof typeof TransactionTitle];

export interface FlowReport {
  journey: string;
  /**
   * Left out where the flow has no default; the event then carries empty text unless the caller
   * passes a process.
   */
  validationProcess?: string;
  title: TransactionTitle;
}

/** How analytics report each activation flow. */
export const flowReports: Record<ActivationFlowType, FlowReport> = {
  new_activation: { journey: 'activation', title: TransactionTitle.newActivation },
  portability_activation: { journey: 'portability', title: TransactionTitle.portabilityActivation },
  reposition: {
    journey: 'reposition',
    validationProcess: 'Prueba de Identidad',
    title: TransactionTitle.changeRecoverySim,
  },
  preToPost: { journey: 'prepaid to postpaid', title: TransactionTitle.migrationPreToPost },
  registration: { journey: 'registration', title: TransactionTitle.registration },
  keepnumber: { journey: 'keepnumber', title: TransactionTitle.keepnumber },
  sim_block: { journey: 'simblock', title: TransactionTitle.simBlock },
  'msf activation': { journey: 'msf activation', title: TransactionTitle.kuvoMoney },
  'device registration': {
    journey: 'device registration',
    validationProcess: 'device registration',
    title: TransactionTitle.deviceRegistration,
  },
  'technical support': {
    journey: 'technical support',
    validationProcess: 'technical support',
    title: TransactionTitle.technicalSupport,
  },
  mfs: { journey: 'mfs', title: TransactionTitle.kuvoMoney },
  'mfs activation': { journey: 'mfs activation', title: TransactionTitle.kuvoMoney },
  'mfs validation': { journey: 'mfs validation', title: TransactionTitle.kuvoMoney },
  'manual registration RQV Coupons': {
    journey: 'promotions',
    title: TransactionTitle.manualRegistrationCommissions,
  },
};
