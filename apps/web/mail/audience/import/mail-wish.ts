import type { WantsMail } from '#contracts/mail/audience/contact-import-calls.ts';
import type {
  AnswerMeaning,
  ColumnAnswers,
  ImportJob,
} from '#contracts/mail/audience/contact-imports.ts';

/** Who in the file wants marketing mail, as far as the member has said. */
export interface MailWish {
  who: 'column' | AnswerMeaning | '';
  column: string;
  /** In the order of the column's answers; empty where nothing was chosen. */
  meanings: readonly (AnswerMeaning | '')[];
}

export const NOTHING_SAID: MailWish = { who: '', column: '', meanings: [] };

/** The only answers that say the same below any heading. */
const PLAIN_ANSWERS: Record<string, AnswerMeaning | undefined> = {
  subscribed: 'wants',
  unsubscribed: 'left',
  مشترك: 'wants',
};

export function answersOf(job: ImportJob, column: string): ColumnAnswers['answers'] {
  return job.columnAnswers?.find((one) => one.column === column)?.answers ?? [];
}

/** An empty cell says nothing until the member says otherwise, as of a list with ticks alone. */
export function wishByColumn(job: ImportJob, column: string): MailWish {
  const meanings = answersOf(job, column).map(({ kind, text = '' }) =>
    kind === 'empty' ? 'silent' : (PLAIN_ANSWERS[text.toLowerCase()] ?? ''),
  );
  return { who: 'column', column, meanings };
}

/** What is sent, or nothing while the member has not said all. */
export function decided({ who, column, meanings }: MailWish): WantsMail | undefined {
  if (who !== 'column') return who ? { meanings: [who] } : undefined;
  const chosen = meanings.filter((meaning) => meaning !== '');
  const isWhole = column && chosen.length === meanings.length;
  return isWhole ? { column, meanings: chosen } : undefined;
}

export function rowsThatWant(job: ImportJob, { column, meanings }: WantsMail): number {
  const answers = column === undefined ? [{ count: job.totalRows ?? 0 }] : answersOf(job, column);
  return answers.reduce((sum, { count }, at) => (meanings[at] === 'wants' ? sum + count : sum), 0);
}
