/*
 * Lets a member pick a drive file on a separate page and links it to a record. The first half
 * stores who asked, the connection and the target with the consent attempt; the second half gets
 * them back with the answer and rebuilds the actor from them. Since time passes between the two,
 * right and connection are looked up again before anything is saved.
 */
import { DRIVE_LINKED_MESSAGE, type LinkTarget } from '#contracts/integrations/integrations.ts';
import { defineConsent } from '#service/areas/consent/consent.ts';
import { connectionsOf, noteUse } from '#service/areas/integrations/connections.ts';
import { findMember, permissionsOf } from '#service/directory/members.ts';
import type { MemberContext, ServiceContext } from '#service/frame/context.ts';
import { LOCAL_ROOT } from '#service/frame/pipeline/router.ts';
import { localPage, type Markup } from '#service/web/local-page.ts';
import { DRIVE_ITEMS, findDriveItem } from './drive-stand-in.ts';
import { linkItem } from './linked-files.ts';

export const PICKED_PATH = '/integrations/picked';

interface Picking {
  organizationId: string;
  account: { id: string; name: string };
  connectionId: string;
  target: LinkTarget;
}

const picker = defineConsent<Picking>('drive-picker');

/** Gives the path of the page that stands in for the provider's picker. */
export function beginPicking(
  caller: MemberContext,
  connectionId: string,
  target: LinkTarget,
): string {
  const account = { id: caller.account.id, name: caller.account.name };
  // The consent page offers accounts, so the drive's items are passed as accounts, folders
  // included. The account id in the answer is therefore an item id.
  return picker.begin(
    caller,
    { organizationId: caller.organizationId, account, connectionId, target },
    {
      provider: 'Google Drive',
      title: 'Choose a file · اختر ملفًا',
      asks: ['What shall Velkari link?', 'ما الذي تريد ربطه في فيلكاري؟'],
      accounts: DRIVE_ITEMS.map(({ itemId, name }) => ({ id: itemId, name })),
      answerPath: LOCAL_ROOT + PICKED_PATH,
    },
  );
}

/** Links what was picked. Nothing when the attempt is over, or the right or the account went meanwhile. */
export function finishPicking(
  context: ServiceContext,
  query: Record<string, string>,
): Markup | undefined {
  const answer = picker.finish(context, query);
  if (!answer) return undefined;
  const item = findDriveItem(answer.account?.id ?? '');
  // An answer without an account, or with an id that the drive does not hold, ends here with a
  // page and no link.
  if (!item) return closingPage('Nothing was linked · لم يُربط شيء');

  const { organizationId, account, connectionId, target } = answer.purpose;
  // The incoming context names no member, so organization and account come from what was stored at
  // the start.
  const actor = { ...context, organizationId, account };
  const member = findMember(actor, account.id);
  const connection = connectionsOf(actor).get(connectionId);
  const mayLink = member && permissionsOf(actor, member).includes('files.create');
  // Any state but `connected` stops the link, so a connection paused while the page was open is
  // not used.
  if (!mayLink || connection.state !== 'connected') return undefined;
  noteUse(actor, connection);
  linkItem(actor, connection, item, target);
  return closingPage('Linked · تم الربط');
}

/**
 * The message goes to an opener of the same origin only. Without an opener the page stays open for
 * the reader to close.
 */
function closingPage(title: string): Markup {
  return localPage({
    title,
    lead: ['You can close this window.', 'يمكنك إغلاق هذه النافذة.'],
    script: `opener?.postMessage({ type: '${DRIVE_LINKED_MESSAGE}' }, location.origin);
      if (opener) close();`,
  });
}
