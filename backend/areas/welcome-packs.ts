import { data, type Area } from '../answers';
import { createCatalog } from './products';

export default {
  /** What a new line can start with: the smaller packages, and top-ups up to C$200. */
  'GET /welcome-pack': ({ world, query }) => {
    const { packages, recharges } = world.keep(createCatalog);
    const isPackage = query.get('type') === 'package';
    const [products, limit] = isPackage ? [packages, 150] : [recharges, 200];
    return data(products.filter(({ price }) => price.value <= limit));
  },
} satisfies Area;
