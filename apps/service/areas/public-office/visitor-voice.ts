import { staffDeskOf } from '#service/areas/visitors/desk-settings.ts';
import { officeSettingsOf } from '#service/areas/visitors/office-settings.ts';
import { isWalkIn } from '#service/areas/visitors/office-visitors.ts';
import { isInEarshot } from '#service/areas/voice/who-is-in-earshot.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import type { LiveSession } from '#service/live/live-session.ts';
import { voiceRuleAt } from './area-voice.ts';
import { visitOf } from './who-sees-whom.ts';

/**
 * Whether two who stand near each other hear each other, one or both being visitors. Invited
 * visitors talk as members do. Who came by the door or for an event follows the area's rule.
 * In an area for private meetings, and across its edge, a visitor hears their own host, and one who
 * was invited also whoever stands with the two: nobody there would know that they talk unheard.
 */
export function mayTalkNearby(company: CompanyContext, one: LiveSession, other: LiveSession) {
  if (!one.room.shows(one, other) || !one.room.shows(other, one)) return false;
  if (isHostOf(company, one, other) || isHostOf(company, other, one)) return true;
  const modes = [one, other].map((session) => voiceRuleAt(company, session).voiceMode);
  if (modes.includes('private_meeting') && !areWithHosts(company, one, other)) return false;
  return acceptsVoice(company, one, other) && acceptsVoice(company, other, one);
}

function isHostOf(company: CompanyContext, { participant }: LiveSession, visitor: LiveSession) {
  return visitOf(company, visitor)?.policy.scope.hostUserId === participant.actorId;
}

/** Whether each visitor of the two was invited, and has their host in earshot of both. */
function areWithHosts(company: CompanyContext, one: LiveSession, other: LiveSession): boolean {
  const pair = [one, other];
  const { layout, sessions } = one.room;
  return pair.every((session) => {
    if (session.participant.actorType === 'human') return true;
    const isBeside = (host: LiveSession) =>
      isHostOf(company, host, session) &&
      pair.every(({ state }) => isInEarshot(layout, state, host.state));
    return isInvited(company, session) && sessions.some(isBeside);
  });
}

function isInvited(company: CompanyContext, session: LiveSession): boolean {
  const visit = visitOf(company, session);
  return visit !== undefined && visit.kind !== 'event' && !isWalkIn(company, visit.id);
}

function acceptsVoice(company: CompanyContext, listener: LiveSession, speaker: LiveSession) {
  if (!visitOf(company, listener) || isInvited(company, listener)) return true;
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
