import { Ban, Shirt } from 'lucide-react';
import type { KeyboardEvent, ReactNode } from 'react';
import { MediaTile } from '#core/kit/overlay/media-tile.tsx';

export interface Tile {
  /** "none" stands for wearing nothing. */
  id: string;
  label: string;
  picture: string | null | undefined;
  isChosen: boolean;
  choose(): void;
}

interface TileGroupProps {
  label: string;
  kind: 'look' | 'part';
  tiles: readonly Tile[];
  busy?: boolean;
  /** Follows the tiles. */
  children?: ReactNode;
}

export function TileGroup({ label, kind, tiles, busy, children }: TileGroupProps) {
  return (
    <div
      className="vk-tile-grid"
      role="radiogroup"
      aria-label={label}
      aria-busy={busy}
      data-kind={kind}
      onKeyDown={chooseByArrow}
    >
      {tiles.map((tile) => (
        <MediaTile
          key={tile.id}
          label={tile.label}
          src={tile.picture}
          ratio={kind === 'look' ? 'portrait' : 'square'}
          fallback={tile.id === 'none' ? <Ban /> : <Shirt />}
          selected={tile.isChosen}
          onSelect={tile.choose}
        />
      ))}
      {children}
    </div>
  );
}

/** The arrows lead to the tile that lies in their direction on the screen, and try it on. */
function chooseByArrow(event: KeyboardEvent<HTMLElement>): void {
  const grid = event.currentTarget;
  const { direction, gridTemplateColumns } = getComputedStyle(grid);
  const right = direction === 'rtl' ? -1 : 1;
  const down = gridTemplateColumns.split(' ').length;
  const step = { ArrowRight: right, ArrowLeft: -right, ArrowDown: down, ArrowUp: -down }[event.key];
  if (!step || event.altKey) return;
  event.preventDefault();
  const tiles = [...grid.querySelectorAll('button')];
  const next = tiles[tiles.findIndex((tile) => tile.matches(':focus')) + step];
  next?.focus();
  next?.click();
}
