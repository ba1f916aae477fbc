/*
 * Offers the member an office to enter, with the other ones as smaller buttons beneath it. The
 * list of offices comes from the workspace's shared data if there is any and is otherwise loaded
 * here; either way it reaches the same component, which picks the one to offer. That component
 * then shows an empty state, placeholder lines or the invitation, whose buttons hand an office id
 * to openWorld.
 */
import { DoorOpen } from 'lucide-react';
import type { WorldRow } from '#contracts/worlds.ts';
import { worldToOffer } from '#core/dashboard/company-paths.ts';
import { useWorlds } from '#core/dashboard/use-worlds.ts';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState, SkeletonLines } from '#core/kit/page/states.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { HOME_TEXTS } from './home-texts.ts';
import { OfficeDrawing } from './office-drawing.tsx';

/** The dashboard has the list already; the office's sheet does not. */
export function OfficeCard() {
  // The choice is between two components rather than two values because a hook may not be called
  // conditionally: useWorlds runs just when OwnOffices is mounted.
  const { shared } = useWorkspace();
  return shared ? <Offices worlds={shared.worlds} /> : <OwnOffices />;
}

function OwnOffices() {
  return <Offices worlds={useWorlds(useWorkspace().membership).worlds} />;
}

function Offices({ worlds }: { worlds: readonly WorldRow[] | null }) {
  const text = useTexts(HOME_TEXTS);
  const offered = worldToOffer(worlds, useWorkspace().me);
  // A null list gives undefined here, not 0, so it passes on to the skeleton below instead of
  // claiming that there is no office.
  if (worlds?.length === 0) {
    return (
      <Card>
        <EmptyState title={text('noOffice')} lead={text('noOfficeLead')} />
      </Card>
    );
  }
  // The other offices are filtered by object identity, so a copy of the offered world, even with
  // the same id, would be listed a second time.
  return (
    <Card flush className="ws-office">
      <div className="ws-office-text">
        {worlds && offered ? (
          <Invitation world={offered} others={worlds.filter((world) => world !== offered)} />
        ) : (
          <SkeletonLines rows={3} />
        )}
      </div>
      <OfficeDrawing />
    </Card>
  );
}

/**
 * The main button reads 'returnToWorld' if this is the world the member was in last, and
 * 'enterWorld' otherwise.
 */
function Invitation({ world, others }: { world: WorldRow; others: readonly WorldRow[] }) {
  const { t } = useText();
  const text = useTexts(HOME_TEXTS);
  const { me, membership, openWorld } = useWorkspace();
  return (
    <>
      <span className="app-eyebrow">
        <bdi>{membership.name}</bdi>
      </span>
      <h2>
        <bdi>{world.name}</bdi>
      </h2>
      <p>{text('officeLead')}</p>
      <PrimaryButton size="lg" icon={<DoorOpen />} onClick={() => openWorld(world.id)}>
        {t(world.id === me.lastWorldId ? 'returnToWorld' : 'enterWorld')}
      </PrimaryButton>
      {others.length > 0 && (
        <div className="ws-other-offices">
          <span className="app-note">{text('otherOffices')}</span>
          {others.map(({ id, name }) => (
            <SecondaryButton key={id} size="sm" onClick={() => openWorld(id)}>
              {name}
            </SecondaryButton>
          ))}
        </div>
      )}
    </>
  );
}
