import { FormObject } from '@core/config/configuration-document';
import { CatalogProduct } from '../catalog/catalog-product';

/** Whether a text or row shows for this product: its parameters may name the product types that it is meant for. */
export function verifyShowData(object: FormObject | undefined, item: CatalogProduct | undefined): boolean {
  if (!object?.show) return false;
  const type = item?.type.value?.toLowerCase();
  return !object.parameters?.length || object.parameters.some(({ value }) => value?.toLowerCase() === type);
}
