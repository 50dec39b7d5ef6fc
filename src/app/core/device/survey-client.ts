/*
 * Registers the survey SDK's plugin without a web version, so in a browser its calls reject as not
 * implemented.
 */
import { registerPlugin } from '@capacitor/core';

/** The survey service's SDK on devices. */
export interface SurveyPlugin {
  initialize(options: { apiKey: string }): Promise<void>;
  setCustomParameters(options: { parameters: Record<string, string | null> }): Promise<void>;
  stop(options: { clearData: boolean }): Promise<void>;
}

export const SurveyClient = registerPlugin<SurveyPlugin>('MedalliaDigital');
