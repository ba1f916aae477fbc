/*
 * Renders the editable part of a mail: sender, recipients, subject and text. Values are read from
 * the session's state and each edit goes back through the session, so the fields keep no copy of
 * the mail. Local state covers just which recipient fields are visible and where writing starts.
 * The rich text editor is the exception to the controlled inputs: it takes its HTML as a starting
 * value and is remounted when the draft is reloaded.
 */
import { useEffect, useRef, useState } from 'react';
import { MAILBOX_LIMITS } from '#contracts/mailbox/mailbox-limits.ts';
import type { Mailbox } from '#contracts/mailbox/mailboxes.ts';
import { isFocusLost } from '#core/browser/use-heading-focus.ts';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Select } from '#core/kit/page/fields.tsx';
import { goOnWriting, RichTextEditor } from '#mailbox/editor/rich-text-editor.tsx';
import { AddressText } from '#mailbox/kit/mailbox-states.tsx';
import { subjectDirection } from '#mailbox/kit/text-rules.ts';
import { useMailboxApi } from '#mailbox/mailbox-api.ts';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { RECIPIENT_FIELDS, type RecipientFieldName } from './draft/compose-fields.ts';
import { type ComposeState, type DraftSession, isLocked } from './draft/draft-session.ts';
import { RecipientField } from './recipient-field.tsx';

interface ComposerFieldsProps {
  session: DraftSession;
  state: ComposeState;
  mailboxes: readonly Mailbox[];
}

export function ComposerFields({ session, state, mailboxes }: ComposerFieldsProps) {
  const { e } = useMailboxText();
  const api = useMailboxApi();
  const { fields, pending } = state;
  const editor = useRef<HTMLDivElement>(null);
  const { isShown, show } = useShownFields(state);
  // Whoever answers, or goes on with a draft, has their recipients.
  const [startsInText] = useState(fields.to.length > 0);
  // startsInText is fixed at the first render, so adding the first recipient to a new mail does
  // not pull the focus into the text. With it set, the 'to' field does not take the focus either.
  useEffect(() => {
    if (startsInText && editor.current) goOnWriting(editor.current);
  }, [startsInText]);
  // The editor that was written in is gone then, as is the button that brought one's own words back.
  useEffect(() => {
    // The count is also the editor's key, so each reload builds a new editor from the reloaded
    // HTML. At 0 nothing has been replaced yet, and when the focus is still somewhere it is left
    // there.
    if (state.reloads > 0 && isFocusLost()) editor.current?.focus();
  }, [state.reloads]);

  return (
    // What is typed while the mail leaves would not leave with it.
    <div className="mb-composer-fields" inert={isLocked(state)}>
      {!fields.fromId && <Callout tone="warning">{e('noSendableMailbox')}</Callout>}
      <div className="mb-composer-line">
        <span>{e('fromLabel')}</span>
        <div>
          <From {...{ session, state, mailboxes }} />
        </div>
        {!isShown('cc') && (
          <Button size="sm" variant="ghost" onClick={() => show('cc')}>
            {e('showCc')}
          </Button>
        )}
        {!isShown('bcc') && (
          <Button size="sm" variant="ghost" onClick={() => show('bcc')}>
            {e('showBcc')}
          </Button>
        )}
      </div>
      {RECIPIENT_FIELDS.filter(isShown).map((name) => (
        <RecipientField
          key={name}
          label={e(name)}
          values={fields[name]}
          onChange={(list) => session.change({ [name]: list })}
          text={pending[name]}
          onText={(text) => session.type(name, text)}
          api={api}
          autoFocus={name === 'to' && !startsInText}
        />
      ))}
      <label className="mb-composer-line">
        <span>{e('subject')}</span>
        <input
          dir={fields.subject ? subjectDirection(fields.subject) : undefined}
          placeholder={e('subject')}
          maxLength={MAILBOX_LIMITS.maxSubjectLength}
          value={fields.subject}
          onChange={({ target }) =>
            session.change({ subject: target.value.replace(/[\r\n]/g, ' ') })
          }
        />
      </label>
      <RichTextEditor
        key={state.reloads}
        label={e('bodyLabel')}
        initialHtml={fields.bodyHtml}
        editorRef={editor}
        onChange={() => editor.current && session.change({ bodyHtml: editor.current.innerHTML })}
        onFiles={(files) => void session.addAttachments(files)}
      />
    </div>
  );
}

/** A field that holds somebody is never hidden, and one that was shown stays. */
function useShownFields({ fields, pending }: ComposeState) {
  // 'to' is shown from the start; the other fields join when asked for or when they are filled.
  const [shown, setShown] = useState<RecipientFieldName[]>(['to']);
  const isShown = (name: RecipientFieldName) => shown.includes(name);
  // Text that is typed but not yet a recipient counts as filled too. Otherwise it could sit in a
  // hidden field unseen.
  const filled = RECIPIENT_FIELDS.filter(
    (name) => !isShown(name) && (fields[name].length > 0 || pending[name]),
  );
  // Set during render, so React renders again with the fields in place before it shows anything.
  // It does not loop, because a shown field is no longer among the filled ones.
  if (filled.length > 0) setShown([...shown, ...filled]);
  return { isShown, show: (name: RecipientFieldName) => setShown([...shown, name]) };
}

function From({ session, state: { fields }, mailboxes }: ComposerFieldsProps) {
  const { e } = useMailboxText();
  const sendable = mailboxes.filter(({ access }) => access.send);
  // Whether the present sender is still one that may send. It can fail when access was taken away
  // or no sender is set.
  const canStay = sendable.some(({ id }) => id === fields.fromId);
  // Files that were uploaded in an earlier sitting are in this mailbox only.
  const isBound = fields.attachments.some(({ ref, file }) => ref && 'uploadId' in ref && !file);
  // A choice is offered only for a new mail with somewhere else to go. If the present sender may
  // stay, that takes two sendable mailboxes, itself and another; if it may not, a single one is
  // already an alternative. In the other cases the address stands as plain text.
  if (fields.kind !== 'new' || isBound || sendable.length < (canStay ? 2 : 1)) {
    return (
      <AddressText address={mailboxes.find(({ id }) => id === fields.fromId)?.address ?? ''} />
    );
  }
  // The address is isolated so that a display name written right to left does not reorder it or
  // its brackets.
  const options = sendable.map(({ id, displayName, address }) => ({
    value: id,
    label: displayName ? `${displayName} ${isolateText(`<${address}>`)}` : address,
  }));
  // When the present sender is not among the options, a blank one with its id is put first. The
  // select then shows nothing chosen instead of seeming to have picked a mailbox that the mail
  // does not use.
  return (
    <Select
      size="sm"
      label={e('fromLabel')}
      value={fields.fromId ?? ''}
      onChange={(fromId) => session.change({ fromId })}
      options={canStay ? options : [{ value: fields.fromId ?? '', label: '' }, ...options]}
    />
  );
}
