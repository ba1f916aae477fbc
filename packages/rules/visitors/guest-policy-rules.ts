/*
 * Turns a preset into a guest policy, and the parts of a policy into the capabilities they grant.
 * The presets are shared constants, so callers get clones of their parts, which they may change
 * before asking for capabilities. The check on an inviter starts from that same capability list
 * and keeps what the inviter's own permissions don't cover.
 */
import type { input } from 'zod';
import {
  GuestPolicy,
  type GuestPreset,
  type PolicyParts,
} from '#contracts/visitors/guest-policy.ts';
import {
  GUEST_GRANT_REQUIREMENTS,
  type GuestPermission,
  isGrantableGuestCapability,
} from './guest-permissions.ts';

interface PresetFlags extends PolicyParts {
  approvalRequired: boolean;
}

const VISITOR: PresetFlags = {
  chat: { host: true, members: [], channels: [] },
  meetings: {
    join: true,
    camera: true,
    microphone: true,
    screenShare: false,
    meetingChat: true,
    temporaryFiles: false,
  },
  world: { spatialPresence: true, interact: true, moveBetweenAllowedFloors: false },
  approvalRequired: true,
};

/**
 * The presets share nested objects with VISITOR, such as its meetings, so a change to one in place
 * would show up in others.
 */
export const guestPolicyPresets: Readonly<Record<GuestPreset, PresetFlags>> = {
  meeting_only: {
    chat: { ...VISITOR.chat, host: false },
    meetings: VISITOR.meetings,
    world: { spatialPresence: false, interact: false, moveBetweenAllowedFloors: false },
    approvalRequired: false,
  },
  workspace_visitor: VISITOR,
  collaborator: {
    ...VISITOR,
    meetings: { ...VISITOR.meetings, screenShare: true, temporaryFiles: true },
    world: { ...VISITOR.world, moveBetweenAllowedFloors: true },
  },
  custom: VISITOR,
};

export function policyPartsOf(preset: GuestPreset): PolicyParts {
  const { chat, meetings, world } = guestPolicyPresets[preset];
  // A deep copy, since callers may push into the member lists.
  return structuredClone({ chat, meetings, world });
}

type PolicyInput = input<typeof GuestPolicy>;

/** Throws the validation error of a scope or validity that no policy may have. */
export function guestPolicyFromPreset(
  preset: GuestPreset,
  scope: PolicyInput['scope'],
  validity: PolicyInput['validity'],
): GuestPolicy {
  // The default fills in only for undefined, so an explicit false survives even where the preset
  // asks for approval.
  const { approvalRequired = guestPolicyPresets[preset].approvalRequired } = validity;
  return GuestPolicy.parse({
    preset,
    scope,
    ...policyPartsOf(preset),
    validity: { ...validity, approvalRequired },
  });
}

export function guestCapabilities({ chat, meetings, world }: PolicyParts): GuestPermission[] {
  // A set keeps the place of the first insertion: 'guest.directory.host' is granted by presence
  // and again by chat.host, but comes once, in fourth place.
  const granted = new Set<GuestPermission>();
  function grant(isOn: boolean, ...permissions: GuestPermission[]) {
    if (isOn) for (const permission of permissions) granted.add(permission);
  }

  if (world.spatialPresence) {
    grant(true, 'world.join', 'world.room.enter', 'world.presence.read', 'guest.directory.host');
    grant(world.interact, 'world.interact');
    grant(world.moveBetweenAllowedFloors, 'world.floors.move');
  }
  // Chat doesn't hang on presence: with spatialPresence off, chat.host still brings the host's
  // directory entry and calls.
  grant(chat.host, 'guest.chat.host', 'guest.directory.host', 'guest.call.host');
  grant(chat.members.length > 0, 'guest.chat.members', 'guest.directory.permitted');
  if (meetings.join) {
    grant(true, 'communications.meeting.join');
    grant(meetings.camera, 'guest.media.camera');
    grant(meetings.microphone, 'guest.media.microphone');
    grant(meetings.screenShare, 'communications.screen.share');
    grant(meetings.meetingChat, 'guest.meeting.chat');
    grant(meetings.temporaryFiles, 'guest.meeting.files', 'guest.files.temporary');
  }
  return [...granted].filter(isGrantableGuestCapability);
}

export function canGrantCapability(
  capability: GuestPermission,
  permissions: Iterable<string>,
): boolean {
  const required = GUEST_GRANT_REQUIREMENTS[capability];
  // A capability without an entry in the requirements may be granted by anyone. Spreading lets
  // sets and arrays both be searched.
  return !required || [...permissions].includes(required);
}

export function capabilitiesInviterCannotGrant(
  policy: PolicyParts,
  permissions: ReadonlySet<string> | readonly string[],
): GuestPermission[] {
  // An empty result means that the inviter may grant the whole policy.
  return guestCapabilities(policy).filter((one) => !canGrantCapability(one, permissions));
}
