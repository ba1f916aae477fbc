/*
 * Checks how the flags of a preset become a list of capabilities, which of those an inviter may
 * not pass on, and how the validity of a policy is completed. The cases take a fresh copy of a
 * preset, change a flag or two in place and compare the whole list, so both order and duplicates
 * matter.
 */
import { expect, test } from 'vitest';
import {
  capabilitiesInviterCannotGrant,
  guestCapabilities,
  guestPolicyFromPreset,
  policyPartsOf,
} from './guest-policy-rules.ts';

const scope = { worldId: crypto.randomUUID() };
const expiresAt = '2030-01-01T00:00:00Z';

test('capabilities come in their order, each once', () => {
  const parts = policyPartsOf('collaborator');
  parts.chat.members.push(crypto.randomUUID());
  expect(guestCapabilities(parts)).toEqual([
    'world.join',
    'world.room.enter',
    'world.presence.read',
    'guest.directory.host',
    'world.interact',
    'world.floors.move',
    'guest.chat.host',
    'guest.call.host',
    'guest.chat.members',
    'guest.directory.permitted',
    'communications.meeting.join',
    'guest.media.camera',
    'guest.media.microphone',
    'communications.screen.share',
    'guest.meeting.chat',
    'guest.meeting.files',
    'guest.files.temporary',
  ]);
  // The push above went into a clone: the preset still gives 15, two fewer than with a member.
  expect(guestCapabilities(policyPartsOf('collaborator'))).toHaveLength(15);
});

test('without joining and presence, the flags below them grant nothing', () => {
  const parts = policyPartsOf('meeting_only');
  parts.meetings.join = false;
  // Camera, microphone and meeting chat are still on in this preset too, yet count for nothing
  // once joining is off.
  parts.world.interact = true;
  expect(guestCapabilities(parts)).toEqual([]);
});

test('an inviter cannot grant what takes a right that they lack', () => {
  // Even with no rights at all, only joining is refused; camera, microphone and meeting chat ask
  // nothing of the inviter.
  expect(capabilitiesInviterCannotGrant(policyPartsOf('meeting_only'), [])).toEqual([
    'communications.meeting.join',
  ]);
  const held = new Set([
    'communications.meeting.invite',
    'communications.screen.share',
    'world.room.enter',
    'world.interact',
  ]);
  expect(capabilitiesInviterCannotGrant(policyPartsOf('collaborator'), held)).toEqual([
    'guest.meeting.files',
    'guest.files.temporary',
  ]);
});

test('a policy takes approval from its preset unless told, and refuses an unsound limit', () => {
  const validityOf = (more: object) =>
    guestPolicyFromPreset('workspace_visitor', scope, { expiresAt, ...more }).validity;
  expect(validityOf({})).toEqual({ expiresAt, maxUses: null, approvalRequired: true });
  expect(validityOf({ approvalRequired: false }).approvalRequired).toBe(false);
  // The schema's parse throws here, so no policy comes back.
  expect(() => validityOf({ maxUses: 10_001 })).toThrow();
});
