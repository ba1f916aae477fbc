/*
 * Lists the questions the help articles left unanswered, split into open ones with three action
 * buttons and closed ones without. The component holds no state: clicks are passed up with their
 * gap, and the busy key coming down locks the buttons. Both groups share one row component, which
 * looks up the title of the linked article.
 */
import type { ReactNode } from 'react';
import type { HelpArticle, KnowledgeGap } from '#contracts/support/knowledge.ts';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { formatDateTime } from '#rules/texts/formats.ts';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { splitGaps } from './article-forms.ts';

/**
 * Cuts the question inside the buttons' accessible names, so a long one is not read out in full on
 * each button.
 */
const LABEL_LENGTH = 60;
/**
 * A status without an entry gives an undefined tone, which leaves the chip without one of its own.
 */
const TONES: Readonly<Record<string, Tone>> = { open: 'warning', answered: 'success' };

interface GapListProps {
  gaps: readonly KnowledgeGap[];
  articles: readonly HelpArticle[];
  /** A dismissal runs under its gap's id. */
  busyKey: string | null;
  onWrite(gap: KnowledgeGap): void;
  onAnswer(gap: KnowledgeGap): void;
  onDismiss(gap: KnowledgeGap): void;
}

export function KnowledgeGapList(props: GapListProps) {
  const { gaps, articles, busyKey, onWrite, onAnswer, onDismiss } = props;
  const { sa } = useSupportAdminText();
  const { open, closed } = splitGaps(gaps);
  // Builds the props the three buttons of a row share. Any running action disables the buttons of
  // all open rows, but only the dismiss button of the gap whose id equals busyKey changes its text
  // to working. The label names the question as well, since the same three texts repeat in each
  // row.
  const button = (gap: KnowledgeGap, key: 'gapWrite' | 'gapExisting' | 'gapDismiss') => ({
    size: 'sm' as const,
    disabled: busyKey !== null,
    'aria-label': sa('itemAction', { action: sa(key), name: gap.question.slice(0, LABEL_LENGTH) }),
    children: sa(key === 'gapDismiss' && busyKey === gap.id ? 'working' : key),
  });
  return (
    <div className="sups-field">
      {open.length === 0 && <p className="app-note">{sa('gapsNone')}</p>}
      <ul className="sups-rows">
        {open.map((gap) => (
          <GapRow key={gap.id} {...{ gap, articles }}>
            <Button {...button(gap, 'gapWrite')} variant="primary" onClick={() => onWrite(gap)} />
            <Button
              {...button(gap, 'gapExisting')}
              variant="secondary"
              onClick={() => onAnswer(gap)}
            />
            <Button {...button(gap, 'gapDismiss')} onClick={() => onDismiss(gap)} />
          </GapRow>
        ))}
      </ul>
      {closed.length > 0 && (
        <>
          <h3>{sa('gapsRecent')}</h3>
          <ul className="sups-rows">
            {closed.map((gap) => (
              <GapRow key={gap.id} {...{ gap, articles }} />
            ))}
          </ul>
        </>
      )}
    </div>
  );
}

/**
 * Children are the action buttons; closed rows pass none, and then the button container is left
 * out too.
 */
function GapRow({
  gap,
  articles,
  children,
}: Pick<GapListProps, 'articles'> & { gap: KnowledgeGap; children?: ReactNode }) {
  const { sa, word, language } = useSupportAdminText();
  // The title is undefined when the gap has no article or the article is not in the list given.
  // The filter below drops it, so the line then shows two facts and no trailing separator.
  const facts = [
    sa('gapAsked', { n: gap.occurrences }),
    sa('gapLastAsked', { time: formatDateTime(gap.lastSeenAt, language) }),
    articles.find(({ id }) => id === gap.articleId)?.title,
  ];
  return (
    <li>
      <span className="sups-row-text">
        <b>
          <bdi>{gap.question}</bdi>
        </b>
        <span className="sups-inline">
          <Chip tone={TONES[gap.status]}>{word('gap_', gap.status)}</Chip>
          <small className="app-note">{facts.filter(Boolean).join(' · ')}</small>
        </span>
      </span>
      {children && <div className="sups-buttons">{children}</div>}
    </li>
  );
}
