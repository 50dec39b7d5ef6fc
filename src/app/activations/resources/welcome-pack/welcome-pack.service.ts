/*
 * Reads what the welcome pack step may offer and writes what was chosen. A choice is kept in two
 * places of the shared activations service: the offer within the order to be sent, and a summary
 * of plain texts for display. Saving and skipping both go through one private writer, which
 * replaces the order's activation but carries over its device and parameters.
 */
import { Injectable, inject } from '@angular/core';

import { RolesService } from '@core/access/roles.service';
import { MenuDocument } from '@core/config/configuration-document';
import { DocumentView, action, menuEntry, viewOf } from '@core/config/document-view';
import { DocumentsService } from '@core/config/documents.service';
import { environment } from '@core/environment/environment';
import { ActivationOrderItem, WelcomePackSummary, parametersOf } from '@journey/activation-order';
import { ActivationsService } from '@journey/activations.service';
import { CatalogProduct } from '@sales/catalog/catalog-product';

/**
 * Maps the names used by the page to the entries of the menu document. The type below is derived
 * from it, so an entry added here appears there too.
 */
const menuView = { packages: menuEntry('activations_packages_all'), topup: menuEntry('activations_topup_all') };
export type WelcomePackMenu = DocumentView<typeof menuView>;

/** What a new line receives with its activation. */
@Injectable({ providedIn: 'root' })
export class WelcomePackService {
  private readonly activationsService = inject(ActivationsService);
  private readonly documentsService = inject(DocumentsService);
  private readonly rolesService = inject(RolesService);

  /** Which of the two catalogues are open. */
  async getConfigMenu(): Promise<WelcomePackMenu> {
    const address = environment.endpoints.activations.getWelcomePackMenuConfig;
    return viewOf(await this.documentsService.read<MenuDocument>(address), menuView);
  }

  /** Whether this user may activate a line without a pack. */
  async getConfigModule() {
    const address = environment.endpoints.activations.getWelcomePackModuleConfig;
    // Both are asked for at once, and if either fails the whole call rejects. The caller has to
    // catch that; no toast is asked for when the document fails.
    const [{ skip }, roles] = await Promise.all([
      this.documentsService.view(address, { skip: action('skip') }, { showToast: false }),
      this.rolesService.getRoles(),
    ]);
    // Access is worked out from the user's roles and kept beside the configured data, so the
    // caller still has to check whether the button is to be shown.
    return { actions: { skip: { access: this.rolesService.checkAccess(roles, skip?.access), data: skip } } };
  }

  /**
   * Writes the order and the summary together, so that what is displayed matches what is sent. A
   * product without an id gets an empty text in both.
   */
  saveDataWelcomePack(product: CatalogProduct, validity: string): void {
    this.writeOffer({ id: String(product.id.value ?? ''), name: product.name.value });
    this.activationsService.welcomePack = summaryOf(product, validity);
  }

  /**
   * The offer stays in the order with empty texts instead of being removed, which also overwrites
   * a pack chosen earlier.
   */
  skip(): void {
    this.activationsService.resetWelcomepack();
    this.writeOffer({ id: '', name: '' });
  }

  /** The handset and the SIM's numbers stay. */
  private writeOffer(offer: ActivationOrderItem['offer']): void {
    // The order is changed in place, so whoever holds it sees the new offer. Parameters and device
    // are copied out first, because the last line replaces the list they belong to.
    const order = this.activationsService.dataConfirmActivation;
    const parameters = [...parametersOf(order)];
    // The device comes from the first activation; with none, this is an empty object.
    const offer_device = { ...order.activation[0]?.offer_device };
    // The list ends up with exactly one activation and one resource, however many there were
    // before.
    order.activation = [{ offer, offer_device, resources: [{ parameters }] }];
  }
}

/** Texts only: it may wait in the browser's store while the customer signs. */
function summaryOf(product: CatalogProduct, validity: string): WelcomePackSummary {
  // Resources without an icon address are dropped: three resources, one of them without an
  // address, give two. Of several promotions the first one's description is kept. Missing optional
  // parts stay undefined.
  return {
    id: String(product.id.value ?? ''),
    name: product.name.formattedValue,
    description: product.description_product?.formattedValue,
    price: product.price.formattedValue,
    promo: product.promotions?.attributes?.[0]?.description?.formattedValue,
    resources: product.resources?.value?.flatMap(({ icon }) => icon?.url ?? []),
    validity,
    category: product.category_product.value,
  };
}
