/*
 * Defines the media room behind each office and decides who may send, who is connected to whom and
 * under which name. Grants are issued here, but rights and neighbours are looked up again from the
 * live session whenever the media side asks, so they follow the person's presence in the office.
 * Whom somebody hears comes from the hearing state, and settling passes its news on to the media
 * room. Sessions, passes and hearing are matched by voice identity, which carries a prefix for
 * guests.
 */
import {
  isGuestIdentity,
  type MediaPermissions,
  type VoiceGrant,
} from '#contracts/communications/media.ts';
import { aliasOf } from '#service/areas/guests/guest-views.ts';
import { visitsOf } from '#service/areas/guests/visits.ts';
import { mediaRoomsOf } from '#service/areas/media/media-rooms.ts';
import { issueGrant, type Pass, type RoomKind } from '#service/areas/media/passes.ts';
import { mayVisitorSpeak } from '#service/areas/visitors/office-visitors.ts';
import { findMember, permissionsOf } from '#service/directory/members.ts';
import type { CompanyContext, ServiceContext } from '#service/frame/context.ts';
import type { Participant } from '#service/live/connection-tickets.ts';
import { liveChannelOf } from '#service/live/live-channel.ts';
import type { LiveRoom } from '#service/live/live-room.ts';
import type { LiveSession } from '#service/live/live-session.ts';
import { hearingOf, voiceIdentity } from './hearing.ts';

type Speaker = Pick<Participant, 'actorId' | 'actorType' | 'name' | 'credentialId'>;

/** One room for each office. Only those who are in the office get in. */
export const voiceRooms: RoomKind = {
  name: 'voice',
  rightsOf(company, pass) {
    const session = findSession(company, pass);
    // Without a live session in this office there are no rights at all, even with a valid pass.
    return session && voiceRights(company, session.participant);
  },
  neighboursOf(company, pass) {
    const session = findSession(company, pass);
    const heard = session ? hearingOf(company).heardBy(session) : [];
    return heard.map(({ participant }) => voiceIdentity(participant));
  },
  // Guests receive microphones only; cameras and screens reach members alone.
  carries: (_company, _from, to, source) =>
    source === 'microphone' || !isGuestIdentity(to.identity),
  aliasFor: aliasForVisitor,
};

/** Visitors know a member by the same name here as on the plate. */
export function aliasForVisitor(company: CompanyContext, viewer: Pass, seen: Pass) {
  // Only a guest looking at a member gets an alias. In the other three pairings the name is left
  // as it is.
  if (!isGuestIdentity(viewer.identity) || isGuestIdentity(seen.identity)) return undefined;
  // A guest's pass carries the id of the visit as its credential.
  const visit = visitsOf(company).find(viewer.credentialId);
  return visit && aliasOf(company, visit, seen.identity);
}

/** For members and visitors alike. The caller has checked that they may be in this office. */
export function issueVoiceGrant(
  company: CompanyContext,
  worldId: string,
  speaker: Speaker,
): VoiceGrant {
  const { name, credentialId } = speaker;
  const identity = voiceIdentity(speaker);
  const pass = { kind: voiceRooms.name, subjectId: worldId, identity, name, credentialId };
  const { video: camera, screen } = voiceRights(company, speaker);
  // Tells the page only about camera and screen.
  return { ...issueGrant(company, pass), identity, media: { camera, screen } };
}

export function mediaRoomOf(service: ServiceContext, room: LiveRoom) {
  const { companyId: organizationId, worldId: subjectId } = room.layout.document;
  return mediaRoomsOf(service).find({ organizationId, kind: voiceRooms.name, subjectId });
}

/** After anything that may change who hears whom. */
export function settleVoices(service: ServiceContext, room: LiveRoom): void {
  // The media room is left alone when the pairing changed nothing for anybody.
  if (hearingOf(service).settle(room)) mediaRoomOf(service, room)?.settle();
}

/**
 * Members may always speak and use a camera, but need a permission to share their screen. Guests
 * are asked about speaking each time and get neither camera nor screen. Everybody may listen.
 */
function voiceRights(company: CompanyContext, { actorId, actorType }: Speaker): MediaPermissions {
  // Stays undefined for guests and for people who are no longer members, which turns off camera
  // and screen below.
  const member = actorType === 'human' ? findMember(company, actorId) : undefined;
  const screen =
    member !== undefined && permissionsOf(company, member).includes('communications.screen.share');
  const audio = actorType === 'human' || mayVisitorSpeak(company, actorId);
  return { audio, video: member !== undefined, screen, data: false, subscribe: true };
}

function findSession(company: CompanyContext, pass: Pass): LiveSession | undefined {
  const { sessions } = liveChannelOf(company).room(pass.organizationId, pass.subjectId);
  // Compares whole identities, so a guest and a member who share an id are still told apart by the
  // prefix.
  return sessions.find(({ participant }) => voiceIdentity(participant) === pass.identity);
}
