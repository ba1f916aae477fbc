/*
 * Works out where the AI agents stand or sit in a live office. Ailune gets a spot near the
 * entrance, and each employee the desk that was assigned, provided that it is in this office.
 * agentsIn gives the full list, while settleAgents hands the live room only those who belong
 * there. Places are computed from the office's layout on each call, so a changed layout takes
 * effect at the next one.
 */
import {
  type AiDesk,
  DEFAULT_AI_AVATAR,
  type OfficeAgent,
} from '#contracts/assistant/ai-employees.ts';
import { toDegrees, toRadians } from '#rules/office/geometry/plane.ts';
import { companiesIn } from '#service/directory/companies.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import type { LiveRoom } from '#service/live/live-room.ts';
import type { OfficeLayout } from '#service/live/rules/office-layout.ts';
import { seatedPose } from '#service/live/rules/sitting-down.ts';
import type { Destination } from '#service/live/rules/walk-plans.ts';
import { AILUNE, takesCalls } from './agents.ts';
import { employedAiOf, presenceOf } from './ai-employees.ts';
import { isAssistantOn } from './assistant-settings.ts';

/** In sight of whoever arrives, yet too far for her bubble to open by itself. */
const AILUNE_DISTANCES_M = [4.5, 3.5];
/**
 * Tried in this order: straight ahead, then ever further to either side, and behind the entrance
 * last. All ten turns are tried at 4.5 metres before the first at 3.5.
 */
const AILUNE_TURNS = [0, 25, -25, 50, -50, 90, -90, 135, -135, 180];

/** Ailune is at home in the company's main office, and visits the others for check-ins. */
export function agentsIn(company: CompanyContext, room: LiveRoom): OfficeAgent[] {
  const employees = employeesIn(company, room.layout);
  // A walk plan in this room means that she is visiting, even though her home is elsewhere.
  const isHere = isMainOffice(company, room) || room.walkPlans.has(AILUNE.id);
  return isHere ? [...ailuneIn(company, room.layout), ...employees] : employees;
}

/** Tells the live office where everybody belongs now. */
export function settleAgents(company: CompanyContext, room: LiveRoom): void {
  // During a visit agentsIn lists her here too. Leaving her out keeps the visited office from
  // being recorded as the place where she belongs.
  const residents = agentsIn(company, room).filter(
    ({ kind }) => kind !== 'assistant' || isMainOffice(company, room),
  );
  room.walkPlans.settle(
    new Map(
      residents.map(({ id, position, floorId, rotation, posture, deskEntityId }) => {
        // Somebody standing claims no seat, even with a desk of their own.
        const seatId = (posture === 'seated' && deskEntityId) || undefined;
        return [id, { position, floorId, rotation, seatId }];
      }),
    ),
  );
}

function isMainOffice(company: CompanyContext, { layout }: LiveRoom): boolean {
  const { defaultWorldId } = companiesIn(company).get(company.organizationId);
  return defaultWorldId === layout.document.worldId;
}

function ailuneIn(company: CompanyContext, layout: OfficeLayout): OfficeAgent[] {
  // False when the assistant is switched off and undefined when the office offers no place; both
  // lead to an empty list.
  const place = isAssistantOn(company) && placeAtEntrance(layout);
  if (!place) return [];
  const figure = { avatar: DEFAULT_AI_AVATAR, posture: 'standing', deskEntityId: null } as const;
  const { worldId } = layout.document;
  return [{ ...AILUNE, ...figure, ...place, worldId, title: '', status: 'online', voice: true }];
}

function employeesIn(company: CompanyContext, layout: OfficeLayout): OfficeAgent[] {
  return employedAiOf(company).flatMap((employee) => {
    const { id, name, title, world } = employee;
    const place = world?.worldId === layout.document.worldId && placeAtDesk(layout, world);
    if (!world || !place) return [];
    const agent = { id, name, kind: 'employee' } as const;
    // Being paused or off duty does not remove an employee from the office, it only shows in the
    // status.
    const { status } = presenceOf(company, employee);
    const voice = takesCalls(company, agent);
    // The order matters: the computed place comes after the desk's record, so its position, floor
    // and rotation win over fields of the same name there.
    return { ...agent, ...world, ...place, title, status, voice, avatar: DEFAULT_AI_AVATAR };
  });
}

/** Nothing when a new version of the office has taken the desk away. */
function placeAtDesk(layout: OfficeLayout, desk: AiDesk): Destination | undefined {
  const seat = layout.findEntity(desk.deskEntityId);
  if (!seat) return undefined;
  const { position, floorId, rotation } = seatedPose(seat);
  const onSeat = { position, floorId };
  // Whoever works standing gets a free spot near the seat. If there is none, the seat's own
  // position serves, and the rotation is the seat's in both cases.
  const beside = desk.posture === 'standing' && layout.findFreeSpot(onSeat, [onSeat]);
  return { ...(beside || onSeat), rotation: toDegrees(rotation) };
}

function placeAtEntrance(layout: OfficeLayout): Destination | undefined {
  const [spawn] = layout.document.spawnPoints;
  if (!spawn) return undefined;
  const { x, y, z } = spawn.position;
  const around = AILUNE_DISTANCES_M.flatMap((distance) =>
    AILUNE_TURNS.map((turn) => {
      // With a spawn rotation of 0, a turn of 0 gives z + 4.5 and a turn of 90 gives x + 4.5. The
      // height stays that of the spawn point.
      const heading = toRadians(spawn.rotation + turn);
      const position = {
        x: x + Math.sin(heading) * distance,
        y,
        z: z + Math.cos(heading) * distance,
      };
      return { position, floorId: spawn.floorId };
    }),
  );
  // A spot must be free to stand on and also have a clear way from the entrance. When none of the
  // 20 passes, any free spot near the entrance will do.
  const place =
    around.find((one) => layout.canStandAt(one) && layout.isWayClear(spawn, one.position)) ??
    layout.findFreeSpot(spawn, [spawn]);
  if (!place) return undefined;
  // Turns her to face the entrance: standing at z + 4.5 she gets atan2(0, -4.5), which is 180
  // degrees.
  return { ...place, rotation: toDegrees(Math.atan2(x - place.position.x, z - place.position.z)) };
}
