import { randomUUID } from 'node:crypto';
import { z } from 'zod';
import { visibleName } from '#contracts/names.ts';
import { mediaRoomsOf } from '#service/areas/media/media-rooms.ts';
import { issueGrant } from '#service/areas/media/passes.ts';
import { worldsOf } from '#service/areas/worlds/worlds.ts';
import type { Area } from '#service/frame/area.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict, Refusal } from '#service/frame/refusals.ts';
import { may, requires } from '#service/frame/route.ts';
import {
  isOpenTo,
  JOIN_PERMISSION,
  MEETING_TYPES,
  type Meeting,
  meetingFor,
  meetingRights,
  meetingRooms,
  meetingsOf,
} from './meetings.ts';

const MEETINGS = '/communications/meetings';

const NewMeeting = z
  .strictObject({
    title: visibleName({ max: 160 }),
    type: z.enum(MEETING_TYPES).default('instant'),
    worldId: z.string().optional(),
    roomId: z.string().min(1).max(160).optional(),
    invitees: z.array(z.uuid()).max(100).default([]),
    waitingRoom: z.boolean().default(true),
  })
  .refine(({ worldId, roomId }) => worldId || !roomId, 'Rooms belong to a world');

const ActionBody = z.object({ action: z.enum(['leave', 'end']) });

export const meetingsArea: Area = {
  name: 'meetings',
  mount(host) {
    const { company } = host;
    mediaRoomsOf(host).define(meetingRooms);

    company.get(MEETINGS, requires('communications.read'), (c) => {
      const { id } = c.var.account;
      const open = meetingsOf(c.var)
        .all()
        .filter((meeting) => isOpenTo(meeting, id));
      return c.json(open.map((meeting) => meetingFor(meeting, id)));
    });

    company.post(MEETINGS, requires('communications.create'), async (c) => {
      const { worldId, roomId = null, ...details } = NewMeeting.parse(await c.req.json());
      const meeting = meetingsOf(c.var).save({
        ...details,
        id: randomUUID(),
        status: 'waiting',
        worldId: worldId ? worldsOf(c.var).get(worldId).id : null,
        roomId,
        hostId: c.var.account.id,
        presentIds: [],
      });
      return c.json(meetingFor(meeting, c.var.account.id));
    });

    company.post(`${MEETINGS}/:id/join`, requires(JOIN_PERMISSION), (c) =>
      c.json(join(c.var, meetingsOf(c.var).get(c.req.param('id')))),
    );

    company.post(`${MEETINGS}/:id/action`, requires(JOIN_PERMISSION), async (c) => {
      const { action } = ActionBody.parse(await c.req.json());
      const meeting = meetingsOf(c.var).get(c.req.param('id'));
      const changed = action === 'end' ? end(c.var, meeting) : leave(c.var, meeting);
      return c.json(saveAndTell(c.var, changed));
    });
  },
};

function join(caller: MemberContext, meeting: Meeting) {
  const { id: identity, name } = caller.account;
  demandAccess(caller, meeting);
  if (meeting.status === 'ended') throw conflict('MEETING_ENDED', 'This meeting has ended.');
  const presentIds = [...new Set([...meeting.presentIds, identity])];
  const room = { kind: meetingRooms.name, subjectId: meeting.id };
  return {
    ...issueGrant(caller, { ...room, identity, name, credentialId: caller.session.id }),
    meeting: saveAndTell(caller, { ...meeting, status: 'active', presentIds }),
    grants: meetingRights(caller, identity),
  };
}

function leave(caller: MemberContext, meeting: Meeting): Meeting {
  demandAccess(caller, meeting);
  return { ...meeting, presentIds: meeting.presentIds.filter((id) => id !== caller.account.id) };
}

function end(caller: MemberContext, meeting: Meeting): Meeting {
  if (meeting.hostId !== caller.account.id && !may(caller, 'communications.meeting.moderate')) {
    throw new Refusal(403, 'HOST_REQUIRED', 'Only the host can do this.');
  }
  return { ...meeting, status: 'ended', presentIds: [] };
}

function demandAccess(caller: MemberContext, meeting: Meeting): void {
  if (isOpenTo(meeting, caller.account.id)) return;
  throw new Refusal(403, 'MEETING_ACCESS_DENIED', 'You are not invited to this meeting.');
}

/** Those in the meeting's room load it again, and whoever is no longer present is shown out. */
function saveAndTell(caller: MemberContext, meeting: Meeting) {
  const { organizationId, store, account } = caller;
  meetingsOf(caller).save(meeting);
  store.afterCommit(() => {
    const address = { organizationId, kind: meetingRooms.name, subjectId: meeting.id };
    const room = mediaRoomsOf(caller).find(address);
    room?.invalidate();
    room?.review();
  });
  return meetingFor(meeting, account.id);
}
