/*
 * Ties mail into the host: its routes, its jobs, the lookup of a mailbox's name, and what happens
 * when a member leaves or samples are added. The work itself is done in the imported modules. Only
 * the order inside `mount` matters here.
 */
import type { Area } from '#service/frame/area.ts';
import { serveAccounts } from './accounts/account-routes.ts';
import { serveCompanyMailboxes } from './accounts/company-routes.ts';
import { serveHandOffs } from './hand-offs/hand-off-routes.ts';
import { leaveMailboxes, sharedWith } from './leaving-company.ts';
import { mailboxAddressFor } from './mailbox-access.ts';
import { serveReading } from './reading/reading-routes.ts';
import { consentEnding } from './reconnecting.ts';
import { addSampleMailboxes } from './sample/sample-mailboxes.ts';
import { syncing } from './syncing-on-request.ts';
import { sending } from './writing/sending.ts';
import { serveWriting } from './writing/writing-routes.ts';

export const mailboxArea: Area = {
  name: 'mailbox',
  edition: 3,
  jobs: [syncing, consentEnding, sending],

  mount(host) {
    serveHandOffs(host);
    serveCompanyMailboxes(host);
    serveAccounts(host);
    serveWriting(host);
    // Last: its `mailboxes/:mailboxId` would take any other word for an id.
    serveReading(host);
  },

  names: { mailbox: mailboxAddressFor },
  memberLeft: leaveMailboxes,
  // Counts with the selection that `leaveMailboxes` goes through, so the number matches what
  // leaving would change.
  heldBy: (company, member) => ({ mailboxes: sharedWith(company, member).length }),

  addSample(company) {
    addSampleMailboxes(company);
  },
};
