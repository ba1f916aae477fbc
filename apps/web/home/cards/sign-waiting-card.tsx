/*
 * Shows the agreements that wait for the member, with a button on those where the member has
 * something to do. The overview is fetched first: a placeholder stands in while it is awaited, and
 * without a waiting count there is no card. A button starts a signing session for its envelope and
 * recipient, and a failure of that start shows above the list.
 */
import { PenLine } from 'lucide-react';
import type { EnvelopeSummary, MyAction } from '#contracts/sign/sign.ts';
import { useAction } from '#core/async/use-action.ts';
import { ErrorLine } from '#core/errors/errors.tsx';
import { ListEntry } from '#core/kit/lists/list-entry.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { errorDescriber } from '#core/texts/error-describer.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { isAwaited, useSource } from '#home/home-sources.ts';
import { useHomeText } from '#home/home-texts.ts';
import { isUnderWay, reviewTextKey } from '#rules/sign/agreement-rules.ts';
import { WAITING_WORDS } from '#rules/sign/waiting-words.ts';
import { formatMediumDate, joinNames } from '#rules/texts/formats.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import { agreementsApi } from '#sign/agreements/agreements-api.ts';
import { startMemberSigningSession } from '#sign/member-session.ts';
import { useSignApi } from '#sign/sign-api.ts';
import { MoreLink, PossibleCard } from './home-card.tsx';

const TEXTS = defineTexts(WAITING_WORDS);
/**
 * The lead counts everything that waits, while the list stops here: with 7 waiting it says 7 and
 * shows at most 3 rows.
 */
const ROWS_SHOWN = 3;
const NAMES_SHOWN = 2;

/** Absent when nothing waits, and when that could not be found out. */
export function SignWaitingCard() {
  const s = useTexts(TEXTS);
  const { count } = useHomeText();
  const { go } = useWorkspace();
  const api = useSignApi();
  const overview = useSource((org) => agreementsApi(org).overview());
  // One action state serves all the buttons, so a session being started disables every row, and
  // the error belongs to the card, not to a row.
  const { run, busy, error } = useAction({ describe: errorDescriber(TEXTS) });
  // Has to come before the next check, which would take an answer still on its way for nothing
  // waiting.
  if (isAwaited(overview)) return <PossibleCard />;
  if (!overview.data?.waitingForMe) return null;

  const signButton = (envelopeId: string, action: MyAction) => (
    <SecondaryButton
      size="sm"
      icon={<PenLine />}
      disabled={busy}
      onClick={() => run(() => startMemberSigningSession(api, envelopeId, action.recipientId))}
    >
      {s(reviewTextKey(action))}
    </SecondaryButton>
  );
  return (
    <Card
      flush
      className="ws-signing"
      title={s('homeWaiting')}
      aria-label={s('homeWaiting')}
      lead={s('homeWaitingLead', { n: count(overview.data.waitingForMe) })}
      action={<MoreLink onClick={() => go('sign/waiting')} />}
    >
      <ErrorLine error={error} />
      <ul className="app-list">
        {overview.data.actionItems.slice(0, ROWS_SHOWN).map((item) => (
          <li key={item.id}>
            <EnvelopeActionLine item={item} />
            {item.myAction && signButton(item.id, item.myAction)}
          </li>
        ))}
      </ul>
    </Card>
  );
}

function EnvelopeActionLine({ item }: { item: EnvelopeSummary }) {
  const s = useTexts(TEXTS);
  const { language } = useHomeText();
  const { user } = useWorkspace().me;
  const { status, expiresAt, progress } = item;
  // The member's own name is left out when they have an action here, since the button already
  // tells them. The pending list holds names and no ids, hence the comparison by name.
  const others = progress.pending.filter((name) => !item.myAction || name !== user.name);
  const names = joinNames(others.slice(0, NAMES_SHOWN), language);
  // Facts that do not apply come out falsy and are filtered out before joining, so no separator is
  // left dangling. A draft says so instead of giving its progress, and the expiry appears only
  // while the envelope is under way.
  const facts = [
    status === 'draft'
      ? s('st_draft')
      : progress.total > 0 && s('progressOf', { done: progress.completed, total: progress.total }),
    names && status !== 'completed' && s('waitingOn', { names }),
    expiresAt &&
      isUnderWay(item) &&
      s('c_expiresOn', { date: formatMediumDate(expiresAt, language) }),
  ];
  // The reference is isolated and kept left to right, so that Arabic text around it does not
  // reorder its characters.
  const note = (
    <>
      <bdi dir="ltr">{item.reference}</bdi> · {facts.filter(Boolean).join(' · ')}
    </>
  );
  return <ListEntry title={item.title} note={note} />;
}
