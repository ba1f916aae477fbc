/*
 * Decides which voice rule holds where a guest stands in the office. `voiceRuleAt` takes the
 * enabled areas of the session's world, keeps those that contain the place according to
 * `isInArea`, and sorts them so that the first one wins. Outside every area it falls back to the
 * default rule with a voice mode from the office's settings.
 */
import type { VisitorArea, VoiceRule } from '#contracts/visitors/public-office.ts';
import { pointInRect } from '#rules/office/geometry/plane.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { DEFAULT_VOICE_RULE } from '#rules/visitors/area-voice-rules.ts';
import { officeSettingsOf } from '#service/areas/visitors/office-settings.ts';
import { visitorAreasOf } from '#service/areas/visitors/visitor-areas.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import type { LiveSession } from '#service/live/live-session.ts';
import type { Place } from '#service/live/rules/office-layout.ts';

const SMALLEST_FIRST = ['zone', 'room', 'floor'];

export type AreaName = Pick<VisitorArea, 'areaType' | 'areaId'>;

export function isInArea(office: WorldDocument, { areaType, areaId }: AreaName, place: Place) {
  if (areaType === 'floor') return place.floorId === areaId;
  const area = (areaType === 'room' ? office.rooms : office.zones).find(({ id }) => id === areaId);
  // Coordinates repeat from floor to floor, so the floor is compared before the rectangle. A room
  // or zone that is gone from the document has no floor to match and contains nobody.
  return area?.floorId === place.floorId && pointInRect(place.position, area.bounds);
}

/** Where areas overlap, the highest priority holds, and then the smallest kind of area. */
export function voiceRuleAt(
  company: CompanyContext,
  { room, state }: LiveSession,
): VoiceRule & { area?: AreaName } {
  const office = room.layout.document;
  // A floor with priority 10 beats a zone with 5. At equal priority the second comparison decides:
  // zone against room gives 0 - 1, so the zone comes first.
  const [listed] = visitorAreasOf(company)
    .where({ worldId: office.worldId, enabled: true })
    .filter((area) => isInArea(office, area, state))
    .map((area) => ({ ...(area.voice ?? DEFAULT_VOICE_RULE), area }))
    .sort(
      (one, other) =>
        other.priority - one.priority ||
        SMALLEST_FIRST.indexOf(one.area.areaType) - SMALLEST_FIRST.indexOf(other.area.areaType),
    );
  const { worldId, defaultVoiceMode } = officeSettingsOf(company);
  // The default mode is set for one world only; in any other, places outside all areas are silent.
  const voiceMode = worldId === office.worldId ? defaultVoiceMode : 'silent';
  return listed ?? { ...DEFAULT_VOICE_RULE, voiceMode };
}
