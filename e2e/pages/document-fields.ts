/*
 * Works the document fields of a page: takes a photo, picks a file, and finds what is reported
 * back by its label. The locators are lazy, so one object serves before and after a field changes.
 */
import type { Locator, Page } from '@playwright/test';

export class DocumentFields {
  readonly empty: Locator;
  readonly accepted: Locator;

  constructor(private readonly page: Page) {
    this.empty = page.getByRole('button', { name: 'Fotografía la cédula' });
    this.accepted = page.getByText('Cédula aceptada');
  }

  async photograph(): Promise<void> {
    await this.empty.click();
    await this.page.getByRole('button', { name: 'Tomar foto' }).click();
  }

  async pick(field: string, name: string): Promise<void> {
    // Waiting starts before the click that opens the chooser, and is awaited only after it.
    const chooser = this.page.waitForEvent('filechooser');
    await this.page.getByRole('button', { name: field, exact: true }).click();
    // The name decides the type and also serves as content: "a.pdf" becomes a PDF by type, with
    // five bytes in it.
    const mimeType = name.endsWith('.pdf') ? 'application/pdf' : 'text/plain';
    await (await chooser).setFiles({ name, mimeType, buffer: Buffer.from(name) });
  }

  reported(what: string): Locator {
    return this.page.getByLabel(what, { exact: true });
  }
}
