/*
 * Gives a sample company its outside connections and the links that hang on them. The connections
 * are saved first, because each link names the one it goes through. Drive items are then linked to
 * projects, customers and tasks, and the GitHub links follow through the one GitHub connection.
 * Record ids come from `sampleId(key)`, so a key here has to match the one that the sample record
 * was made with.
 */
import type { ConnectionProvider, LinkTarget } from '#contracts/integrations/integrations.ts';
import { HOUR_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { type SampleKey, sampleActor, samplePerson } from '#service/sample/people.ts';
import { type Connection, connectionsOf } from './connections.ts';
import { findDriveItem } from './drives/drive-stand-in.ts';
import { fileLinksOf, linkItem } from './drives/linked-files.ts';
import { addGithubLink } from './github/github-links.ts';

export function addSampleIntegrations(company: CompanyContext): void {
  const ofCompany = (accountLabel: string) =>
    ({ ownership: 'organization', accountLabel }) as const;
  const studio = connect(company, 'admin', 'google_drive', ofCompany('studio@sample.example'));
  const laylas = connect(company, 'owner', 'onedrive');
  const noors = connect(company, 'sales', 'google_drive', {
    state: 'reauth_required',
    lastErrorCode: 'invalid_grant',
  });
  const github = connect(company, 'admin', 'github', ofCompany('design-studio'));

  const links: [Connection, SampleKey, itemId: string, LinkTarget['type'], key: string][] = [
    [studio, 'admin', 'Marina Bay/Old floor plan.pdf', 'projects', 'project marina'],
    [noors, 'sales', 'Studio presentation.pptx', 'customers', 'customer marina'],
    [laylas, 'owner', 'جدول الأثاث.xlsx', 'projects', 'project oasis'],
    [laylas, 'owner', 'Site photos', 'projects', 'project marina'],
    [studio, 'admin', 'Marina Bay/Lighting plan.pdf', 'tasks', 'task lighting'],
    [studio, 'admin', 'Marina Bay/Lobby walk-through.mp4', 'projects', 'project marina'],
  ];
  for (const [index, [connection, who, itemId, type, key]] of links.entries()) {
    // Spreads the links over time: row 0 was made 20 days ago, row 5 only 5 days ago. An eighth
    // row would come out at -1.
    const actor = sampleActor(company, who, { daysAgo: 20 - index * 3 });
    const item = findDriveItem(itemId);
    const { id } = linkItem(actor, connection, item ?? goneFile(itemId), {
      type,
      id: sampleId(key),
    });
    // The link has to exist before it can be marked, so a missing item is first linked with the
    // details from `goneFile`.
    if (!item) fileLinksOf(company).update(id, { found: 'deleted' });
  }

  for (const [key, outsideId] of [
    ['project marina', 'lighting-scenes'],
    ['project showroom', 'website'],
    ['task lighting', 'lighting-scenes-18'],
    ['task lighting', 'lighting-scenes-20'],
  ] as const) {
    addGithubLink(company, { connectionId: github.id, recordId: sampleId(key), outsideId });
  }
}

function connect(
  company: CompanyContext,
  who: SampleKey,
  provider: ConnectionProvider,
  more: Partial<Connection> = {},
): Connection {
  const { accountId, name, email } = samplePerson(who);
  const lately = timestamp(company.clock, -3 * HOUR_MS);
  // `more` is spread last so that it wins over these defaults, such as `reauth_required` over
  // `connected`.
  return connectionsOf(company).save({
    id: sampleId(`connection ${who} ${provider}`),
    provider,
    ownership: 'personal',
    owner: { id: accountId, name },
    accountLabel: email,
    state: 'connected',
    connectedAt: lately,
    lastSuccessAt: lately,
    lastErrorCode: null,
    ...more,
  });
}

function goneFile(itemId: string) {
  // Without a slash, `lastIndexOf` gives -1 and the slice starts at 0, which keeps the whole id as
  // the name.
  const name = itemId.slice(itemId.lastIndexOf('/') + 1);
  return { itemId, driveId: 'main', name, isFolder: false, sizeBytes: 912_000 };
}
