/*
 * Turns the notes of an import into sentences and lists them in a card, along with the names of
 * skipped columns. The hook returns a function that makes one line of one note, and the card
 * builds its lines with it. Examples and column names from the file are isolated, so their writing
 * direction doesn't disturb the text around them.
 */
import type { ImportNote } from '#contracts/mail/audience/contact-imports.ts';
import { Card } from '#core/kit/page/card.tsx';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { useImportText } from './import-texts.ts';

interface ImportGapsProps {
  notes: readonly ImportNote[];
  skipped: readonly string[];
}

/** Names what was not taken, so that somebody can mend the file. */
export function ImportGaps({ notes, skipped }: ImportGapsProps) {
  const { t } = useImportText();
  const lineOf = useNoteLine();
  const lines = notes.map(lineOf);
  if (skipped.length > 0)
    lines.push(t('importGapColumns', { columns: skipped.map(isolateText).join(' · ') }));
  if (lines.length === 0) return null;
  return (
    <Card title={t('importGaps')}>
      <ul className="mail-stack">
        {lines.map((line) => (
          <li key={line}>{line}</li>
        ))}
      </ul>
    </Card>
  );
}

/** Examples follow the sentence, so that its direction holds for the colon too. */
export function useNoteLine() {
  const { t, language } = useImportText();
  return ({ about, column = '', count, examples }: ImportNote) => {
    const line = t(`importNote_${about}`, { column, count: formatMailNumber(count, language) });
    if (examples.length === 0) return line;
    // The ellipsis tells that there are more cases than examples: 3 examples of 5 get it, 3 of 3
    // don't.
    return `${line}: ${examples.map(isolateText).join(' · ')}${examples.length < count ? ' …' : ''}`;
  };
}
