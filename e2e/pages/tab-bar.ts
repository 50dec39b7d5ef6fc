/*
 * Finds the tab bar's buttons, singly by the text they contain.
 */
import type { Page } from '@playwright/test';

export const tabs = (page: Page) => page.locator('ion-tab-button');
export const tab = (page: Page, name: string) => tabs(page).filter({ hasText: name });
