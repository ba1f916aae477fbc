/*
 * Draws one catalogue piece as a tile that can be clicked, dragged into the office or marked as a
 * favourite. A click only hands the id to `onPick`, whereas a drag sets the engine's place tool
 * itself and returns to the select tool when it ends, wherever that is. Whether the piece is in
 * hand or a favourite is read from shared stores, so a tile also follows changes made elsewhere.
 */
import { Check, Heart } from 'lucide-react';
import { type DragEvent, memo } from 'react';
import type { CatalogAsset } from '#rules/office/catalogue/asset-pack.ts';
import { localName } from '#rules/texts/local-name.ts';
import { builderToolStore, catalogPrefsStore } from '#world/builder/tool-settings.ts';
import { ASSET_DRAG_TYPE } from '#world/scene/play/builder/builder-gestures.ts';
import { useWorldClient } from '#world/state/world-contexts.ts';
import { useBuilderText } from '#world/vocabulary/builder-texts.ts';
import { footprintLabel } from '#world/vocabulary/furniture-catalogue.ts';
import { AssetPicture } from './asset-picture.tsx';

interface AssetTileProps {
  asset: CatalogAsset;
  onPick(assetId: string): void;
}

export const AssetTile = memo(function AssetTile({ asset, onPick }: AssetTileProps) {
  const { b, language } = useBuilderText();
  const engine = useWorldClient();
  const { id } = asset;
  const name = localName(language, asset);
  // The selector yields a boolean, so taking up another piece renders only the tiles whose answer
  // changes, not the whole catalogue.
  const isInHand = builderToolStore(({ tool, assetId }) => tool === 'place' && assetId === id);
  const isFavorite = catalogPrefsStore(({ favorites }) => favorites.includes(id));

  function startDrag({ dataTransfer, currentTarget }: DragEvent<HTMLElement>) {
    dataTransfer.setData(ASSET_DRAG_TYPE, id);
    dataTransfer.effectAllowed = 'copy';
    // Above the pointer, where it does not cover the spot that is aimed at.
    const picture = currentTarget.querySelector('img');
    // The offset is the point of the picture held by the pointer, here the middle of its lower
    // edge: (40, 60) for one of 80 by 60 pixels. A tile showing the icon has no `img` and keeps
    // the browser's own drag image.
    if (picture) dataTransfer.setDragImage(picture, picture.width / 2, picture.height);
    // Until the drop, a browser reveals only the type of the dragged data and not the id, so the
    // engine is told here which piece is coming.
    engine.setBuildTool('place', id);
  }

  return (
    <li className="builder-tile">
      <button
        type="button"
        title={name}
        aria-pressed={isInHand}
        draggable
        onClick={() => onPick(id)}
        onDragStart={startDrag}
        // A drag brings one piece, which can then be moved and turned at once.
        onDragEnd={() => engine.setBuildTool('select')}
      >
        <AssetPicture asset={asset} />
        <span className="builder-tile-name">{name}</span>
        {isInHand && <Check className="builder-tile-check" />}
      </button>
      <small className="vk-note">
        <bdi dir="ltr">{footprintLabel(asset)}</bdi>
      </small>
      <button
        type="button"
        className="builder-tile-favorite"
        aria-label={`${b('favorite')}: ${name}`}
        aria-pressed={isFavorite}
        onClick={() => catalogPrefsStore.getState().toggleFavorite(id)}
      >
        <Heart />
      </button>
    </li>
  );
});
