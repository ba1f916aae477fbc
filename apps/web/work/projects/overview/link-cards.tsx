/*
 * Shows what a project is tied to outside its tasks: a customer and deal, a room in a world, and
 * meetings. Each card reads its links from the project detail it is given and loads nothing
 * itself. Permissions decide which ways out are offered, while names that did arrive are shown
 * regardless.
 */
import { Building2, DoorOpen, Handshake, Video } from 'lucide-react';
import { DealChip } from '#business/customers/customer-chips.tsx';
import type { WorkProjectDetail } from '#contracts/work/work.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card, CardLink } from '#core/kit/page/card.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { recordPath } from '#rules/records/record-paths.ts';
import { useWorkPermissions } from '#work/model/work-hooks.ts';
import { useProjectText } from '#work/texts/project-texts.ts';

/**
 * Customer and deal are independent, so either can stand alone. When both are missing, the crm
 * right picks the wording: a member with it reads that nothing is linked, one without it that
 * links may be hidden. The customer opens through the workspace's go, as its record lies outside
 * the work pages.
 */
export function BusinessCard({ p: { customer, deal } }: { p: WorkProjectDetail }) {
  const { w } = useProjectText();
  const { go } = useWorkspace();
  const { crm } = useWorkPermissions();
  return (
    <Card title={w('linkedBusiness')}>
      <div className="wk-stack">
        {customer && (
          <div className="wk-line">
            <Building2 />
            <LinkedName label={w('customer')} name={customer.name} />
            {crm && (
              <CardLink onClick={() => go(recordPath('customers', customer.id))}>
                {w('openCrm')}
              </CardLink>
            )}
          </div>
        )}
        {deal && (
          <div className="wk-line">
            <Handshake />
            <LinkedName label={w('deal')} name={deal.name} />
            <DealChip status={deal.status} />
          </div>
        )}
        {!customer && !deal && (
          <p className="app-note">{w(crm ? 'noLinkedBusiness' : 'linkedBusinessHidden')}</p>
        )}
      </div>
    </Card>
  );
}

/**
 * The direction follows the name's own letters, so an Arabic name reads correctly in an English
 * page and the reverse.
 */
function LinkedName({ label, name }: { label: string; name: string }) {
  return (
    <span className="wk-named">
      <small className="app-note">{label}</small>
      <strong dir="auto">{name}</strong>
    </span>
  );
}

/**
 * The Arabic name is used only when the language is Arabic and that name is not empty; otherwise
 * roomName stands in. The room id is encoded because it sits in a query: "a&b" becomes "a%26b" and
 * stays one value.
 */
export function RoomCard({ p: { room } }: { p: WorkProjectDetail }) {
  const { w, language } = useProjectText();
  const { openWorld } = useWorkspace();
  const mayJoin = useWorkPermissions().has('world.join');
  return (
    <Card title={w('projectRoom')}>
      {room ? (
        <div className="wk-stack wk-room-link">
          <p>
            <bdi>{(language === 'ar' && room.roomNameAr) || room.roomName}</bdi>
            <span className="app-lead">
              {' · '}
              <bdi>{room.worldName}</bdi>
            </span>
          </p>
          {mayJoin && (
            <SecondaryButton
              size="sm"
              icon={<DoorOpen />}
              onClick={() => openWorld(`${room.worldId}?room=${encodeURIComponent(room.roomId)}`)}
            >
              {w('goToProjectRoom')}
            </SecondaryButton>
          )}
        </div>
      ) : (
        <p className="app-note">{w('noProjectRoom')}</p>
      )}
    </Card>
  );
}

/**
 * Without meetings the whole card is left out, unlike the other two, which say that nothing is
 * linked. The text hook must stay above this early return, since React needs the same hooks in
 * each render.
 */
export function MeetingsCard({ p: { meetings } }: { p: WorkProjectDetail }) {
  const { w } = useProjectText();
  if (meetings.length === 0) return null;
  return (
    <Card title={w('linkedMeetings')}>
      <ul className="wk-stack">
        {meetings.map(({ id, name }) => (
          <li key={id} className="wk-line">
            <Video />
            <bdi>{name}</bdi>
          </li>
        ))}
      </ul>
    </Card>
  );
}
