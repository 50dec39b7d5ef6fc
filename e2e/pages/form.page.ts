import type { Locator, Page } from '@playwright/test';

/** A configured form, as a retailer finds his way in it: by the names of its fields. */
export class FormPage {
  readonly submit: Locator;

  constructor(private readonly page: Page) {
    this.submit = page.locator('#btn-submitForm').getByRole('button');
  }

  /** A text field. */
  field(label: string): Locator {
    return this.page.getByRole('textbox', { name: label });
  }

  /** A field with a list or a calendar. */
  list(label: string): Locator {
    return this.page.locator('kv-select-form, kv-select-input-form, kv-calendar-form').filter({
      has: this.page.locator(`[aria-label^="${label}"]`),
    });
  }

  async choose(label: string, option: string): Promise<void> {
    await this.list(label).locator('.field').click();
    await this.page.getByRole('option', { name: option, exact: true }).click();
  }

  /** What the page shows of the last submission. */
  async submitted(times = 1): Promise<Record<string, unknown> & { dataForm: Record<string, unknown> }> {
    await this.page.getByText(`Envíos: ${times}`, { exact: true }).waitFor();
    return JSON.parse(await this.page.locator('pre').innerText());
  }
}
