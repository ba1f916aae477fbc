/*
 * Links files from outside drives to records of the company and lists, checks and removes those
 * links. Adding a file passes two gates: openDrive for the account and readable for the record it
 * is attached to. OneDrive files are browsed and linked by direct calls, while Google files go
 * through a picker page that answers on a local route. What a caller may do with an existing link
 * is read from linkFor.
 */
import { INTEGRATION_CALLS } from '#contracts/integrations/integration-calls.ts';
import type { LinkTarget, StorageProvider } from '#contracts/integrations/integrations.ts';
import { expiredPage } from '#service/areas/consent/consent-page.ts';
import {
  connectionsOf,
  demandWorking,
  mayBrowse,
  noteUse,
} from '#service/areas/integrations/connections.ts';
import type { AreaHost } from '#service/frame/area.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { forbidden, notFound } from '#service/frame/refusals.ts';
import { requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { findKind, openRecord } from '#service/records/readable-records.ts';
import { browseDrive, findDriveItem } from './drive-stand-in.ts';
import { beginPicking, finishPicking, PICKED_PATH } from './google-picker.ts';
import { fileLinksOf, linkFor, linkItem } from './linked-files.ts';

export function serveDrives({ company, local }: AreaHost): void {
  const serve = serving(company, INTEGRATION_CALLS);
  const [reads, adds] = [requires('files.read'), requires('files.create')];

  serve('GET integrations/external-files', reads, (c, { input }) => {
    const links = fileLinksOf(c.var).where(input).reverse();
    // Links for which linkFor gives the caller nothing are left out without an error.
    return { files: links.flatMap((link) => linkFor(c.var, link) ?? []) };
  });

  serve('GET integrations/external-files/onedrive/browse', adds, (c, { input }) => {
    // Called only for its refusals; the connection itself is not needed.
    openDrive(c.var, input.connectionId, 'onedrive');
    return browseDrive(input);
  });

  serve('POST integrations/external-files', adds, (c, { input }) => {
    const connection = openDrive(c.var, input.connectionId, 'onedrive');
    const item = findDriveItem(input.itemId);
    // Covers both an unknown item, whose driveId is undefined, and an item that lies in another
    // drive.
    if (item?.driveId !== input.driveId) throw notFound();
    noteUse(c.var, connection);
    // The target is checked while the arguments are evaluated, so a refused record leaves no link
    // behind.
    return { linkId: linkItem(c.var, connection, item, readable(c.var, input.target)).id };
  });

  serve('POST integrations/external-files/google/picker', adds, (c, { input }) => {
    const { id } = openDrive(c.var, input.connectionId, 'google_drive');
    // The record is checked before a picker address is handed out.
    return { url: beginPicking(c.var, id, readable(c.var, input.target)) };
  });

  local.get(PICKED_PATH, (c) => {
    const page = finishPicking(c.var, c.req.query());
    return page ? c.html(page) : c.html(expiredPage(), 410);
  });

  serve('POST integrations/external-files/:id/check', reads, (c, { id }) => {
    const link = fileLinksOf(c.var).get(id);
    if (!linkFor(c.var, link)?.canCheck) throw forbidden();
    // Throws for an account that is not working, so the link keeps its last known result in that
    // case.
    noteUse(c.var, connectionsOf(c.var).get(link.connectionId));
    fileLinksOf(c.var).update(id, { found: findDriveItem(link.itemId) ? 'available' : 'deleted' });
    return { ok: true } as const;
  });

  serve('POST integrations/external-files/:id/remove', reads, (c, { id }) => {
    // A link that is already gone counts as removed, so asking twice succeeds. One that exists but
    // is hidden from the caller is refused.
    const link = fileLinksOf(c.var).find(id);
    if (link && !linkFor(c.var, link)?.canRemove) throw forbidden();
    fileLinksOf(c.var).remove(id);
    return { ok: true } as const;
  });
}

function openDrive(caller: MemberContext, connectionId: string, provider: StorageProvider) {
  const connection = connectionsOf(caller).get(connectionId);
  // A wrong provider and a lack of rights look alike to the caller. Only those who may browse go
  // on to learn whether the account is paused or disconnected.
  if (connection.provider !== provider || !mayBrowse(caller, connection)) throw notFound();
  return demandWorking(connection);
}

/**
 * Opens the record only so that a refusal stops the caller's request, then passes the target
 * through unchanged, which allows its use inside an argument list.
 */
function readable(caller: MemberContext, target: LinkTarget): LinkTarget {
  openRecord(caller, findKind(caller, target.type), target.id);
  return target;
}
