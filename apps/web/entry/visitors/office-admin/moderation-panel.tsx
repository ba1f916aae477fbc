/*
 * Shows who is inside the office and lets staff act on it: mute, remove or ban a visitor, pause
 * voice, lift a ban. useModeration loads activity and bans and sends every action through one
 * useAction, so they share a busy flag, an error and a reload of both lists. Whether voice is
 * paused comes from the settings in the props instead, which is why a pause is followed by
 * onChanged. Banning, pausing and the list of bans are offered only to those who can manage
 * visitors.
 */
import { Bot, CalendarDays, DoorOpen, MessagesSquare, Mic, MicOff, Users } from 'lucide-react';
import type {
  OfficeActivity,
  OfficeBan,
  OfficeSettingsRecord,
  VisitorInside,
} from '#contracts/visitors/office-admin.ts';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useKeptText } from '#core/kit/forms/use-kept-text.ts';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card, StatCard } from '#core/kit/page/card.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useCanManageVisitors, useVisitorsApi } from '#entry/visitors/kit/visitors-hooks.ts';
import { ConfirmButton, CountValue } from '#entry/visitors/kit/visitors-parts.tsx';
import { useOfficeAdminText } from '#entry/visitors/office-admin-texts.ts';
import { BansTable, ConversationsTable, InsideTable } from './moderation-tables.tsx';

/**
 * Sent with each ban made here; the panel offers no other length.
 */
const BAN_HOURS = 24;
/**
 * Compared with the trimmed text: three spaces count as 0 characters and keep the pause button
 * disabled, while "abc" is just long enough.
 */
const SHORTEST_REASON = 3;

interface OfficeModerationPanelProps {
  settings: OfficeSettingsRecord;
  onChanged(): void;
}

export function OfficeModerationPanel({ settings, onChanged }: OfficeModerationPanelProps) {
  const { t } = useOfficeAdminText();
  const canManage = useCanManageVisitors();
  // The raw text stays in the input so that a space can be typed between words. The trimmed copy
  // is what gets measured and sent, both for a pause and for a ban.
  const [typed, setTyped] = useKeptText('moderation-reason');
  const reason = typed.trim();
  const { activity, bans, busy, error, mute, remove, pause, lift } = useModeration(canManage);
  // Only the presence of the timestamp matters. The button asks for the opposite state, so a
  // paused office is offered to resume.
  const isPaused = Boolean(settings.visitorVoicePausedAt);

  // Muting acts on the click, while removing and banning go through ConfirmButton. A ban is
  // offered for walk-ins only and uses the same remove call, with ban, hours and reason in the
  // body where a plain removal sends an empty one.
  const rowActions = (visitor: VisitorInside) => (
    <>
      <SecondaryButton
        size="sm"
        icon={visitor.muted ? <Mic /> : <MicOff />}
        onClick={() => mute(visitor)}
      >
        {t(visitor.muted ? 'unmute' : 'mute')}
      </SecondaryButton>
      <ConfirmButton
        label={t('remove')}
        question={`${t('remove')}: ${visitor.name}`}
        onConfirm={() => remove(visitor, {})}
      />
      {canManage && visitor.walkIn && (
        <ConfirmButton
          variant="danger"
          label={t('ban')}
          question={`${t('ban')}: ${visitor.name}`}
          onConfirm={() => remove(visitor, { ban: true, hours: BAN_HOURS, reason })}
        />
      )}
    </>
  );

  return (
    <div className="vs-stack">
      <InlineError error={error} />
      <ResourceView resource={activity} keep>
        {(loaded) => (
          <>
            <Counters activity={loaded} />
            <InsideTable
              visitors={loaded.visitors}
              worldId={settings.worldId}
              rowActions={rowActions}
            />
            <ConversationsTable conversations={loaded.recent} />
          </>
        )}
      </ResourceView>
      {canManage && (
        <>
          <Card title={t('voicePause')}>
            <div className="vs-stack">
              {isPaused && <p role="status">{t('voicePausedSince')}</p>}
              <Field label={t('pauseReason')}>
                <TextInput maxLength={300} value={typed} onChange={setTyped} />
              </Field>
              <Button
                variant={isPaused ? 'primary' : 'secondary'}
                disabled={busy || reason.length < SHORTEST_REASON}
                onClick={() => pause(!isPaused, reason).then(onChanged)}
              >
                {t(isPaused ? 'voiceResume' : 'voicePause')}
              </Button>
            </div>
          </Card>
          <BansTable bans={bans} onLift={lift} />
        </>
      )}
    </div>
  );
}

function useModeration(canManage: boolean) {
  const visitors = useVisitorsApi();
  const activity = useResource(() => visitors.officeActivity(), [visitors]);
  // Without the right to manage, this resolves to an empty list and does not ask the API.
  // canManage is a dependency so that the list is loaded again when the right changes.
  const bans = useResource(
    async () => (canManage ? (await visitors.bans()).bans : []),
    [visitors, canManage],
  );
  const { run, busy, error } = useAction({
    // A ban can change both who is inside and who is banned, so the two lists are refreshed
    // together.
    reload() {
      activity.reload();
      bans.reload();
    },
  });
  return {
    activity,
    bans,
    busy,
    error,
    // Sends the opposite of the state last loaded: a visitor with muted false is sent true.
    mute: ({ visitId, muted }: VisitorInside) => run(() => visitors.muteVisit(visitId, !muted)),
    remove: ({ visitId }: VisitorInside, body: Parameters<typeof visitors.removeVisit>[1]) =>
      run(() => visitors.removeVisit(visitId, body)),
    pause: (paused: boolean, reason: string) =>
      run(() => visitors.pauseVisitorVoice(paused, reason)),
    lift: ({ id }: OfficeBan) => run(() => visitors.liftBan(id)),
  };
}

function Counters({ activity: { insideNow, today } }: { activity: OfficeActivity }) {
  const { t } = useOfficeAdminText();
  // Each entry holds a text key, a count and an icon. The const assertion keeps the keys literal
  // for t, and each key also serves as the React key, so it has to be unique.
  const counters = [
    ['insideNow', insideNow, Users],
    ['walkInsToday', today.walk_ins, DoorOpen],
    ['deskToday', today.desk, MessagesSquare],
    ['aiToday', today.ai, Bot],
    ['eventsToday', today.events, CalendarDays],
  ] as const;
  return (
    <div className="app-stats">
      {counters.map(([label, count, Icon]) => (
        <StatCard
          key={label}
          icon={<Icon />}
          label={t(label)}
          value={<CountValue value={count} />}
        />
      ))}
    </div>
  );
}
