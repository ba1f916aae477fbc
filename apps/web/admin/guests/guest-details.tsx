/*
 * Shows one guest visit in full: who came, through which link, what the link allows, what happened
 * when, and how far a promotion has got. `useVisitRows` turns the visit into label and value rows,
 * with `policyRows` supplying those for the link's policy. Nearly every value is built from
 * optional parts by `joined`, so a part that is missing disappears together with its separator.
 * The card changes nothing itself, and hands going back and promoting to its parent.
 */
import { ArrowLeft } from 'lucide-react';
import type { GuestPolicy } from '#contracts/visitors/guest-policy.ts';
import type { GuestVisit } from '#contracts/visitors/guests.ts';
import { Button, PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card, KeyValueList } from '#core/kit/page/card.tsx';
import { isBuiltInRole, ROLE_LABELS } from '#core/session/role-labels.ts';
import {
  GUEST_PRESET_LABELS,
  type GuestTextKey,
  useGuestText,
} from '#entry/visitors/guest-texts.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { formatMediumDate } from '#rules/texts/formats.ts';
import { guestPermissionLabel } from '#rules/visitors/guest-permissions.ts';
import { GuestStatusChip, PROMOTION_LABELS } from './guest-status.tsx';

interface GuestDetailsProps {
  visit: GuestVisit;
  canPromote: boolean;
  onBack(): void;
  onPromote(visit: GuestVisit): void;
}

/**
 * Drops false, null, undefined and empty parts before joining, so callers can write conditions in
 * place. `joined('A', false, 'B')` gives "A · B", and no parts at all give an empty string.
 */
const joined = (...parts: (string | false | null | undefined)[]) =>
  parts.filter(Boolean).join(' · ');

export function GuestDetails({ visit, canPromote, onBack, onPromote }: GuestDetailsProps) {
  const { g } = useGuestText();
  const rows = useVisitRows(visit);
  return (
    <Card className="ga-details">
      {/* The row that was pressed is gone, and the focus with it. */}
      <Button
        autoFocus
        variant="tertiary"
        size="sm"
        icon={<ArrowLeft className="vk-mirror" />}
        onClick={onBack}
      >
        {g('back')}
      </Button>
      <h4>
        <bdi>{visit.displayName}</bdi> <GuestStatusChip status={visit.status} />
      </h4>
      <KeyValueList items={rows} />
      {canPromote && !visit.promotion && (
        <PrimaryButton onClick={() => onPromote(visit)}>{g('promote')}</PrimaryButton>
      )}
    </Card>
  );
}

function useVisitRows(visit: GuestVisit) {
  const { g, language } = useGuestText();
  const { user, promotion } = visit;
  // Without a moment the label goes too, since the falsy moment itself is returned and `joined`
  // drops it.
  const dated = (key: GuestTextKey, moment: string | undefined) =>
    moment && `${g(key)} ${formatMediumDate(moment, language)}`;
  // Name and address are isolated one by one, so that a name in one writing direction does not
  // reorder the text around it. Without a user this stays empty rather than becoming a string,
  // which is what lets the `??` in the row below choose the text for no identity.
  const identity =
    user &&
    joined(isolateText(user.name), isolateText(user.email), user.verified && g('identityVerified'));
  const capabilities = (
    <ul className="ga-capabilities">
      {visit.capabilities.map((one) => (
        <li key={one}>{guestPermissionLabel(one, language)}</li>
      ))}
    </ul>
  );
  // The parts stand in a fixed order and are not sorted by date. A missing last visit is the one
  // gap that gets words of its own; the other moments are left out when they are not set.
  const history = joined(
    dated('arrivedAt', visit.createdAt),
    dated('requestedAt', visit.requestedAt),
    dated('decidedAt', visit.decidedAt),
    dated('lastSeen', visit.lastSeenAt) || `${g('lastSeen')} ${g('never')}`,
    dated('statusEnded', visit.endedAt),
    dated('statusRevoked', visit.revokedAt),
  );
  const rows = [
    { label: g('host'), value: <bdi>{visit.hostName || '—'}</bdi> },
    {
      label: g('link'),
      value: joined(
        g(GUEST_PRESET_LABELS[visit.preset].title),
        dated('expiresAt', visit.expiresAt),
      ),
    },
    { label: g('identity'), value: identity ?? g('identityNone') },
    ...policyRows(g, visit.policy),
    { label: g('capabilities'), value: capabilities },
    { label: g('history'), value: history },
  ];
  // A visit without a promotion ends here, so the row about it is absent rather than empty.
  if (!promotion) return rows;

  const { status, targetRole, createdAt } = promotion;
  // A built-in role has a translated label; for any other role the stored `targetRole` is shown as
  // it is.
  const role = isBuiltInRole(targetRole) ? g(ROLE_LABELS[targetRole]) : targetRole;
  // The label table covers just some promotion statuses, and a status outside it reads as
  // withdrawn.
  const value = joined(
    g(PROMOTION_LABELS[status] ?? 'promotionRevoked'),
    role,
    formatMediumDate(createdAt, language),
  );
  return [...rows, { label: g('promote'), value }];
}

function policyRows(
  g: (key: GuestTextKey) => string,
  { scope, chat, meetings, world, validity }: GuestPolicy,
) {
  // The space is a non-breaking one, so a mark cannot wrap onto the next line away from the word
  // it belongs to.
  const flag = (key: GuestTextKey, isOn: boolean) => `${g(key)}\u00a0${isOn ? '✓' : '—'}`;
  // A null id means that the link is not tied to one floor or room, and reads as any. An id that
  // is set is shown as the id itself, since no name is looked up.
  const place = (key: GuestTextKey, id: string | null) => `${g(key)}: ${id ?? g('scopeAny')}`;
  // Chat members are given as a number, not by name. For `maxUses`, `??` replaces just a missing
  // limit, so a limit of 0 would still be shown as 0.
  return [
    {
      label: g('scopeWorld'),
      value: joined(place('scopeFloor', scope.floorId), place('scopeRoom', scope.roomId)),
    },
    {
      label: g('chat'),
      value: joined(flag('chatHost', chat.host), `${g('chatMembers')} ${chat.members.length}`),
    },
    {
      label: g('meetings'),
      value: joined(
        flag('meetingJoin', meetings.join),
        flag('meetingCamera', meetings.camera),
        flag('meetingMicrophone', meetings.microphone),
        flag('meetingScreen', meetings.screenShare),
        flag('meetingChat', meetings.meetingChat),
        flag('meetingFiles', meetings.temporaryFiles),
      ),
    },
    {
      label: g('world'),
      value: joined(
        flag('worldPresence', world.spatialPresence),
        flag('worldInteract', world.interact),
        flag('worldFloors', world.moveBetweenAllowedFloors),
      ),
    },
    {
      label: g('validity'),
      value: joined(
        `${g('maxUses')}: ${validity.maxUses ?? g('maxUsesAny')}`,
        validity.approvalRequired && g('approvalRequired'),
      ),
    },
  ];
}
