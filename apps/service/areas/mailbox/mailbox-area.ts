import type { Area } from '#service/frame/area.ts';
import { mountAccounts } from './accounts/account-routes.ts';
import { mountCompanyMailboxes } from './accounts/company-routes.ts';
import { mountHandOffs } from './hand-offs/hand-off-routes.ts';
import { mountReading } from './reading/reading-routes.ts';
import { addSampleMailboxes } from './sample/sample-mailboxes.ts';
import { syncing } from './syncing.ts';
import { sending } from './writing/sending.ts';
import { mountWriting } from './writing/writing-routes.ts';

export const mailboxArea: Area = {
  name: 'mailbox',
  edition: 2,
  jobs: [syncing, sending],

  mount(host) {
    mountHandOffs(host);
    mountCompanyMailboxes(host);
    mountAccounts(host);
    mountWriting(host);
    // Last: its `mailboxes/:mailboxId` would take any other word for an id.
    mountReading(host);
  },

  addSample(company) {
    addSampleMailboxes(company);
  },
};
