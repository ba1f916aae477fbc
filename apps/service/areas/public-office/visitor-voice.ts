import { staffDeskOf } from '#service/areas/visitors/desk-settings.ts';
import { officeSettingsOf } from '#service/areas/visitors/office-settings.ts';
import { isWalkIn } from '#service/areas/visitors/office-visitors.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import type { LiveSession } from '#service/live/live-session.ts';
import { voiceRuleAt } from './area-voice.ts';
import { visitOf } from './who-sees-whom.ts';

/**
 * Whether two who stand near each other hear each other, one or both being visitors. Invited
 * visitors talk as members do. Who came by the door or for an event follows the area's rule.
 * In an area for private meetings, and across its edge, any visitor hears their own host alone.
 */
export function mayTalkNearby(company: CompanyContext, one: LiveSession, other: LiveSession) {
  if (!one.room.shows(one, other) || !one.room.shows(other, one)) return false;
  if (isHostOf(company, one, other) || isHostOf(company, other, one)) return true;
  const modes = [one, other].map((session) => voiceRuleAt(company, session).voiceMode);
  if (modes.includes('private_meeting')) return false;
  return acceptsVoice(company, one, other) && acceptsVoice(company, other, one);
}

function isHostOf(company: CompanyContext, { participant }: LiveSession, visitor: LiveSession) {
  return visitOf(company, visitor)?.policy.scope.hostUserId === participant.actorId;
}

function acceptsVoice(company: CompanyContext, listener: LiveSession, speaker: LiveSession) {
  const visit = visitOf(company, listener);
  if (!visit || (visit.kind !== 'event' && !isWalkIn(company, visit.id))) return true;
  const { actorType, actorId } = speaker.participant;
  const settings = officeSettingsOf(company);
  const { voiceMode, visitorToVisitor } = voiceRuleAt(company, listener);
  const isSocial = voiceMode === 'social_voice';
  if (actorType === 'human') {
    const { visibleToVisitors, voice } = staffDeskOf(company, actorId);
    return isSocial && settings.visitorStaffVoice && visibleToVisitors && voice;
  }
  if (visitorToVisitor === 'inherit') return isSocial && settings.visitorToVisitorVoice;
  return visitorToVisitor === 'allow' && voiceMode !== 'silent';
}
