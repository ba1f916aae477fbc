/*
 * Shows the card of one office character: its name, a note that it is no real person and the room
 * it belongs to. In a demo the card also has a button, labelled with the room's name, that takes
 * the viewer there. The button leaves the card open, as its handler only calls the engine.
 */
import { OverlayAvatar } from '#core/kit/overlay/avatar.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { useLanguage } from '#core/preferences/preferences.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import type { WorldEntity } from '#rules/office/world-document.ts';
import { WorldDialog } from '#world/dialog.tsx';
import { roomName } from '#world/page/labels.ts';
import { closeModal } from '#world/page/navigation/destinations.ts';
import { useRoom } from '#world/page/office-lookups.ts';
import { useWorldClient, useWorldSession } from '#world/state/world-contexts.ts';
import { PEOPLE_TEXTS } from './people-texts.ts';

export function HostProfile({ host }: { host: WorldEntity }) {
  const language = useLanguage();
  const text = useTexts(PEOPLE_TEXTS);
  const engine = useWorldClient();
  // Sessions in other modes see the room's name but get no button to jump there.
  const isDemo = useWorldSession().mode === 'demo';
  // Both the room line and the button hang on this lookup. The button passes on the id of the room
  // that was found, so teleportToRoom is not called for a roomId without a room.
  const room = useRoom(host.roomId);
  return (
    <WorldDialog
      size="sm"
      title={<bdi>{host.name}</bdi>}
      subtitle={text('hostBadge')}
      onClose={closeModal}
    >
      <div className="velkari-stack">
        <div className="velkari-row">
          <OverlayAvatar size="lg" name={host.name} seed={host.id} />
          <p>
            <b>
              <bdi>{host.name}</bdi>
            </b>
            <small className="vk-note">{text('npcNote')}</small>
          </p>
        </div>
        {room && (
          <dl className="velkari-host-room">
            <dt>{text('roomLabel')}</dt>
            <dd dir="auto">{roomName(room, language)}</dd>
          </dl>
        )}
        {room && isDemo && (
          <PrimaryButton block onClick={() => engine.teleportToRoom(room.id)}>
            {roomName(room, language)}
          </PrimaryButton>
        )}
      </div>
    </WorldDialog>
  );
}
