/*
 * Shows an asset's thumbnail, or a box icon when there is no asset, no thumbnail or the image does
 * not load.
 */
import { Box } from 'lucide-react';
import { useState } from 'react';
import type { CatalogAsset } from '#rules/office/catalogue/asset-pack.ts';
import './asset-tile.css';

export function AssetPicture({ asset }: { asset: CatalogAsset | undefined }) {
  // Removes the image after a failed load, so the browser's broken-image sign does not stay in the
  // tile.
  const [hasFailed, setFailed] = useState(false);
  const source = hasFailed ? undefined : asset?.thumbnail;
  return (
    <span className="builder-picture">
      {source ? (
        <img src={source} alt="" loading="lazy" draggable={false} onError={() => setFailed(true)} />
      ) : (
        <Box />
      )}
    </span>
  );
}
