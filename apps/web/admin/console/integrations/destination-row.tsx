/*
 * Shows one destination as a list row with its facts, its connection state and, for those who may
 * manage it, a test button and a menu. Testing, pausing and resuming run straight from here
 * through the runner passed in by the parent, and then report back through onChanged. Editing,
 * recent deliveries and removal are only requested through onShow, and the parent opens the
 * dialog. Only the last test result is kept in the row itself.
 */
import { History, Pause, Pencil, Play, Trash2 } from 'lucide-react';
import { useState } from 'react';
import { NameCell } from '#admin/console/console-parts.tsx';
import {
  useIntegrationDateTime,
  useIntegrationsApi,
} from '#business/integrations/integration-hooks.ts';
import { ConnectionStateChip, LastError } from '#business/integrations/integration-kit.tsx';
import { INTEGRATION_TEXTS, useIntegrationText } from '#business/integrations/integration-texts.ts';
import type {
  ChannelDestination,
  DestinationTestResult,
} from '#contracts/integrations/destinations.ts';
import type { ActionRunner } from '#core/async/use-action.ts';
import { type MenuItem, OverflowMenu } from '#core/kit/menus/menu.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useWords } from '#core/texts/use-texts.ts';

export type DestinationDialog = 'edit' | 'recent' | 'remove';

interface DestinationRowProps {
  destination: ChannelDestination;
  canManage: boolean;
  /**
   * Shared by all rows of the list, so a key used with it has to tell the rows apart.
   */
  runner: ActionRunner;
  onChanged(): void;
  onShow(dialog: DestinationDialog): void;
}

export function DestinationRow(props: DestinationRowProps) {
  const { destination, canManage, runner, onChanged } = props;
  const { id, name, channelLabel, endpointHost, status, state, lastErrorCode } = destination;
  const { ti } = useIntegrationText();
  const word = useWords(INTEGRATION_TEXTS);
  const api = useIntegrationsApi().destinations;
  const dateTime = useIntegrationDateTime();
  // A result says nothing about the settings that were saved after it.
  const [tested, setTested] = useState<DestinationTestResult & { version: number }>();
  // The id is part of the key, so a running test disables the button of its own row and not that
  // of its neighbours.
  const isTesting = runner.busyKey === `test:${id}`;

  // The previous result is cleared first, so it cannot pass for the new one while the test runs or
  // after it fails. A run without a result stops here and does not call onChanged. The version is
  // the one from the render in which the button was clicked: if version 4 is tested and version 5
  // is saved meanwhile, the result is stamped 4 and the row does not show it.
  async function test() {
    setTested(undefined);
    const result = await runner.run(() => api.test(id), { key: `test:${id}` });
    if (!result) return;
    setTested({ ...result, version: destination.version });
    onChanged();
  }

  return (
    <li>
      <NameCell name={name}>
        <span>
          {channelLabel && (
            <>
              <bdi>{channelLabel}</bdi> ·{' '}
            </>
          )}
          <bdi dir="ltr">{endpointHost}</bdi> · {word('cs_', status)}
        </span>
        <span>
          {`${ti('lastSuccess')}: ${dateTime(destination.lastAcceptedAt, ti('never'))}`}
          {state !== 'connected' && <LastError code={lastErrorCode} />}
        </span>
        {status === 'error' && <span>{ti('stoppedHint')}</span>}
        {tested?.version === destination.version && (
          <span role="status">
            {word('t_', tested.outcome, { code: tested.errorCode ?? tested.statusCode })}
          </span>
        )}
      </NameCell>
      {/* biome-ignore lint/a11y/useSemanticElements: a fieldset would bring its own layout */}
      <div className="st-actions" role="group" aria-label={name}>
        <ConnectionStateChip state={state} />
        {canManage && (
          <>
            <SecondaryButton
              size="sm"
              disabled={isTesting || state === 'paused_by_platform'}
              onClick={test}
            >
              {ti(isTesting ? 'testing' : 'test')}
            </SecondaryButton>
            <DestinationMenu {...props} />
          </>
        )}
      </div>
    </li>
  );
}

/**
 * The chosen action serves as menu key, label and name of the API method, so the three have to
 * stay the same word. Every status other than 'paused' gives 'pause', which is enabled for
 * 'active' alone: a destination in 'error' therefore shows a disabled pause and no resume.
 */
function DestinationMenu({ destination, runner, onChanged, onShow }: DestinationRowProps) {
  const { ti } = useIntegrationText();
  const api = useIntegrationsApi().destinations;
  const change = destination.status === 'paused' ? 'resume' : 'pause';
  const items: MenuItem[] = [
    { key: 'edit', label: ti('manage'), icon: <Pencil />, onSelect: () => onShow('edit') },
    { key: 'recent', label: ti('recent'), icon: <History />, onSelect: () => onShow('recent') },
    {
      key: change,
      label: ti(change),
      icon: change === 'resume' ? <Play /> : <Pause />,
      disabled: change === 'pause' && destination.status !== 'active',
      // Runs without a key of its own, and calls onChanged without looking at the result.
      onSelect: () => runner.run(() => api[change](destination.id)).then(onChanged),
    },
    { key: 'line', separator: true },
    {
      key: 'remove',
      label: ti('removeChannel'),
      icon: <Trash2 />,
      tone: 'danger',
      // Nothing is removed yet; the parent asks for confirmation first.
      onSelect: () => onShow('remove'),
    },
  ];
  return <OverflowMenu label={ti('manage')} items={items} />;
}
