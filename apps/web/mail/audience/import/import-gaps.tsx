import type { Language } from '#contracts/language.ts';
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
  const named = (count: number, examples: readonly string[]) =>
    countWithExamples(count, examples, language);
  const lines = [
    ...ROWS.flatMap((reason) => {
      const count = totals?.[reason] ?? 0;
      return count > 0 ? t(`importGap_${reason}`, named(count, gaps?.rows[reason] ?? [])) : [];
    }),
    ...(gaps?.cells ?? []).map(({ column, count, examples }) =>
      t('importGapCells', { column, ...named(count, examples) }),
    ),
    ...(skipped.length > 0
      ? [t('importGapColumns', { columns: skipped.map(isolateText).join(' · ') })]
      : []),
  ];
  if (lines.length === 0) return null;
  return (
    <Card title={t('importGaps')}>
      <ul className="mail-import-gaps">
        {lines.map((line) => (
          <li key={line}>{line}</li>
        ))}
      </ul>
    </Card>
  );
}

/** For texts that end in "({count}){examples}". */
export function countWithExamples(count: number, examples: readonly string[], language: Language) {
  const listed = `${examples.map(isolateText).join(' · ')}${examples.length < count ? ' …' : ''}`;
  return {
    count: formatMailNumber(count, language),
    examples: examples.length > 0 ? `: ${listed}` : '',
  };
}
