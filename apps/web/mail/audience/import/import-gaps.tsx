import type { ImportCount, ImportJob } from '#contracts/mail/audience/contact-imports.ts';
import { Card } from '#core/kit/page/card.tsx';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { useImportText } from './import-texts.ts';

const ROWS = ['invalid', 'suppressed', 'duplicate'] as const satisfies readonly ImportCount[];

/** Names what was not taken, so that somebody can mend the file. */
export function ImportGaps({ job, skipped }: { job: ImportJob; skipped: readonly string[] }) {
  const { t, language } = useImportText();
  const { gaps, totals } = job;
  const counted = (count: number) => ({ count: formatMailNumber(count, language) });
  const lines = [
    ...ROWS.flatMap((reason) => {
      const count = totals?.[reason] ?? 0;
      const line = t(`importGap_${reason}`, counted(count));
      return count > 0 ? withExamples(line, count, gaps?.rows[reason]) : [];
    }),
    ...(gaps?.cells ?? []).map(({ column, count, examples }) =>
      withExamples(t('importGapCells', { column, ...counted(count) }), count, examples),
    ),
    ...(skipped.length > 0
      ? [t('importGapColumns', { columns: skipped.map(isolateText).join(' · ') })]
      : []),
  ];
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

/** They follow the sentence, so that its direction holds for the colon too. */
export function withExamples(line: string, count: number, examples: readonly string[] = []) {
  if (examples.length === 0) return line;
  const listed = examples.map(isolateText).join(' · ');
  return `${line}: ${listed}${examples.length < count ? ' …' : ''}`;
}
