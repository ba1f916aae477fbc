/*
 * Lets the signed-in agent choose a status and shows the one in force. effectivePresence combines
 * the agent's entry in the looked-up list with the locally kept presence: the chosen status fills
 * the select, the effective one sets the dot, and a flag brings up the reconnecting note. A new
 * choice goes to the server, then to the local store, and finally makes the agent list stale.
 */
import type { ReactNode } from 'react';
import { AGENT_STATUSES, type AgentStatus } from '#contracts/support/support.ts';
import { useKeptFocus } from '#core/kit/forms/use-kept-focus.ts';
import { Select } from '#core/kit/page/fields.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import {
  effectivePresence,
  setAgentPresence,
  useAgentPresence,
} from '#core/support-presence/agent-presence.ts';
import { useSupportAction } from '#support/live/support-actions.ts';
import { invalidateSupportLookup, useSupportLookup } from '#support/live/support-lookups.ts';
import { SupportError } from '#support/parts/support-states.tsx';
import { useSupportApi } from '#support/support-api.ts';
import { useSupportText } from '#support/support-texts.ts';
import { AgentPhotoButton } from './agent-photo-button.tsx';

/** The children stand at the end of the choice's line. */
export function AgentPresencePicker({
  compact,
  children,
}: {
  /**
   * Takes the label out of view. It is hidden from screen readers either way, because the select
   * carries the same text as its own label.
   */
  compact?: boolean;
  children?: ReactNode;
}) {
  const { s } = useSupportText();
  const { organizationId, me } = useWorkspace();
  const api = useSupportApi();
  const agents = useSupportLookup('agents');
  const { run, busy, error } = useSupportAction();
  const keptFocus = useKeptFocus(busy);
  const own = agents.data?.find(({ userId }) => userId === me.user.id);
  const local = useAgentPresence(organizationId, me.user.id);
  const { chosen, effective, reconnecting } = effectivePresence(own, local, Date.now());
  // True only while there is no list at all, so a reload does not block the select. The photo
  // button waits for it too and does not start out as if there were no photo.
  const isLoading = agents.state === 'loading' && !agents.data;
  // Used for the photo as well as the status, since both are read from the agent list.
  const forgetAgents = () => invalidateSupportLookup(organizationId, 'agents');

  const choose = (status: AgentStatus) =>
    run(async () => {
      // Awaited first: if the request fails, the lines below do not run and the local status stays
      // as it was.
      await api.setPresence(status);
      setAgentPresence(organizationId, me.user.id, status);
      forgetAgents();
    });

  return (
    <>
      <span className={compact ? 'vk-visually-hidden' : 'sup-presence-label'} aria-hidden="true">
        {s('ibPresence')}
      </span>
      <div className="sup-presence" {...keptFocus}>
        {!isLoading && (
          <AgentPhotoButton photoUrl={own?.photoUrl ?? null} onChanged={forgetAgents} />
        )}
        <i className="vk-dot" data-status={effective} />
        <Select
          actsAtOnce
          size="sm"
          label={s('ibPresence')}
          value={chosen as AgentStatus}
          options={AGENT_STATUSES.map((value) => ({ value, label: s(`ag_${value}`) }))}
          disabled={busy || isLoading}
          onChange={choose}
        />
        {children}
      </div>
      {reconnecting && (
        <p className="app-note" role="status">
          {s('ibPresenceReconnecting')}
        </p>
      )}
      <SupportError error={error} />
    </>
  );
}
