/*
 * Asks for a question, its options and two settings, and hands them over as one poll. What is
 * typed stays as it is in local state; the trimmed options are derived from it on each render, and
 * both the confirm button and the result use them. Nothing is sent here: onCreate passes the poll
 * to the caller, who also closes the dialog.
 */
import { Plus } from 'lucide-react';
import { useState } from 'react';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import type { PollInput } from '#contracts/communications/chat-forms.ts';
import { CHAT_LIMITS } from '#contracts/communications/chat-limits.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { Field } from '#core/kit/page/fields.tsx';

/**
 * Pairs each setting of the poll with the key of its label. The first names must match the keys of
 * the flags state, which is spread into the poll.
 */
const FLAGS = [
  ['multiple', 'pollMany'],
  ['anonymous', 'pollAnonymous'],
] as const;

interface NewPollDialogProps {
  onClose(): void;
  onCreate(poll: PollInput): void;
}

export function NewPollDialog({ onClose, onCreate }: NewPollDialogProps) {
  const t = useMessengerText();
  const [question, setQuestion] = useState('');
  // Starts with two blank fields, the fewest a poll can have. Fields are only appended, never
  // removed or moved, so their index can serve as key. Those from the third on take the focus when
  // they appear.
  const [typed, setTyped] = useState(['', '']);
  const [flags, setFlags] = useState({ multiple: false, anonymous: false });
  // Blank fields don't count: ' Soup ', '' and 'Salad' give two options, 'Soup' and 'Salad', which
  // is enough to send.
  const options = typed.map((option) => option.trim()).filter(Boolean);
  return (
    <ConfirmDialog
      title={t('newPoll')}
      confirm={t('sendPoll')}
      closeLabel={t('cancel')}
      disabled={!question.trim() || options.length < 2}
      onConfirm={() => onCreate({ question: question.trim(), options, ...flags })}
      onClose={onClose}
    >
      <Field label={t('pollQuestion')}>
        <TextInput
          value={question}
          onChange={setQuestion}
          maxLength={CHAT_LIMITS.pollQuestion}
          data-autofocus
        />
      </Field>
      {typed.map((option, index) => (
        <Field key={index} label={t('pollOption', { n: index + 1 })}>
          <TextInput
            value={option}
            onChange={(text) => setTyped(typed.with(index, text))}
            maxLength={CHAT_LIMITS.pollOption}
            autoFocus={index >= 2}
          />
        </Field>
      ))}
      <div className="app-chat-poll-settings">
        {typed.length < CHAT_LIMITS.pollOptions && (
          <Button
            variant="secondary"
            size="sm"
            icon={<Plus />}
            onClick={() => setTyped([...typed, ''])}
          >
            {t('addOption')}
          </Button>
        )}
        {FLAGS.map(([flag, label]) => (
          <CheckField
            key={flag}
            label={t(label)}
            checked={flags[flag]}
            onChange={(isOn) => setFlags({ ...flags, [flag]: isOn })}
          />
        ))}
      </div>
    </ConfirmDialog>
  );
}
