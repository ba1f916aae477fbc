/*
 * Renders the form that starts a conversation, showing one step at a time by mode: picking a
 * colleague for a direct chat, browsing channels, or filling in a room. A step calls the engine
 * and hands the resulting promise to the shared start function, which reports success to the
 * parent. The engine's error line stays above whichever step is shown, so a failed attempt leaves
 * the user where they were. The colleague step can also change the mode in place, without a round
 * trip through the parent.
 */
import { Hash, Users } from 'lucide-react';
import { useState } from 'react';
import type { ChatEngine, Run } from '#communications/chat/chat-engine.ts';
import { RoomMark } from '#communications/messenger/conversation-avatar.tsx';
import { presenceDot, statusOf } from '#communications/messenger/conversation-rules.ts';
import { useLookup } from '#communications/messenger/lookups.ts';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import { ErrorLine, PaneHead, PaneNote, TwoLines } from '#communications/messenger/pane.tsx';
import { SecondaryButton, SteadyButton } from '#core/kit/overlay/buttons.tsx';
import { Avatar } from '#core/kit/page/avatar.tsx';
import { SkeletonLines } from '#core/kit/page/states.tsx';
import { FORM_TITLES, type FormMode } from './form-modes.ts';
import { PeopleList } from './people-list.tsx';
import { RoomForm } from './room-form.tsx';
import './conversation-forms.css';

interface StepProps {
  engine: ChatEngine;
  start(operation: Run): void;
}

interface NewConversationFormProps {
  engine: ChatEngine;
  mode?: FormMode;
  onBack(): void;
  /** Not after a failure: the form then stays as it was filled in, and says what went wrong. */
  onStarted(): void;
}

export function NewConversationForm(props: NewConversationFormProps) {
  const t = useMessengerText();
  const { engine, onStarted, onBack } = props;
  // The prop only seeds this state. A later change of props.mode has no effect on a mounted form,
  // so a parent that switches modes must remount it, for instance with a key.
  const [mode, setMode] = useState(props.mode ?? 'direct');
  // The operation is already running when it arrives here. A falsy result skips onStarted, and so
  // the step stays mounted.
  const step = { engine, start: (operation: Run) => operation.then((ok) => ok && onStarted()) };
  return (
    <section className="app-chat-pane app-chat-new" aria-label={t(FORM_TITLES[mode])}>
      <PaneHead title={t(FORM_TITLES[mode])} onBack={onBack} />
      <ErrorLine engine={engine} />
      {mode === 'direct' && <Colleagues {...step} onMode={setMode} />}
      {mode === 'browse' && <PublicChannels {...step} />}
      {mode !== 'direct' && mode !== 'browse' && <RoomForm {...step} mode={mode} />}
    </section>
  );
}

function Colleagues({ engine, start, onMode }: StepProps & { onMode(mode: FormMode): void }) {
  const t = useMessengerText();
  // Shortcuts swap the step through onMode; no request is sent until the room form is submitted.
  const shortcut = (mode: 'group' | 'channel') => (
    <button type="button" className="app-chat-item" onClick={() => onMode(mode)}>
      <RoomMark>{mode === 'group' ? <Users /> : <Hash />}</RoomMark>
      <TwoLines name={t(FORM_TITLES[mode])} />
    </button>
  );
  // One click on a person starts the chat, with no confirming step, so the rows are disabled while
  // the engine is busy. The avatar takes the plain name, while the text shows the label that may
  // tell namesakes apart. Without a status, the note falls back to the word for the presence.
  return (
    <PeopleList
      engine={engine}
      autoFocus
      row={(person, label) => (
        <SteadyButton
          key={person.userId}
          className="app-chat-item"
          disabled={engine.busy}
          onClick={() => start(engine.startDirect(person.userId))}
        >
          <Avatar name={person.name} seed={person.userId} status={presenceDot(person.presence)} />
          <TwoLines name={label} note={statusOf(person) || t(person.presence)} />
        </SteadyButton>
      )}
    >
      {shortcut('group')}
      {shortcut('channel')}
    </PeopleList>
  );
}

function PublicChannels({ engine, start }: StepProps) {
  const t = useMessengerText();
  const { items } = useLookup(engine.browseChannels, []);
  // Missing items mean the lookup has no result yet and draw a skeleton; an empty array is a real
  // answer and draws the note. A channel already joined is opened, another one is joined first.
  // The title 'General' is matched literally and shown translated, and an empty topic gives way to
  // the member count.
  return (
    <div className="app-chat-scroll">
      {!items && <SkeletonLines rows={3} />}
      {items?.length === 0 && <PaneNote>{t('noChannels')}</PaneNote>}
      {items?.map(({ id, title, topic, members, joined }) => (
        <div key={id} className="app-chat-item">
          <RoomMark seed={id}>
            <Hash />
          </RoomMark>
          <TwoLines
            name={title === 'General' ? t('general') : title}
            note={topic || t('members', { n: members })}
          />
          <SecondaryButton
            size="sm"
            disabled={engine.busy}
            onClick={() => start(joined ? engine.open(id) : engine.joinChannel(id))}
          >
            {t(joined ? 'open' : 'join')}
          </SecondaryButton>
        </div>
      ))}
    </div>
  );
}
