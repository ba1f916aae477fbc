import { useEffect } from 'react';
import { closeModal } from '#world/page/navigation/destinations.ts';
import { useEntity } from '#world/page/office-lookups.ts';
import type { OverlayProps } from '#world/page/overlays/overlays.tsx';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { HostProfile } from './host-profile.tsx';
import { PeopleList } from './people-list.tsx';
import { ScreenDialog } from './screen-dialog.tsx';
import '#world/company/dialog-rows.css';
import './people-dialog.css';

/** Who is here, a host's card, or what a screen shows. */
export function PeopleDialog({ modal, detailId }: OverlayProps['people']) {
  const world = worldUiStore((ui) => ui.world);
  const entity = useEntity(detailId);
  const isOnTop = worldUiStore((ui) => ui.modal === modal);
  const isSpare = modal !== 'people' && !entity && isOnTop;

  // Nobody can walk while a modal is set, so one that shows nothing must not stay.
  useEffect(() => {
    if (isSpare) closeModal();
  }, [isSpare]);

  if (!world) return null;
  if (modal === 'people') return <PeopleList />;
  if (!entity) return null;
  return modal === 'screen' ? (
    <ScreenDialog world={world} screen={entity} />
  ) : (
    <HostProfile host={entity} />
  );
}
