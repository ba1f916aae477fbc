/*
 * Edits a mailbox's display name, signature and notification switch in a drawer. A versioned form
 * holds the values; the signature travels both ways between it and the rich text editor, out
 * through `onChange` and back in through a layout effect. Users who may not change the identity
 * see only a note and the notification switch.
 */
import { useLayoutEffect, useRef } from 'react';
import type { Mailbox } from '#contracts/mailbox/mailboxes.ts';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { RichTextEditor } from '#mailbox/editor/rich-text-editor.tsx';
import { sanitizeMailHtml } from '#mailbox/editor/sanitize-mail-html.ts';
import { useMailboxApi } from '#mailbox/mailbox-api.ts';
import { mailboxErrorMessage, useMailboxText } from '#mailbox/mailbox-texts.ts';
import { fieldsOf } from '#rules/records/fields-of.ts';
import { DisplayNameField, RecordDrawer } from './form-drawer.tsx';

interface AccountSettingsDrawerProps {
  mailbox: Mailbox;
  /** Loads the mailbox again. */
  reload(): void;
  onClose(): void;
  onSaved(): void;
}

export function AccountSettingsDrawer(props: AccountSettingsDrawerProps) {
  const { mailbox, reload, onClose, onSaved } = props;
  const { e } = useMailboxText();
  const api = useMailboxApi();
  // Stays null where the editor is not rendered; both the effect and `onChange` allow for that.
  const editor = useRef<HTMLDivElement>(null);
  // A personal mailbox needs no further right, any other needs `access.manage`. The flag decides
  // both which fields appear and which are sent.
  const mayEditIdentity = mailbox.ownership === 'personal' || mailbox.access.manage;
  const form = useVersionedForm({
    values: {
      ...fieldsOf(mailbox, 'displayName', 'signatureEnabled', 'notify'),
      // Here, so that it is also saved as cleaned where nobody has written in it.
      signatureHtml: sanitizeMailHtml(mailbox.signatureHtml),
    },
    version: mailbox.version,
    keptAs: `mailbox/${mailbox.id}/settings`,
    loaded: mailbox,
    // `signature` collects what is left, `signatureEnabled` and `signatureHtml`. If the user may
    // not edit the identity, spreading `false` adds nothing and the settings hold only `notify`.
    // The version goes along as the state the user has seen.
    save({ notify, displayName, ...signature }, version) {
      const identity = { displayName: displayName.trim(), ...signature };
      const settings = { notify, ...(mayEditIdentity && identity) };
      return api.settings(mailbox.id, settings, { seen: { version } });
    },
    reload,
    describe: mailboxErrorMessage,
  });
  const { values, change } = form;
  const { signatureHtml } = values;

  // The editor reads its text once. What it does not hold yet is a colleague's newer signature.
  useLayoutEffect(() => {
    const text = editor.current;
    // After typing, the form holds exactly the editor's `innerHTML`, so the two match and the
    // assignment is skipped. Writing it anyway would rebuild the content and lose the caret.
    if (text && text.innerHTML !== signatureHtml) text.innerHTML = signatureHtml;
  }, [signatureHtml]);

  return (
    <RecordDrawer
      title={e('settingsTitle', { address: mailbox.address })}
      {...{ form, onClose, onSaved }}
    >
      {mayEditIdentity ? (
        <>
          <DisplayNameField
            label={e('displayName')}
            value={values.displayName}
            onChange={(displayName) => change({ displayName })}
          />
          <div className="app-field mb-signature">
            <span>{e('signature')}</span>
            <RichTextEditor
              label={e('signature')}
              initialHtml={signatureHtml}
              editorRef={editor}
              onChange={() => change({ signatureHtml: editor.current?.innerHTML ?? '' })}
            />
          </div>
          <Toggle
            label={e('signatureEnabled')}
            checked={values.signatureEnabled}
            onChange={(signatureEnabled) => change({ signatureEnabled })}
          />
        </>
      ) : (
        <p className="app-note">{e('companySettingsNote')}</p>
      )}
      <Toggle
        label={e('notify')}
        checked={values.notify}
        onChange={(notify) => change({ notify })}
      />
    </RecordDrawer>
  );
}
