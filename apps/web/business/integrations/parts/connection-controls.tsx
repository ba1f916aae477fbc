/*
 * Supplies what a list of connections needs to act on one of them: its account name, its menu
 * items and the question before disconnecting. All actions go through the caller's runner and then
 * report back by `onChanged`, so the caller can load the list again. The caller must also render
 * the returned `dialog`, or choosing to disconnect would show nothing.
 */
import { useState } from 'react';
import { useIntegrationsApi } from '#business/integrations/integration-hooks.ts';
import { useIntegrationText } from '#business/integrations/integration-texts.ts';
import type { IntegrationConnection } from '#contracts/integrations/integrations.ts';
import type { ActionRunner } from '#core/async/use-action.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import type { MenuItem } from '#core/kit/menus/menu.tsx';

/**
 * Uses `||`, so an empty label falls back to the provider's name as well.
 */
export function AccountLabel({ connection }: { connection: IntegrationConnection }) {
  const { ti } = useIntegrationText();
  return <bdi dir="ltr">{connection.accountLabel || ti(`p_${connection.provider}`)}</bdi>;
}

export type ConnectionControls = ReturnType<typeof useConnectionControls>;

/** The items of a connection's menu, and the dialog that asks before disconnecting. */
export function useConnectionControls(runner: ActionRunner, onChanged: () => void) {
  const { ti } = useIntegrationText();
  const { connections } = useIntegrationsApi();
  // The connection being asked about, as it was when the menu item was chosen. Null means that no
  // dialog is open.
  const [leaving, setLeaving] = useState<IntegrationConnection | null>(null);

  function checkItem({ id }: IntegrationConnection): MenuItem {
    // Holds the id because connections share the runner: only the one being checked reads as
    // `checking`.
    const key = `check:${id}`;
    return {
      key: 'check',
      label: ti(runner.busyKey === key ? 'checking' : 'check'),
      onSelect: () => runner.run(() => connections.check(id), { key }).then(onChanged),
    };
  }

  function pauseItem({ id, state }: IntegrationConnection): MenuItem {
    // Only a pause by the company counts as paused here. The call gets the opposite of it: `false`
    // for a paused connection, `true` for a running one.
    const isPaused = state === 'paused_by_company';
    return {
      key: 'pause',
      label: ti(isPaused ? 'resume' : 'pause'),
      onSelect: () => runner.run(() => connections.pause(id, !isPaused)).then(onChanged),
    };
  }

  function disconnectItems(connection: IntegrationConnection): MenuItem[] {
    // The dialog shows the runner's error, so one left by an earlier action is cleared before it
    // opens.
    const ask = () => {
      runner.clear();
      setLeaving(connection);
    };
    return [
      { key: 'separator', separator: true },
      { key: 'disconnect', label: ti('disconnect'), tone: 'danger', onSelect: ask },
    ];
  }

  async function disconnect(id: string) {
    const isDone = await runner.run(() => connections.disconnect(id), {
      key: 'disconnect',
      notice: ti('disconnectDone'),
    });
    // After a failure the dialog stays open and shows the error.
    if (!isDone) return;
    setLeaving(null);
    onChanged();
  }

  const dialog = leaving && (
    <ConfirmDialog
      danger
      title={ti('disconnectTitle', {
        account: leaving.accountLabel || ti(`p_${leaving.provider}`),
      })}
      lead={ti('disconnectBody', { n: leaving.dependents })}
      confirm={ti('disconnect')}
      cancel={ti('cancel')}
      busy={runner.busyKey === 'disconnect'}
      error={runner.error}
      onConfirm={() => disconnect(leaving.id)}
      onClose={() => setLeaving(null)}
    />
  );

  return { checkItem, pauseItem, disconnectItems, dialog };
}
