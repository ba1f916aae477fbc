/*
 * Serves one fixed drive from memory, ten items to a page. The table of paths and sizes becomes a
 * list of items once, at load, and both the lookup by id and browsing read that list. Browsing
 * settles its place first, refuses a bad one, and then filters and slices.
 */
import { z } from 'zod';
import type { OneDriveItem, OneDrivePage } from '#contracts/integrations/integrations.ts';
import { invalid, notFound } from '#service/frame/refusals.ts';
import { matchesQuery } from '#service/records/listing.ts';

const PAGE_SIZE = 10;

const PHOTOS = Array.from({ length: 24 }, (_, index) => [
  `Site photos/Lobby ${index + 1}.jpg`,
  2_400_000 + index * 61_000,
]);

/** Every account holds the same. An item's id is its path; a folder has no size. */
const SIZES: Record<string, number | null> = {
  'Marina Bay': null,
  'Marina Bay/Drawings': null,
  'Marina Bay/Drawings/Reception desk.dwg': 8_912_000,
  'Marina Bay/Lighting plan.pdf': 3_480_000,
  'Marina Bay/Lobby walk-through.mp4': 1_420_000_000,
  'Site photos': null,
  ...Object.fromEntries(PHOTOS),
  'Supplier prices.xlsx': 86_500,
  'Studio presentation.pptx': 14_700_000,
  'جدول الأثاث.xlsx': 41_200,
};

export const DRIVE_ITEMS: readonly OneDriveItem[] = Object.entries(SIZES).map(
  ([itemId, sizeBytes]) => ({
    itemId,
    driveId: 'main',
    name: itemId.slice(itemId.lastIndexOf('/') + 1),
    isFolder: sizeBytes === null,
    sizeBytes,
  }),
);

export function findDriveItem(itemId: string): OneDriveItem | undefined {
  return DRIVE_ITEMS.find((item) => item.itemId === itemId);
}

/** `next` comes back alone, so it carries the folder or the search. */
const Place = z.object({
  folderId: z.string(),
  q: z.string(),
  from: z.coerce.number().int().min(0),
});

export function browseDrive(options: {
  folderId?: string;
  q?: string;
  next?: string;
}): OneDrivePage {
  // A given `next` wins over the folder and query beside it. Text that does not parse, such as
  // `from=-1`, leaves no place.
  const place = options.next
    ? Place.safeParse(Object.fromEntries(new URLSearchParams(options.next))).data
    : { folderId: options.folderId ?? '', q: options.q ?? '', from: 0 };
  if (!place) throw invalid('That is no page of this drive.');
  const { folderId, q, from } = place;
  if (folderId && !findDriveItem(folderId)?.isFolder) throw notFound();
  // A search covers names in the whole drive, whatever the folder. Otherwise just direct children
  // match, not items deeper down.
  const found = DRIVE_ITEMS.filter(({ itemId, name }) =>
    q ? matchesQuery([name], q) : itemId === (folderId ? `${folderId}/${name}` : name),
  );
  const end = from + PAGE_SIZE;
  // The 24 photos come as 10, 10 and 4: from 20 the end is 30, past the last, so there is no
  // `next`.
  const next =
    end < found.length ? `${new URLSearchParams({ folderId, q, from: `${end}` })}` : null;
  return { items: found.slice(from, end), next };
}
