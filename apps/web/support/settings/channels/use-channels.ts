/*
 * Holds the state and requests behind the channels page. The list is loaded here, and one shared
 * action runs each change, with a key that tells the rows which control is busy. Changes do not
 * edit the loaded list; they reload it when done. Test results and the channel about to be
 * disconnected are kept beside it as local state.
 */
import { useState } from 'react';
import type { ChannelTestResult } from '#contracts/support/channel-calls.ts';
import type { SupportChannel } from '#contracts/support/desk-setup.ts';
import { openLinkInDesktop } from '#core/desktop/desktop-links.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { NO_LOOKUPS, useSupportSettingsLookups } from '#support/settings/kit/settings-lookups.ts';
import { useSettingsAction } from '#support/settings/kit/use-settings-action.ts';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { useSupportApi } from '#support/support-api.ts';
import { supportAreaPath } from '#support/support-links.ts';
import { isAuthorizationAddress } from './channel-rules.ts';

export type Channels = ReturnType<typeof useChannels>;

export function useChannels() {
  const { sa } = useSupportAdminText();
  const { organizationId } = useWorkspace();
  const api = useSupportApi().channels;
  const list = useResource(() => api.list(), [api]);
  const availability = useResource(() => api.availability(), [api]).data;
  // Until the lookups have loaded, the empty set stands in, so the selects always get a list.
  const { inboxes } = useSupportSettingsLookups().data ?? NO_LOOKUPS;
  const action = useSettingsAction();
  const [results, setResults] = useState<Record<string, ChannelTestResult>>({});
  const [leaving, setLeaving] = useState<SupportChannel | null>(null);

  async function connectMeta() {
    // Meta would return to the system's browser, so the trip has to begin there, signed in.
    if (openLinkInDesktop(supportAreaPath(organizationId, 'settings/channels'))) {
      return action.run(async () => {}, { notice: sa('metaInBrowser') });
    }
    const started = await action.run(() => api.metaStart(), { key: 'meta' });
    if (!started) return;
    // The address comes from the server's answer and is checked before the page leaves for it. One
    // that is refused becomes an error on the page.
    if (isAuthorizationAddress(started.url)) location.assign(started.url);
    else action.setError({ message: sa('metaUnsafeAddress') });
  }

  function test({ id }: SupportChannel) {
    void action.run(() => api.test(id), {
      key: `test:${id}`,
      // Merges into the latest map, so results of other channels stay and a repeated test replaces
      // its own. The reload picks up what the test changed on the server.
      onDone(result) {
        setResults((before) => ({ ...before, [id]: result }));
        list.reload();
      },
    });
  }

  // Sends the version the row was drawn with. The reload follows a failure too, so the select
  // returns to the stored inbox and the next try carries the current version.
  async function move({ id, version }: SupportChannel, inboxId: string | null) {
    await action.run(() => api.update(id, { version, inboxId }), {
      key: `inbox:${id}`,
      notice: sa('saved'),
    });
    list.reload();
  }

  function askToDisconnect(channel: SupportChannel | null) {
    // The action is shared, so without this an earlier failure, say of a test, would appear inside
    // the newly opened dialog.
    action.clear();
    setLeaving(channel);
  }

  async function disconnect({ id }: SupportChannel) {
    const options = { key: 'disconnect', notice: sa('disconnected') };
    // On failure "leaving" stays set, which keeps the dialog open with its error and lets the user
    // retry.
    if (!(await action.run(() => api.disconnect(id), options))) return;
    setLeaving(null);
    list.reload();
  }

  // Given to the dialogs, which have actions of their own, so that their late failures reach the
  // page's action.
  function reportLate(failure: unknown) {
    action.reportLate(failure);
    list.reload();
  }

  return {
    list,
    availability,
    inboxes,
    action,
    results,
    leaving,
    connectMeta,
    test,
    move,
    askToDisconnect,
    disconnect,
    reportLate,
  };
}
