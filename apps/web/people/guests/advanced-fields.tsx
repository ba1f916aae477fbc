/*
 * Offers the finer settings of a guest link: place, host, chat, meetings, world and number of
 * uses. No state is kept here; the controls read the draft and send changes back through `change`,
 * nested parts being rebuilt around the value that changed. `canGrantToggle` locks what the
 * viewer's permissions do not cover, and a line at the end sums up the resulting capabilities.
 */
import { useMemo } from 'react';
import type { PolicyParts } from '#contracts/visitors/guest-policy.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { CheckList } from '#core/kit/forms/check-list.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useActiveMembers } from '#core/kit/forms/use-active-members.ts';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { type GuestTextKey, useGuestText } from '#entry/visitors/guest-texts.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { guestPermissionLabel } from '#rules/visitors/guest-permissions.ts';
import { guestCapabilities } from '#rules/visitors/guest-policy-rules.ts';
import { ChoiceGroup } from './choice-group.tsx';
import { canGrantToggle, type DraftProps, readMaxUses, type Toggle } from './link-form-rules.ts';
import { PlaceFields } from './place-fields.tsx';

export function AdvancedFields({ worldId, ...form }: DraftProps & { worldId: string }) {
  const { draft, change } = form;
  const { parts } = draft;
  const { g, language } = useGuestText();
  const { me, membership } = useWorkspace();
  const members = useActiveMembers();
  // The viewer is left out by user id, while each option carries the membership id, which is what
  // the draft stores for the host and the chat members. `sort` works on the array made by `map`,
  // so the shared member list keeps its order.
  const colleagues = useMemo(
    () =>
      members
        .filter(({ userId }) => userId !== me.user.id)
        .map(({ membershipId, name }) => ({ value: membershipId, label: name }))
        .sort((one, other) => one.label.localeCompare(other.label)),
    [members, me.user.id],
  );
  // Read from the draft without the viewer's permissions, so something the preset has set can be
  // listed while its locked switch looks off.
  const capabilities = guestCapabilities(parts).map((one) => guestPermissionLabel(one, language));

  return (
    <>
      <ChoiceGroup legend={g('scopeWorld')}>
        <div className="pp-field-row">
          <PlaceFields {...form} worldId={worldId} />
          <Field label={g('host')}>
            <Select
              placeholder={`${g('hostSelf')} (${isolateText(me.user.name)})`}
              options={colleagues}
              value={draft.hostMembershipId}
              onChange={(hostMembershipId) => change({ hostMembershipId })}
            />
          </Field>
        </div>
      </ChoiceGroup>
      <div className="pp-field-row">
        <ChoiceGroup legend={g('chat')}>
          <Switch {...form} part="chat" flag="host" label="chatHost" />
          <CheckList
            label={g('chatMembers')}
            hint={g('chatChannelsUnsupported')}
            disabled={!canGrantToggle('chat.members', membership.permissions)}
            options={colleagues}
            value={parts.chat.members}
            onChange={(members) =>
              change({ parts: { ...parts, chat: { ...parts.chat, members } } })
            }
          />
        </ChoiceGroup>
        <ChoiceGroup legend={g('meetings')}>
          <Switch {...form} part="meetings" flag="join" label="meetingJoin" />
          <Switch {...form} part="meetings" flag="camera" label="meetingCamera" />
          <Switch {...form} part="meetings" flag="microphone" label="meetingMicrophone" />
          <Switch {...form} part="meetings" flag="screenShare" label="meetingScreen" />
          <Switch {...form} part="meetings" flag="meetingChat" label="meetingChat" />
          <Switch {...form} part="meetings" flag="temporaryFiles" label="meetingFiles" />
        </ChoiceGroup>
        <div className="app-form">
          <ChoiceGroup legend={g('world')}>
            <Switch {...form} part="world" flag="spatialPresence" label="worldPresence" />
            <Switch {...form} part="world" flag="interact" label="worldInteract" />
            <Switch {...form} part="world" flag="moveBetweenAllowedFloors" label="worldFloors" />
          </ChoiceGroup>
          <MaxUses {...form} />
        </div>
      </div>
      <p className="app-note">
        {g('capabilities')}: {capabilities.join(' · ')}
      </p>
    </>
  );
}

interface SwitchProps<Part extends keyof PolicyParts> extends DraftProps {
  part: Part;
  /**
   * The type ties it to `part`: a flag that this part does not have fails to compile.
   */
  flag: keyof PolicyParts[Part] & string;
  label: GuestTextKey;
}

/** A locked one looks off, and still keeps what the preset has set. */
function Switch<Part extends keyof PolicyParts>({
  draft,
  change,
  part,
  flag,
  label,
}: SwitchProps<Part>) {
  const { g } = useGuestText();
  // Part and flag make the name of the toggle, 'meetings.camera' for instance. The cast is there
  // because the compiler cannot tell that the joined text is a `Toggle`, so whoever adds a switch
  // has to check the pair against that type by hand.
  const isGrantable = canGrantToggle(
    `${part}.${flag}` as Toggle,
    useWorkspace().membership.permissions,
  );
  // Switching the camera on copies the other meeting flags and the other parts, and sets
  // `meetings.camera` to true in the copy; the former draft object is not altered.
  const flags = draft.parts[part];
  return (
    <CheckField
      label={g(label)}
      note={isGrantable ? undefined : g('cannotGrant')}
      disabled={!isGrantable}
      checked={isGrantable && flags[flag] === true}
      onChange={(isOn) => change({ parts: { ...draft.parts, [part]: { ...flags, [flag]: isOn } } })}
    />
  );
}

function MaxUses({ draft, change }: DraftProps) {
  const { g } = useGuestText();
  // The text stays in the draft as typed, even when it cannot be read as a number of uses, so that
  // the field still shows what has to be corrected.
  const isInvalid = readMaxUses(draft.maxUses) === 'invalid';
  return (
    <ChoiceGroup legend={g('validity')}>
      <Field
        label={g('maxUses')}
        hint={isInvalid && <span role="alert">{g('maxUsesInvalid')}</span>}
      >
        {/* The input mode also turns Arabic digits into Latin ones as they are typed. */}
        <TextInput
          inputMode="decimal"
          autoComplete="off"
          placeholder={g('maxUsesAny')}
          aria-invalid={isInvalid}
          value={draft.maxUses}
          onChange={(maxUses) => change({ maxUses })}
        />
      </Field>
    </ChoiceGroup>
  );
}
