/*
 * Shows the outcome of the checks made on a campaign before sending: failures in an open list,
 * passes folded under their count. The check's key drives everything in a row, picking both its
 * words and its entry in a table of remedies. A remedy is either a step of the wizard, opened
 * through the caller's `onStep`, or a page of the mail area, reached by a link. A check without a
 * remedy still appears, only without an action.
 */
import { CircleAlert, CircleCheck } from 'lucide-react';
import type { ReactNode } from 'react';
import { Link } from 'react-router';
import type {
  PreSendCheck,
  PreSendCheckKey,
  PreSendResult,
} from '#contracts/mail/campaigns/campaigns.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useMailPath } from '#mail/mail-links.ts';
import { useMailText } from '#mail/mail-texts.ts';
import { CHECK_TEXTS } from './check-texts.ts';
import './checks.css';

/**
 * `FixAction` tells the two shapes apart with `'step' in fix`, so an entry must hold exactly one
 * of them.
 */
type Fix = { step: number } | { to: string };

/**
 * `:id` is a placeholder that `FixAction` fills with the campaign's id; a path without it, such as
 * `senders`, passes through unchanged.
 */
const DESIGN: Fix = { to: 'campaigns/:id/design' };
const SENDERS: Fix = { to: 'senders' };

/** A row of the wizard, by its step, or a page of the area. */
const FIXES: Partial<Record<PreSendCheckKey, Fix>> = {
  sender_verified: SENDERS,
  domain_verified: SENDERS,
  provider: SENDERS,
  subject: { step: 5 },
  content: DESIGN,
  unsubscribe: DESIGN,
  images: DESIGN,
  company_address: { to: 'settings' },
  recipients: { step: 3 },
  suppression: { to: 'contacts/suppressions' },
};

interface PreSendCheckListProps {
  result: PreSendResult;
  campaignId: string;
  /** Opens the row that edits this step, for members who may edit. */
  onStep: ((step: number) => void) | undefined;
}

/** What fails comes first, each with a way to mend it. What passes is folded away. */
export function PreSendCheckList({ result, campaignId, onStep }: PreSendCheckListProps) {
  const { t } = useMailText(CHECK_TEXTS);
  const failing = result.checks.filter(({ ok }) => !ok);
  const passing = result.checks.filter(({ ok }) => ok);
  return (
    <>
      {failing.length > 0 && (
        <ul className="mail-checks" aria-label={t('preSendChecks')}>
          {failing.map((check) => (
            <CheckLine key={check.key} check={check}>
              <FixAction check={check.key} campaignId={campaignId} onStep={onStep} />
            </CheckLine>
          ))}
        </ul>
      )}
      {passing.length > 0 && (
        <details>
          <summary>{t('checksPassedCount', { count: passing.length })}</summary>
          <ul className="mail-checks">
            {passing.map((check) => (
              <CheckLine key={check.key} check={check} />
            ))}
          </ul>
        </details>
      )}
    </>
  );
}

function CheckLine({ check, children }: { check: PreSendCheck; children?: ReactNode }) {
  const { t } = useMailText(CHECK_TEXTS);
  const { key, ok, detail } = check;
  // A key or detail that the text table does not know is shown as its raw code, so a new check
  // remains visible before it has words.
  const wordsFor = (known: string, code: string) => (CHECK_TEXTS.has(known) ? t(known) : code);
  return (
    <li data-ok={ok}>
      {/* The words say what should be: without the mark, a failure would sound like a success. */}
      {ok ? <CircleCheck /> : <CircleAlert role="img" aria-label={t('checkFailed')} />}
      <span>
        {wordsFor(`check_${key}`, key)}
        {detail && <small> {wordsFor(`detail_${detail}`, detail)}</small>}
      </span>
      {children}
    </li>
  );
}

interface FixActionProps extends Omit<PreSendCheckListProps, 'result'> {
  check: PreSendCheckKey;
}

function FixAction({ check, campaignId, onStep }: FixActionProps) {
  const { t } = useMailText(CHECK_TEXTS);
  const fix = FIXES[check];
  const known = `check_${check}`;
  // Both actions carry the same label, so the check's words go along as a description to tell one
  // from the next.
  const of = CHECK_TEXTS.has(known) ? t(known) : check;
  const mailPath = useMailPath();
  if (!fix) return null;
  if ('step' in fix) {
    // Without `onStep` a step cannot be opened, so no button is shown; links to pages do not
    // depend on it.
    if (!onStep) return null;
    return (
      <SecondaryButton size="sm" aria-description={of} onClick={() => onStep(fix.step)}>
        {t('fixThis')}
      </SecondaryButton>
    );
  }
  // With the id `a/b`, `campaigns/:id/design` becomes `campaigns/a%2Fb/design`: encoding keeps the
  // id within one path segment.
  const target = mailPath(fix.to.replace(':id', encodeURIComponent(campaignId)));
  return (
    <Link className="vk-btn vk-btn-secondary vk-btn-sm" to={target} aria-description={of}>
      {t('fixThis')}
    </Link>
  );
}
