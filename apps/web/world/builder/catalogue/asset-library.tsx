/*
 * Shows the furniture catalogue with its filters and hands the id of a chosen piece to the caller.
 * One filter state lives at the top; search, selects and chips report partial changes that are
 * merged into it, and the shelves derive their pieces from the result at each render. Typing a
 * query drops the category and favourites, while a chip empties the query, so these two ways of
 * looking do not narrow each other. Pack and style stay in force under both.
 */
import { Box, Heart, LayoutGrid, type LucideIcon } from 'lucide-react';
import { memo, useState } from 'react';
import { OverlaySearch, OverlaySelect } from '#core/kit/overlay/fields.tsx';
import { OverlayEmptyState } from '#core/kit/overlay/states.tsx';
import type { CatalogAsset } from '#rules/office/catalogue/asset-pack.ts';
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import { catalogPrefsStore } from '#world/builder/tool-settings.ts';
import {
  builderOptionLabel,
  STYLE_CHOICES,
  useBuilderText,
} from '#world/vocabulary/builder-texts.ts';
import { catalogCategoryLabel } from '#world/vocabulary/furniture-catalogue.ts';
import { AssetTile } from './asset-tile.tsx';
import { type CatalogueFilter, categoriesOf, findAssets, mainPackRank } from './catalogue-rules.ts';
import { CATEGORY_ICONS } from './category-icons.ts';
import './asset-library.css';

/**
 * Favourites live in the preference store, not in the registry, so `findAssets` knows nothing of
 * this condition and `Shelves` applies it afterwards.
 */
interface Filter extends CatalogueFilter {
  onlyFavorites: boolean;
}

interface FilterProps {
  filter: Filter;
  onChange(change: Partial<Filter>): void;
}

type OnPick = { onPick(assetId: string): void };

const EVERY_SHELF = { category: '', onlyFavorites: false };

/**
 * Memoised, so a parent that renders again does not search the catalogue anew, provided it passes
 * the same `onPick` function each time.
 */
export const AssetLibrary = memo(function AssetLibrary({ onPick }: OnPick) {
  const [filter, setFilter] = useState<Filter>({
    query: '',
    packId: '',
    style: '',
    ...EVERY_SHELF,
  });
  // Merges over the filter of this render. Two calls in one event would both start from it and the
  // later would win, so a handler sends everything it changes in one call.
  const change = (changed: Partial<Filter>) => setFilter({ ...filter, ...changed });
  return (
    <div className="builder-library">
      <Filters filter={filter} onChange={change} />
      <CategoryChips filter={filter} onChange={change} />
      {/* Another choice begins at its top. */}
      <Shelves key={JSON.stringify(filter)} filter={filter} onPick={onPick} />
    </div>
  );
});

function Filters({ filter, onChange }: FilterProps) {
  const { b } = useBuilderText();
  // Packs in which the registry finds no piece are left out, as choosing one would only lead to
  // empty shelves. `filter` makes a new array, so the sort does not reorder the registry's own;
  // the main pack comes first and the others keep their order, since sorting is stable.
  const packs = assetRegistry
    .getPacks()
    .filter(({ id }) => assetRegistry.search({ packId: id }).length > 0)
    .sort((one, other) => mainPackRank(other.id) - mainPackRank(one.id))
    .map(({ id, name }) => ({ value: id, label: name }));
  const styles = STYLE_CHOICES.map((value) => ({
    value,
    label: builderOptionLabel(b, 'style', value),
  }));

  return (
    <div className="builder-filters">
      <OverlaySearch
        label={b('search')}
        placeholder={b('search')}
        value={filter.query}
        // Who types "sofa" among the desks means the whole catalogue.
        onChange={(query) => onChange({ query, ...EVERY_SHELF })}
      />
      <OverlaySelect
        size="sm"
        label={b('packs')}
        value={filter.packId}
        options={[{ value: '', label: b('packs') }, ...packs]}
        onChange={(packId) => onChange({ packId })}
      />
      <OverlaySelect
        size="sm"
        label={b('styles')}
        value={filter.style}
        options={[{ value: '', label: b('styles') }, ...styles]}
        onChange={(style) => onChange({ style })}
      />
    </div>
  );
}

/**
 * The chips come from the whole registry, not from what the other filters leave, so none
 * disappears when a pack or style is chosen. A category without an icon of its own gets the box.
 */
function CategoryChips({ filter, onChange }: FilterProps) {
  const { b, ar } = useBuilderText();
  // The defaults make `{}` the chip for everything. It equals the starting filter and what typing
  // a query resets to, so that chip is pressed in both cases. The label doubles as the React key
  // and must therefore differ from chip to chip.
  const chip = (label: string, Icon: LucideIcon, { category = '', onlyFavorites = false }) => (
    <button
      key={label}
      type="button"
      aria-pressed={filter.category === category && filter.onlyFavorites === onlyFavorites}
      onClick={() => onChange({ category, onlyFavorites, query: '' })}
    >
      <Icon />
      {label}
    </button>
  );
  return (
    <fieldset className="builder-chips" aria-label={b('categories')}>
      {chip(b('all'), LayoutGrid, {})}
      {chip(b('favourites'), Heart, { onlyFavorites: true })}
      {categoriesOf(assetRegistry.search()).map((category) =>
        chip(catalogCategoryLabel(category, ar), CATEGORY_ICONS[category] ?? Box, { category }),
      )}
    </fieldset>
  );
}

function Shelves({ filter: { onlyFavorites, ...filter }, onPick }: { filter: Filter } & OnPick) {
  const { b, ar } = useBuilderText();
  // Selects null unless favourites are asked for, so pressing a heart does not render the shelves
  // again while they show the whole catalogue.
  const favorites = catalogPrefsStore((prefs) => (onlyFavorites ? prefs.favorites : null));
  // With null, `?.` gives undefined and `?? true` keeps every piece; with a list, only the ids in
  // it stay, and an empty list keeps none.
  const assets = findAssets(filter).filter(({ id }) => favorites?.includes(id) ?? true);

  if (assets.length === 0) return <NothingFound onlyFavorites={onlyFavorites} />;
  // A query gets a single shelf, because splitting by category would break the order by best
  // match. A query of spaces alone counts as none and leaves the shelves by category.
  return (
    <div className="builder-shelves builder-scroll">
      {filter.query.trim() ? (
        <Shelf title={b('results')} assets={assets} onPick={onPick} />
      ) : (
        categoriesOf(assets).map((category) => (
          <Shelf
            key={category}
            title={catalogCategoryLabel(category, ar)}
            assets={assets.filter((asset) => asset.category === category)}
            onPick={onPick}
          />
        ))
      )}
    </div>
  );
}

function Shelf({ title, assets, onPick }: { title: string; assets: CatalogAsset[] } & OnPick) {
  return (
    <div className="builder-shelf">
      <h3>
        {title} <span className="vk-note">{assets.length}</span>
      </h3>
      <ul>
        {assets.map((asset) => (
          <AssetTile key={asset.id} asset={asset} onPick={onPick} />
        ))}
      </ul>
    </div>
  );
}

function NothingFound({ onlyFavorites }: { onlyFavorites: boolean }) {
  const { b } = useBuilderText();
  const advice = onlyFavorites ? b('favouritesHint') : b('searchHint');
  return (
    <div className="builder-shelves">
      <OverlayEmptyState title={b('nothingFound')} lead={advice} />
    </div>
  );
}
