import type { Area } from '#service/frame/area.ts';
import { mountHandOffs } from './hand-offs/hand-off-routes.ts';
import { mountReading } from './reading/reading-routes.ts';
import { addSampleMailboxes } from './sample/sample-mailboxes.ts';
import { syncing } from './syncing.ts';

export const mailboxArea: Area = {
  name: 'mailbox',
  edition: 2,
  jobs: [syncing],

  mount(host) {
    mountHandOffs(host);
    // Last: its `mailboxes/:mailboxId` would take any other word for an id.
    mountReading(host);
  },

  addSample(company) {
    addSampleMailboxes(company);
  },
};
