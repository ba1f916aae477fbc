import type { OfficeEventRecord } from '#contracts/visitors/visitor-records.ts';
import type { StoredVisit } from '#service/areas/guests/visits.ts';
import { type AreaName, isInArea } from '#service/areas/public-office/area-voice.ts';
import { officeEventsOf } from '#service/areas/visitors/office-events.ts';
import { visitorAreasOf } from '#service/areas/visitors/visitor-areas.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import type { LiveRoom } from '#service/live/live-room.ts';
import type { LiveSession } from '#service/live/live-session.ts';

export type EventRole = 'moderator' | 'presenter' | 'audience';

/** The latest to begin comes last. */
export function liveEventsIn(company: CompanyContext, room: LiveRoom): OfficeEventRecord[] {
  const { worldId } = room.layout.document;
  return officeEventsOf(company).where({ status: 'live', worldId }, { orderBy: 'startsAt' });
}

export function roleIn(event: OfficeEventRecord, actorId: string): EventRole {
  if (event.hostUserId === actorId || event.moderatorUserIds.includes(actorId)) return 'moderator';
  return event.presenterUserIds.includes(actorId) ? 'presenter' : 'audience';
}

/** Its own, and the visitor areas that are linked to it. */
export function areasOf(company: CompanyContext, event: OfficeEventRecord): AreaName[] {
  const named = (areaType: AreaName['areaType'], ids: string[]) =>
    ids.map((areaId) => ({ areaType, areaId }));
  return [
    ...named('floor', event.floorIds),
    ...named('room', event.roomIds),
    ...named('zone', event.zoneIds),
    ...visitorAreasOf(company)
      .where({ worldId: event.worldId, enabled: true })
      .filter(({ voice }) => voice?.eventId === event.id),
  ];
}

/**
 * Who came for it hears it anywhere, unless it is joined by walking in. Everybody else must stand
 * in its area; for its stage, an event without areas fills the office.
 */
export function isOpenTo(
  event: OfficeEventRecord,
  areas: readonly AreaName[],
  { room, state }: LiveSession,
  visit: StoredVisit | undefined,
): boolean {
  const isInside = areas.some((area) => isInArea(room.layout.document, area, state));
  const isEverywhere = areas.length === 0;
  if (visit?.eventId === event.id) return isInside || isEverywhere || !event.autoJoin;
  if (state.actorType === 'guest') {
    return isInside && event.walkIn && event.visibility === 'public';
  }
  if (roleIn(event, state.actorId) !== 'audience') return isInside || isEverywhere;
  return isInside && event.autoJoin;
}
