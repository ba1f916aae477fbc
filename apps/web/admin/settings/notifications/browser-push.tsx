/*
 * Shows whether push is on in this browser and lets the user switch it. The state joins two
 * sources: what the browser reports, read on mount and again after a change, and what the service
 * knows, which arrives in `channel`. LOOKS turns the state into a chip, a tone and a note. The
 * switch itself runs inside onChange, so the preferences are loaded again once it is done.
 */
import { useEffect, useState } from 'react';
import { type SettingsKey, useSettingsText } from '#admin/settings-texts.ts';
import type { NotificationPreferences } from '#contracts/notifications/notification-preferences.ts';
import { logger } from '#core/kit/logger.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import {
  currentPushSubscription,
  disablePush,
  enablePush,
  pushPermission,
} from './push-subscription.ts';

/**
 * The keys double as the PushState type, so a state cannot exist without its look.
 */
const LOOKS = {
  notConfigured: { chip: 'notConfigured', tone: 'muted', note: 'npPushNotConfigured' },
  unsupported: { chip: 'npPushUnsupported', tone: 'muted', note: 'npPushUnsupportedHint' },
  denied: { chip: 'npPushBlocked', tone: 'warning', note: 'npPushBlockedHint' },
  on: { chip: 'on', tone: 'success', note: 'npPushHint' },
  off: { chip: 'npOff', tone: 'muted', note: 'npPushHint' },
} satisfies Record<string, { chip: SettingsKey; tone: Tone; note: SettingsKey }>;

type PushState = keyof typeof LOOKS;

interface BrowserPushProps {
  channel: NotificationPreferences['channels']['push'];
  busy: boolean;
  /** Runs a change, and then loads the preferences again. */
  onChange(change: () => Promise<void>): void;
}

export function BrowserPush({ channel, busy, onChange }: BrowserPushProps) {
  const { s } = useSettingsText();
  // Stands at 'off' until the first read has resolved.
  const [inBrowser, setInBrowser] = useState<PushState>('off');
  useEffect(() => {
    void readPushState().then(setInBrowser);
  }, []);
  // The browser's subscription may be that of somebody who was signed in here before.
  const own = inBrowser === 'on' && channel.subscriptions === 0 ? 'off' : inBrowser;
  // A service without push outranks whatever the browser reports, even 'denied'. Otherwise a
  // browser that is 'on' while the service counts 0 subscriptions ends up as 'off', and the button
  // offers to turn push on.
  const state = channel.configured ? own : 'notConfigured';
  const { chip, tone, note } = LOOKS[state];

  async function toggle() {
    if (state === 'on') await disablePush();
    else if (channel.publicKey && (await enablePush(channel.publicKey)) === 'unsupported') {
      // Leaves early, because the read below looks only at the permission and the subscription and
      // could replace this with 'off'.
      return setInBrowser('unsupported');
    }
    // Asks the browser again and does not assume success: the user may have refused the
    // permission, which then shows as 'denied'.
    setInBrowser(await readPushState());
  }

  return (
    <div className="st-stack">
      <div className="st-row">
        <h3>{s('npPushTitle')}</h3>
        <Chip tone={tone}>{s(chip)}</Chip>
      </div>
      <p className="app-note">{s(note, { count: channel.subscriptions })}</p>
      {(state === 'on' || state === 'off') && (
        <SecondaryButton disabled={busy} onClick={() => onChange(toggle)}>
          {s(state === 'on' ? 'npPushDisable' : 'npPushEnable')}
        </SecondaryButton>
      )}
    </div>
  );
}

/**
 * The permission comes first, so a browser without support or with a refusal is never asked for
 * its subscription.
 */
async function readPushState(): Promise<PushState> {
  const permission = pushPermission();
  if (permission === 'unsupported' || permission === 'denied') return permission;
  // A failed read is logged and not thrown, so the state still resolves and a finished toggle does
  // not count as failed.
  const subscription = await currentPushSubscription().catch((failure: unknown) =>
    logger.warn('The push subscription could not be read', failure),
  );
  return subscription ? 'on' : 'off';
}
