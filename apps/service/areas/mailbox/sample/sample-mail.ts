/*
 * Files the sample stories into mailboxes that must already exist. Folders are added first,
 * because the letters refer to them by id; then each story becomes a thread, letter by letter. Ids
 * are made from keys by `sampleId`, so tests and other sample data can name the same folders and
 * threads without looking them up.
 */
import { addFolder, folderFor, mailboxesOf } from '#service/areas/mailbox/mailboxes.ts';
import { fileMessage, type NewMessage } from '#service/areas/mailbox/threads.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { sampleActor } from '#service/sample/people.ts';
import { samplePdf } from '#service/sample/sample-pdf.ts';
import { swatchPicture } from '#service/sample/swatch-picture.ts';
import { type Letter, STORIES, type Story, supplierNotices } from './mail-stories.ts';

/**
 * A parent stands before its child, and `Object.entries` keeps this order, so the parent is added
 * first.
 */
const FOLDERS: Record<string, { name: string; kind: 'folder' | 'label'; parent?: string }> = {
  projects: { name: 'Hotel projects', kind: 'folder' },
  marina: { name: 'Marina Bay', kind: 'folder', parent: 'projects' },
  clients: { name: 'Clients', kind: 'label' },
};

/**
 * Five, as the lobby letter promises five colours. The same swatches serve for each embedded
 * picture.
 */
const FABRICS = ['2f5d50', '8aa393', 'e4d8c3', 'c98f5a', '7a4a32'];

export function addSampleMail(company: CompanyContext): void {
  for (const [key, { parent, ...folder }] of Object.entries(FOLDERS)) {
    const parentId = parent ? sampleId(`mail folder ${parent}`) : null;
    addFolder(company, sampleId('mailbox owner'), {
      ...folder,
      id: sampleId(`mail folder ${key}`),
      parentId,
    });
  }
  for (const story of [...STORIES, ...supplierNotices()]) fileStory(company, story);
}

/**
 * All letters share the thread id made from the story's key, which joins them into one
 * conversation.
 */
function fileStory(company: CompanyContext, story: Story): void {
  const { id, address, displayName } = mailboxesOf(company).get(
    sampleId(`mailbox ${story.mailbox}`),
  );
  const self = { address, name: displayName };
  // The star is found by its special use. Any other key becomes an id without a lookup, so it must
  // be one of `FOLDERS`.
  const labelIds = (story.labels ?? []).map((key) =>
    key === 'starred' ? folderFor(company, id, key).id : sampleId(`mail folder ${key}`),
  );
  for (const [index, letter] of story.letters.entries()) {
    // The actor's time is set back by the letter's age in days, so 27 hours become 1.125. The
    // owner acts for every mailbox, whoever it belongs to.
    fileMessage(sampleActor(company, 'owner', { daysAgo: letter.hoursAgo / 24 }), id, {
      threadId: sampleId(`mail thread ${story.key}`),
      from: letter.isOwn ? self : story.with,
      to: [letter.isOwn ? story.with : self],
      cc: letter.cc,
      subject: index === 0 ? story.subject : `Re: ${story.subject}`,
      text: letter.text,
      html: letter.html,
      attachments: attachmentsOf(company, letter),
      unread: letter.unread ?? false,
      folder: letter.isOwn ? 'sent' : (story.folder ?? 'inbox'),
      labelIds,
    });
  }
}

/**
 * The bytes are stored first and the attachment holds what `keep` returns. Only pictures have a
 * `source`, which must equal the `src` in the HTML for the reader to find them.
 */
function attachmentsOf(
  { bytes }: CompanyContext,
  { pdf, pictures = [] }: Letter,
): NewMessage['attachments'] {
  return [
    ...(pdf
      ? [
          {
            filename: `${pdf}.pdf`,
            contentType: 'application/pdf',
            inline: false,
            content: bytes.keep(samplePdf(pdf)),
          },
        ]
      : []),
    ...pictures.map((source) => ({
      filename: 'swatches.png',
      contentType: 'image/png',
      inline: true,
      source,
      content: bytes.keep(swatchPicture(...FABRICS)),
    })),
  ];
}
