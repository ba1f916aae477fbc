/*
 * Collects what is needed to create a group or a channel, or to add members to the selected
 * conversation, and submits it to the engine. The name, topic, visibility and picked ids live in
 * one draft, which the text fields and the person rows change piece by piece. On submit the mode
 * decides which engine call is made, and its promise goes to the parent's start function. The
 * draft is dropped after a success and kept after a failure, so that nothing has to be typed
 * again.
 */
import { Hash, Lock } from 'lucide-react';
import { type FormEvent, type KeyboardEvent, memo, useMemo } from 'react';
import type { ChatEngine, Run } from '#communications/chat/chat-engine.ts';
import { presenceDot, statusOf } from '#communications/messenger/conversation-rules.ts';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import { TwoLines } from '#communications/messenger/pane.tsx';
import type { ChannelVisibility, ChatPerson } from '#contracts/communications/chat.ts';
import { CHAT_LIMITS } from '#contracts/communications/chat-limits.ts';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useKeptFields } from '#core/kit/forms/use-kept-text.ts';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Avatar } from '#core/kit/page/avatar.tsx';
import { Checkbox, Field } from '#core/kit/page/fields.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { PeopleList } from './people-list.tsx';

/**
 * The keys double as the list of modes that RoomForm accepts, so a new mode needs its label here
 * before it type-checks.
 */
const SUBMIT_LABELS = {
  group: 'createGroup',
  channel: 'createChannel',
  members: 'addMembers',
} as const;

interface RoomFormProps {
  engine: ChatEngine;
  mode: keyof typeof SUBMIT_LABELS;
  start(operation: Run): void;
}

/**
 * One shape serves the three modes: a group leaves topic and visibility unused, and adding members
 * uses userIds alone.
 */
interface RoomFields {
  name: string;
  topic: string;
  visibility: ChannelVisibility;
  userIds: string[];
}

/**
 * Lives outside the component so that each render passes the same object. A new channel starts out
 * public.
 */
const NOTHING: RoomFields = { name: '', topic: '', visibility: 'public', userIds: [] };

/** Picks the people of a new group or channel, or more of them for the open one. */
export function RoomForm({ engine, mode, start }: RoomFormProps) {
  const t = useMessengerText();
  const isNew = mode !== 'members';
  // Groups and channels have separate keys, 'new-group' and 'new-channel', so a half-filled one
  // does not show up in the other. Adding members passes no key.
  const { draft, change, drop } = useKeptFields(isNew ? `new-${mode}` : undefined, NOTHING);
  // Empty while the people are not loaded, and the filter below then keeps the drafted ids instead
  // of dropping them. Once loaded, a draft of a and b with only a present becomes just a.
  const present = useMemo(
    () => new Set(engine.people?.map(({ userId }) => userId)),
    [engine.people],
  );
  // Whoever has left has no row in which they could be unticked.
  const userIds = draft.userIds.filter((id) => present.size === 0 || present.has(id));
  const title = draft.name.trim();
  // Adding members needs people but no title, a channel needs a title but may start without
  // people, and a group needs both. A title of blanks is trimmed to an empty string and counts as
  // missing.
  const isComplete = (mode === 'members' || title) && (mode === 'channel' || userIds.length > 0);

  // Calling this sends the request, so submit calls it once and passes on the promise. A blank
  // topic goes out as undefined, not as an empty string.
  function create(): Run {
    if (mode === 'members') return engine.addMembers(userIds);
    if (mode === 'group') return engine.createGroup(title, userIds);
    const topic = draft.topic.trim() || undefined;
    return engine.createChannel({ title, visibility: draft.visibility, topic, userIds });
  }

  function submit(event: FormEvent): void {
    event.preventDefault();
    start(
      create().then((isDone) => {
        // Runs before the parent learns of the success, because the parent waits on the promise
        // that this callback resolves. The result must be returned, or the parent would take a
        // success for a failure.
        if (isDone) drop();
        return isDone;
      }),
    );
  }

  // The id is taken out before it is added, so ticking the same person twice leaves one entry. It
  // starts from the filtered ids, so the first pick also clears departed people from the draft.
  // Its identity has to stay steady, or the memo on PersonBox would no longer spare the other
  // rows.
  const pick = useSteadyCallback((id: string, isOn: boolean) => {
    const others = userIds.filter((one) => one !== id);
    change({ userIds: isOn ? [...others, id] : others });
  });

  // The initial focus goes to the search when adding members, and otherwise to the name field in
  // About. People who already take part are left out only in members mode. The note above the
  // button appears there too, unless the conversation is public.
  return (
    <form className="app-chat-pane" onSubmit={submit} onKeyDown={keepEnterInSearch}>
      {isNew && <About isChannel={mode === 'channel'} fields={draft} onChange={change} />}
      <PeopleList
        engine={engine}
        autoFocus={mode === 'members'}
        without={mode === 'members' ? engine.selected?.participants : undefined}
        row={(person, label) => (
          <PersonBox
            key={person.userId}
            person={person}
            label={label}
            checked={userIds.includes(person.userId)}
            onPick={pick}
          />
        )}
      />
      <div className="app-chat-foot">
        {mode === 'members' && engine.selected?.visibility !== 'public' && (
          <p className="app-note">{t('addMembersLead')}</p>
        )}
        <PrimaryButton type="submit" block disabled={engine.busy || !isComplete}>
          {t(SUBMIT_LABELS[mode])}
        </PrimaryButton>
      </div>
    </form>
  );
}

