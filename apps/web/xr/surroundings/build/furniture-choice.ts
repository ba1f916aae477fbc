import type { CatalogAsset } from '#rules/office/catalogue/asset-pack.ts';
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import { catalogCategoryOrder } from '#world/vocabulary/furniture-catalogue.ts';

/** These change the building itself, which is done at a desk. */
const BUILD_EXCLUDED_CATEGORIES = ['floors', 'walls', 'doors', 'zones'];

/** What can be placed from inside the headset, by category. */
export function placeableFurniture(): CatalogAsset[] {
  return assetRegistry
    .search()
    .filter(({ placement, category }) => {
      const { floor, surface, wall } = placement;
      return (floor || surface || wall) && !BUILD_EXCLUDED_CATEGORIES.includes(category);
    })
    .sort((a, b) => catalogCategoryOrder(a.category) - catalogCategoryOrder(b.category));
}
