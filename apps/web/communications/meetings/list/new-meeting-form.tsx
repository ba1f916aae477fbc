/*
 * The form for planning a meeting or starting one at once. Its fields hold no state of their own:
 * they read the draft they are given and write each change to the draft store, which then renders
 * the form anew. Submitting creates the meeting on the server, drops the draft and joins the new
 * meeting. Whether the draft has a start time decides the wording of the button and whether the
 * microphone is asked for.
 */
import { chatApi } from '#communications/chat/chat-api.ts';
import { meetingApi } from '#communications/meetings/meeting-api.ts';
import {
  demandStartAhead,
  type MeetingDraft,
  meetingInputOf,
} from '#communications/meetings/meeting-rules.ts';
import { useMeetingText } from '#communications/meetings/meeting-texts.ts';
import {
  demandNoOtherMeeting,
  joinMeeting,
} from '#communications/meetings/session/meeting-session.ts';
import { usePanel } from '#communications/meetings/session/panel-context.ts';
import { todayIso } from '#contracts/calendar-days.ts';
import {
  MAX_MEETING_AGENDA,
  MAX_MEETING_DESCRIPTION,
  MAX_MEETING_TITLE,
} from '#contracts/communications/meeting-limits.ts';
import { DateTimeSelect } from '#core/kit/dates/date-fields.tsx';
import { CheckList } from '#core/kit/forms/check-list.tsx';
import { Form } from '#core/kit/forms/form.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useLanguage } from '#core/preferences/preferences.ts';
import { usePeople } from '#core/resources/use-people.ts';
import { localName } from '#rules/texts/local-name.ts';
import { useRoom } from '#world/page/office-lookups.ts';
import { changeDraft, dropDraft } from './draft-store.ts';

export function NewMeetingForm({ org, draft }: { org: string; draft: MeetingDraft }) {
  const text = useMeetingText();
  const language = useLanguage();
  // The limit mostPeople only drives a warning and does not block sending. With a limit of 10, the
  // warning appears from the tenth invitee on.
  const { api, place, holds, action, mostPeople } = usePanel();
  const room = useRoom(place?.roomId);
  // Gives an input its value and its change handler for one field of the draft. The type parameter
  // ties the two together, so a list of invitees cannot be written to the title.
  const field = <Name extends keyof MeetingDraft>(name: Name) => ({
    value: draft[name],
    onChange: (value: MeetingDraft[Name]) => changeDraft({ [name]: value }),
  });

  // Both demands come before the create call, so if either throws, no meeting has been made and
  // the draft is still there to correct.
  function submit() {
    const input = meetingInputOf(draft, place);
    void action.run(async () => {
      demandNoOtherMeeting();
      demandStartAhead(draft);
      const { id } = await meetingApi(org).create(input);
      // The draft goes once the meeting exists, but before joining. If create fails, the text is
      // kept; if joining fails, the form is already gone, so sending again cannot create the same
      // meeting twice.
      dropDraft();
      // A planned meeting is joined too, but with the microphone off. Only one without a start
      // time, which begins now, asks for it.
      await joinMeeting(api, id, { microphone: !draft.startsAt });
    });
  }

  return (
    <Form
      busy={action.busy}
      className="meeting-stack"
      aria-label={text('cmNewMeeting')}
      onSend={submit}
    >
      <Field
        label={text('cmTitle')}
        hint={room && text('cmHeldInRoom', { room: localName(language, room) })}
      >
        <TextInput
          {...field('title')}
          dir={draft.title && 'auto'}
          maxLength={MAX_MEETING_TITLE}
          autoFocus
          required
        />
      </Field>
      <div className="meeting-start">
        <b>{text('cmStartsAt')}</b>
        <DateTimeSelect {...field('startsAt')} label={text('cmStartsAt')} min={todayIso()} />
        <small className="vk-note">{text('cmStartsAtHint')}</small>
      </div>
      {holds('communications.meeting.invite') && <Invitees org={org} {...field('invitees')} />}
      {draft.invitees.length >= mostPeople && (
        <div role="status">
          <Callout tone="warning">{text('cmTooManyInvited', { count: mostPeople })}</Callout>
        </div>
      )}
      <Field label={text('description')}>
        <TextArea {...field('description')} rows={2} maxLength={MAX_MEETING_DESCRIPTION} />
      </Field>
      <Field label={text('cmAgenda')}>
        <TextArea {...field('agenda')} rows={2} maxLength={MAX_MEETING_AGENDA} />
      </Field>
      <footer className="meeting-actions">
        <SecondaryButton onClick={dropDraft}>{text('cancel')}</SecondaryButton>
        <PrimaryButton type="submit" disabled={action.busy || !draft.title.trim()}>
          {text(draft.startsAt ? 'cmPlan' : 'cmStartNow')}
        </PrimaryButton>
      </footer>
    </Form>
  );
}

/**
 * The rest properties, value and onChange, go straight on to the CheckList, so the selection lives
 * in the draft and not here.
 */
function Invitees({
  org,
  ...list
}: {
  org: string;
  value: string[];
  onChange(ids: string[]): void;
}) {
  const text = useMeetingText();
  const { userId } = usePanel();
  const people = usePeople(
    () => chatApi(org).people(),
    [org],
    (loaded) => loaded,
  );
  // The user is left out of the choice, as they cannot invite themselves. Before the people are
  // loaded the list is simply empty.
  const options = (people.data ?? [])
    .filter((person) => person.userId !== userId)
    .map((person) => ({ value: person.userId, label: person.name }));
  // Tells an empty list that is still loading from one that failed. After a successful load with
  // nobody in it, this is undefined.
  const empty = people.state === 'loading' ? text('cmLoading') : people.error?.message;
  return <CheckList {...list} label={text('cmInvitees')} options={options} empty={empty} />;
}
