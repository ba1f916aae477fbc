/*
 * Gives the assistant one skill: to open a file with the asker's own rights, quote how it begins
 * and cite it. A file whose type does not start with text/ gets a sentence saying that it cannot
 * be read.
 */
import {
  type AssistantHelp,
  cite,
  paragraphs,
  plainName,
} from '#service/records/assistant-help.ts';
import { openRecord } from '#service/records/readable-records.ts';
import { words } from '#service/records/wish.ts';
import { contentOf, files } from './files.ts';

const QUOTED_LETTERS = 600;

export const fileHelp: AssistantHelp = {
  skills: [
    {
      tool: 'read_permitted_file',
      needs: 'files.read',
      source: 'files',
      about: 'file',
      knows: words('document file مستند ملف'),
      answer(asker, { recordId, say, date }) {
        const file = openRecord(asker, files, recordId);
        const added = date(file.created_at);
        // Asks for 2400 bytes to be sure of 600 letters, as UTF-8 needs at most 4 bytes for one. A
        // character cut in half at the end of the bytes lies beyond the slice. An empty text file
        // counts as unreadable.
        const beginning =
          file.mime_type.startsWith('text/') &&
          asker.bytes
            .read(contentOf(asker, file), 4 * QUOTED_LETTERS)
            .toString()
            .slice(0, QUOTED_LETTERS);
        return {
          text: paragraphs(
            `**${plainName(file.name)}** · ${say(`added ${added}`, `أُضيف في ${added}`)}`,
            beginning
              ? say('I cannot summarise it, but it begins:', 'لا أستطيع تلخيصه، لكنه يبدأ هكذا:')
              : say('I cannot read what is in this file.', 'لا أستطيع قراءة محتوى هذا الملف.'),
            beginning,
          ),
          citations: [cite('files', file)],
        };
      },
    },
  ],
};
