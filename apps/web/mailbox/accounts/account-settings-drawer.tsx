import { useRef, useState } from 'react';
import type { Mailbox } from '#contracts/mailbox/mailboxes.ts';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { RichTextEditor } from '#mailbox/editor/rich-text-editor.tsx';
import { sanitizeMailHtml } from '#mailbox/editor/sanitize-mail-html.ts';
import { useMailboxAction } from '#mailbox/kit/use-mailbox-action.ts';
import { useMailboxApi } from '#mailbox/mailbox-api.ts';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { DisplayNameField, FormDrawer } from './form-drawer.tsx';

interface AccountSettingsDrawerProps {
  mailbox: Mailbox;
  onClose(): void;
  onSaved(): void;
}

export function AccountSettingsDrawer({ mailbox, onClose, onSaved }: AccountSettingsDrawerProps) {
  const { e } = useMailboxText();
  const api = useMailboxApi();
  const action = useMailboxAction();
  const editor = useRef<HTMLDivElement>(null);
  const [displayName, setDisplayName] = useState(mailbox.displayName);
  const [signatureEnabled, setSignatureEnabled] = useState(mailbox.signatureEnabled);
  const [notify, setNotify] = useState(mailbox.notify);
  const mayEditIdentity = mailbox.ownership === 'personal' || mailbox.access.manage;

  async function save() {
    const signatureHtml = editor.current?.innerHTML ?? mailbox.signatureHtml;
    const identity = { displayName: displayName.trim(), signatureEnabled, signatureHtml };
    const body = { notify, ...(mayEditIdentity && identity) };
    if (await action.run('save', () => api.settings(mailbox.id, body))) onSaved();
  }

  return (
    <FormDrawer
      title={e('settingsTitle', { address: isolateText(mailbox.address) })}
      submitLabel={e(action.busy ? 'saving' : 'save')}
      onSubmit={save}
      {...{ action, onClose }}
    >
      {mayEditIdentity ? (
        <>
          <DisplayNameField
            label={e('displayName')}
            value={displayName}
            onChange={setDisplayName}
          />
          <div className="app-field mb-signature">
            <span>{e('signature')}</span>
            <RichTextEditor
              label={e('signature')}
              initialHtml={sanitizeMailHtml(mailbox.signatureHtml)}
              editorRef={editor}
            />
          </div>
          <Toggle
            label={e('signatureEnabled')}
            checked={signatureEnabled}
            onChange={setSignatureEnabled}
          />
        </>
      ) : (
        <p className="app-note">{e('companySettingsNote')}</p>
      )}
      <Toggle label={e('notify')} checked={notify} onChange={setNotify} />
    </FormDrawer>
  );
}
