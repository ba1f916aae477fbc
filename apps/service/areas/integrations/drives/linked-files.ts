/*
 * Keeps links between drive items and the company's records, and shapes them for a caller. A link
 * is saved with a copy of the item's details and the id of its connection, whose state is read
 * anew whenever the link is shown. Links thus stay in place while their connection changes, and
 * just the reported access differs.
 */
import { randomUUID } from 'node:crypto';
import type {
  AccessStatus,
  ExternalFileLink,
  LinkTarget,
  OneDriveItem,
  StorageProvider,
} from '#contracts/integrations/integrations.ts';
import {
  type Connection,
  connectionsOf,
  mayBrowse,
  mayManage,
} from '#service/areas/integrations/connections.ts';
import { DAY_MS, timestamp } from '#service/frame/clock.ts';
import type { ActorContext, MemberContext } from '#service/frame/context.ts';
import { may } from '#service/frame/route.ts';
import { namedFor } from '#service/records/readable-records.ts';
import { companyCollection } from '#service/store/collection.ts';

/**
 * The link has its own `id`, apart from the `itemId` of the drive, so one item can be linked to
 * several records.
 */
export interface FileLink extends OneDriveItem {
  id: string;
  connectionId: string;
  provider: StorageProvider;
  targetType: LinkTarget['type'];
  targetId: string;
  linkedBy: { id: string; name: string };
  modifiedAt: string;
  /** What the provider said of the item when it was last asked. */
  found: 'available' | 'deleted';
}

export const fileLinksOf = companyCollection<FileLink>('external-file-links', {
  indexes: [['targetId']],
});

/** Checks no rights. Linking the same item to the same record again gives the first link. */
export function linkItem(
  actor: ActorContext,
  connection: Connection,
  item: OneDriveItem,
  target: LinkTarget,
): FileLink {
  // Connection, target and item together decide what counts as the same link. The same file
  // through another connection makes a second one.
  const place = { connectionId: connection.id, targetType: target.type, targetId: target.id };
  const [earlier] = fileLinksOf(actor).where({ ...place, itemId: item.itemId });
  // An actor without an account links in the name of the connection's owner.
  const { id, name } = actor.account ?? connection.owner;
  return (
    earlier ??
    fileLinksOf(actor).save({
      ...item,
      ...place,
      id: randomUUID(),
      provider: connection.provider === 'google_drive' ? 'google_drive' : 'onedrive',
      linkedBy: { id, name },
      modifiedAt: timestamp(actor.clock, -DAY_MS),
      found: 'available',
    })
  );
}

/** Nothing where the caller may not read the record that it is attached to. */
export function linkFor(caller: MemberContext, link: FileLink): ExternalFileLink | undefined {
  // The target is resolved first, because even the name of the file is withheld from those who may
  // not read the record.
  const target = namedFor(caller, link.targetType, link.targetId);
  if (!target) return undefined;
  const connection = connectionsOf(caller).get(link.connectionId);
  const { id, provider, name, isFolder, sizeBytes, modifiedAt, linkedBy } = link;
  return {
    linkId: id,
    ...{ provider, name, isFolder, sizeBytes, modifiedAt },
    linkedBy: { name: linkedBy.name },
    target: { type: link.targetType, name: target.name },
    accessStatus: accessTo(link, connection),
    webUrl: `https://drive.example/${encodeURI(link.itemId)}`,
    canCheck:
      connection.state !== 'available' &&
      (mayBrowse(caller, connection) || mayManage(caller, connection)),
    canRemove:
      linkedBy.id === caller.account.id || may(caller, 'files.delete', 'integrations.admin'),
  };
}

/**
 * The connection's state comes before what was found. A connection in state `available` is one
 * that is not connected, so its links read `disconnected`; an item found `deleted` shows as such
 * once the connection neither is in that state nor needs a new sign-in.
 */
function accessTo(link: FileLink, { state }: Connection): AccessStatus {
  if (state === 'available') return 'disconnected';
  return state === 'reauth_required' ? state : link.found;
}
