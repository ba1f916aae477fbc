/*
 * Lists the offices with a button to enter each, and offers to add one in the card's header.
 * Entering goes through the workspace, and a new office is entered as soon as the list has been
 * told to reload, without waiting for the reload to finish.
 */
import { ListEntry } from '#core/kit/lists/list-entry.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { AddOfficeButton } from '#entry/offices/add-office-button.tsx';
import type { WorldsSource } from '#home/home-sources.ts';
import { useHomeText } from '#home/home-texts.ts';
import { HomeCard, Rows } from './home-card.tsx';

export function WorldsCard({ worlds }: { worlds: WorldsSource }) {
  const { h } = useHomeText();
  const { organizationId, membership, openWorld, shared } = useWorkspace();
  function enterNew(worldId: string): void {
    // The frame's reload goes first because the list may come from the frame. In that case the
    // card's own source is switched off, and reloading it would fetch nothing.
    (shared?.reloadWorlds ?? worlds.reload)();
    openWorld(worldId);
  }
  const add = (
    <AddOfficeButton organizationId={organizationId} membership={membership} onCreated={enterNew} />
  );
  return (
    <HomeCard title={h('worlds')} className="ws-worlds" action={add} source={worlds}>
      {(all) => (
        <Rows of={all} empty={<EmptyState title={h('worldUnavailableTitle')} />}>
          {({ id, name }) => (
            <li key={id}>
              <ListEntry title={name} />
              <SecondaryButton size="sm" aria-description={name} onClick={() => openWorld(id)}>
                {h('enterWorld')}
              </SecondaryButton>
            </li>
          )}
        </Rows>
      )}
    </HomeCard>
  );
}
