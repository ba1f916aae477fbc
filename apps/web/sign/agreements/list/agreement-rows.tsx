/*
 * Draws agreement summaries as rows, for both the full list and the overview cards. AgreementRows
 * handles the header, the empty case and the footer, and marks the row whose id is in the
 * `envelope` query parameter. Each AgreementRow opens its agreement and may offer signing, while
 * AgreementNextStep picks the one line that says where things stand.
 */
import { ChevronRight, PenLine } from 'lucide-react';
import { type ReactNode, useId } from 'react';
import { useSearchParams } from 'react-router';
import type { EnvelopeSummary, MyAction } from '#contracts/sign/sign.ts';
import type { LoadedPart } from '#core/async/use-cursor-pages.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { ProgressBar } from '#core/kit/page/progress-bar.tsx';
import { isUnderWay, reviewTextKey } from '#rules/sign/agreement-rules.ts';
import { joinNames } from '#rules/texts/formats.ts';
import type { OpenAgreement } from '#sign/agreements/agreement-links.ts';
import { EnvelopeStatusBadge } from '#sign/kit/status-badges.tsx';
import { formatSignDate, useSignText } from '#sign/texts/sign-texts.ts';
import './agreement-rows.css';

const NAMES_SHOWN = 2;

type Mode = 'all' | 'waiting';

/**
 * Without `onSign`, a row shows the chevron even if the user has an action on it.
 */
interface RowOptions {
  mode?: Mode;
  onOpen: OpenAgreement;
  onSign?(envelopeId: string, action: MyAction): void;
  busy?: boolean;
}

interface AgreementRowsProps extends RowOptions {
  items: LoadedPart<EnvelopeSummary>;
  header?: boolean;
  empty?: ReactNode;
  footer?: ReactNode;
}

export function AgreementRows({ items, header, empty, footer, ...options }: AgreementRowsProps) {
  const { s } = useSignText();
  const openId = useSearchParams()[0].get('envelope');
  // The empty content replaces everything, header and footer included. If none is given, an empty
  // list is still drawn with both.
  if (items.length === 0 && empty) return empty;
  return (
    <div className="sign-rows-host">
      <ul className="sign-rows">
        {header && (
          <li className="sign-rows-head" aria-hidden="true">
            <span>{s('docColumn')}</span>
            <span>{s(options.mode === 'waiting' ? 'sender' : 'progressColumn')}</span>
            <span>{s('status')}</span>
            <span>{s('updated')}</span>
          </li>
        )}
        {items.map((row) => (
          <AgreementRow key={row.id} row={row} isOpen={row.id === openId} {...options} />
        ))}
      </ul>
      {footer}
    </div>
  );
}

/**
 * Opening and signing are sibling buttons, because HTML does not allow a button inside another.
 * The signing button points to the title by id, so a screen reader can tell equal button texts
 * apart. `aria-current` and `data-mine` are undefined when they do not apply, which leaves the
 * attributes off.
 */
function AgreementRow(props: RowOptions & { row: EnvelopeSummary; isOpen: boolean }) {
  const { row, isOpen, mode = 'all', onOpen, onSign, busy } = props;
  const { s, language } = useSignText();
  const titleId = useId();
  const { myAction } = row;
  return (
    <li className="sign-row" data-mine={myAction ? true : undefined}>
      <button
        type="button"
        className="sign-row-opener"
        aria-current={isOpen || undefined}
        onClick={() => onOpen(row)}
      >
        <span className="sign-row-title">
          <b>
            <bdi id={titleId}>{row.title}</bdi>
          </b>
          <small className="app-note">
            <bdi dir="ltr">{row.reference}</bdi>
          </small>
        </span>
        <AgreementNextStep row={row} mode={mode} />
        <span className="sign-row-status">
          <EnvelopeStatusBadge status={row.status} />
        </span>
        <span className="app-note sign-row-date">
          {formatSignDate(row.completedAt ?? row.updatedAt, language)}
        </span>
      </button>
      {myAction && onSign ? (
        <SecondaryButton
          size="sm"
          icon={<PenLine />}
          disabled={busy}
          aria-describedby={titleId}
          onClick={() => onSign(row.id, myAction)}
        >
          {s(reviewTextKey(myAction))}
        </SecondaryButton>
      ) : (
        <ChevronRight className="vk-mirror" />
      )}
    </li>
  );
}

function AgreementNextStep({ row, mode }: { row: EnvelopeSummary; mode: Mode }) {
  const { s, language } = useSignText();
  const { status, progress, completedAt, expiresAt } = row;
  const date = (iso: string) => ({ date: formatSignDate(iso, language) });
  // A falsy note adds no element, so callers can pass the result of an `&&` condition directly.
  const step = (main: ReactNode, note?: string | false | null) => (
    <span className="sign-row-step">
      {main}
      {note && <small className="app-note">{note}</small>}
    </span>
  );

  // This comes first, so a row needing the user names the sender and the expiry date, whatever its
  // status.
  if (mode === 'waiting' || row.myAction) {
    const from = s('fromSender', { name: row.sender.name });
    return step(from, expiresAt && s('c_expiresOn', date(expiresAt)));
  }
  if (status === 'draft') return step(null, s('notSentYet'));
  // A completed row that has no completion date falls through to the progress bar.
  if (status === 'completed' && completedAt) return step(null, s('completedOn', date(completedAt)));

  // Names beyond the first two are dropped without a hint: with three pending, the third is not
  // mentioned.
  const names = joinNames(progress.pending.slice(0, NAMES_SHOWN), language);
  // The check on the total prevents a division by zero. With 1 of 4 completed, the bar gets 0.25
  // and the text reads `1/4`.
  const bar = progress.total > 0 && (
    <span className="sign-row-progress">
      <ProgressBar
        value={progress.completed / progress.total}
        label={s('progressColumn')}
        showValue={false}
      />
      <bdi dir="ltr">{`${progress.completed}/${progress.total}`}</bdi>
    </span>
  );
  // The next names appear only while the agreement is under way; otherwise the bar stands alone.
  return step(bar, isUnderWay(row) && names && s('nextUp', { names }));
}
