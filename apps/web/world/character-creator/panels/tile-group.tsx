/*
 * Adapts a list of tiles to the picture radio group: it derives the selected value from the tiles
 * and turns a chosen value back into a call of that tile's choose. Ids have to be unique within a
 * group, as the first match wins.
 */
import { Ban, Shirt } from 'lucide-react';
import { RadioPictures } from '#core/kit/forms/radio-pictures.tsx';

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
}

export function TileGroup({ label, kind, tiles }: TileGroupProps) {
  return (
    <RadioPictures
      label={label}
      shape={kind === 'look' ? 'portrait' : 'square'}
      options={tiles.map(({ id, ...tile }) => ({
        ...tile,
        value: id,
        fallback: id === 'none' ? <Ban /> : <Shirt />,
      }))}
      value={tiles.find(({ isChosen }) => isChosen)?.id}
      onChange={(chosen) => tiles.find(({ id }) => id === chosen)?.choose()}
    />
  );
}