/** Who looks for a colleague does not mean to finish. */
function keepEnterInSearch(event: KeyboardEvent): void {
  // Enter in a text input would submit the surrounding form. Only inputs of type search are held
  // back, so Enter in the name field still submits.
  const isSearch = event.target instanceof HTMLInputElement && event.target.type === 'search';
  if (isSearch && event.key === 'Enter') event.preventDefault();
}

interface AboutProps {
  isChannel: boolean;
  fields: RoomFields;
  onChange(changes: Partial<RoomFields>): void;
}

/**
 * Sends up just the field that changed, and the draft keeps the rest. Topic and visibility are
 * drawn for channels alone. The hint's text key is built from the value, as in 'publicHint', so
 * another visibility would need a matching text.
 */
function About({ isChannel, fields, onChange }: AboutProps) {
  const t = useMessengerText();
  return (
    <div className="app-chat-tools">
      <Field label={t(isChannel ? 'channelName' : 'groupName')}>
        <TextInput
          value={fields.name}
          onChange={(name) => onChange({ name })}
          maxLength={CHAT_LIMITS.channelTitle}
          required
          autoFocus
        />
      </Field>
      {isChannel && (
        <>
          <Field label={t('topic')}>
            <TextInput
              value={fields.topic}
              onChange={(topic) => onChange({ topic })}
              maxLength={CHAT_LIMITS.topic}
            />
          </Field>
          <div className="app-field">
            <span>{t('visibility')}</span>
            <SegmentedControl
              label={t('visibility')}
              value={fields.visibility}
              onChange={(visibility) => onChange({ visibility })}
              items={[
                { value: 'public', label: t('public'), icon: <Hash /> },
                { value: 'private', label: t('private'), icon: <Lock /> },
              ]}
            />
            <small className="app-note">{t(`${fields.visibility}Hint`)}</small>
          </div>
        </>
      )}
    </div>
  );
}

/**
 * The memo compares these props by identity, so a new person object or a new onPick draws the row
 * again even if nothing visible changed.
 */
interface PersonBoxProps {
  person: ChatPerson;
  label: string;
  checked: boolean;
  onPick(userId: string, isOn: boolean): void;
}

/** One tick draws one row, however large the company is. */
const PersonBox = memo(({ person, label, checked, onPick }: PersonBoxProps) => {
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the box is a button
    <label className="app-chat-item">
      <Avatar name={person.name} seed={person.userId} status={presenceDot(person.presence)} />
      <TwoLines name={label} note={statusOf(person)} />
      <Checkbox label={label} checked={checked} onChange={(isOn) => onPick(person.userId, isOn)} />
    </label>
  );
});
