/*
 * Lets a person edit their display name, pick a ready-made character and start a change of email
 * address. Name and character are kept as drafts until the form is saved, then the session is
 * loaded again so that the new values show. The address is not part of that save: it has its own
 * dialog, which reports back once the address has changed.
 */
import { useState } from 'react';
import { StatusNote } from '#admin/settings/form-parts.tsx';
import { useSettingsText } from '#admin/settings-texts.ts';
import { useAction } from '#core/async/use-action.ts';
import { Form } from '#core/kit/forms/form.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { SaveButton } from '#core/kit/forms/save-button.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { useKeptText } from '#core/kit/forms/use-kept-text.ts';
import { useQuestionBeforeClosing } from '#core/kit/forms/use-question-before-closing.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { productApi } from '#core/service/product-api.ts';
import { useSessionStore } from '#core/session/session-store.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { localName } from '#rules/texts/local-name.ts';
import { useCharacterPresets } from '#world/avatar/presets.ts';
import { EmailChangeDialog } from './email-change-dialog.tsx';

export function ProfileCard() {
  const { s, language } = useSettingsText();
  const { user } = useWorkspace().me;
  const loadSession = useSessionStore((session) => session.load);
  const presets = useCharacterPresets();
  // Undefined means that there is no draft, and the session's name is shown. An emptied field is
  // an empty string, not undefined, so it stays empty while the person types.
  const [name = user.name, setName] = useKeptState<string>('profile/name');
  const [presetKey, setPresetKey] = useKeptText('profile/character');
  useQuestionBeforeClosing(name !== user.name, 'profile/name');
  const [isChangingEmail, setChangingEmail] = useState(false);
  // Outlives the dialog, so that the note about the new address can appear after it has closed.
  const [newEmail, setNewEmail] = useState<string | null>(null);
  const { run, busy, error, notice } = useAction();

  // The order matters. The drafts are dropped only after the session has been reloaded, or the
  // field would briefly fall back to the old name. If a step fails, the later ones are skipped and
  // the drafts stay for another try, though the name may already be saved.
  async function save() {
    await productApi.me.profile({ name: name.trim() });
    // Without a choice no preset matches, and the character is left alone.
    const preset = presets.find(({ key }) => key === presetKey);
    if (preset) await productApi.me.appearance(preset.appearance);
    await loadSession();
    setName(undefined);
    setPresetKey(undefined);
  }

  // Reloading the session brings the new address into the read-only field. It runs without a
  // notice, so the save button does not claim that the form was saved.
  function adoptEmail(email: string) {
    setChangingEmail(false);
    setNewEmail(email);
    void run(loadSession);
  }

  // The dialog stands outside the form because it contains forms of its own: HTML does not allow
  // them nested, and in React a submit event would bubble up to the outer one.
  return (
    <Card title={s('profile')} lead={s('ownProfileLead')}>
      <Form busy={busy} className="st-stack" onSend={() => run(save, { notice: 'saved' })}>
        <Field label={s('displayName')}>
          <TextInput
            required
            minLength={2}
            maxLength={100}
            autoComplete="name"
            value={name}
            onChange={setName}
          />
        </Field>
        <div className="st-row">
          <Field label={s('email')}>
            <input className="app-input" dir="ltr" readOnly value={user.email} />
          </Field>
          <SecondaryButton onClick={() => setChangingEmail(true)}>
            {s('changeEmail')}
          </SecondaryButton>
        </div>
        {newEmail && <StatusNote>{s('emailChanged', { email: newEmail })}</StatusNote>}
        <Field label={s('stepAvatar')} hint={s('wardrobeHint')}>
          <Select
            placeholder={s('keepCharacter')}
            options={presets.map((preset) => ({
              value: preset.key,
              label: localName(language, preset),
            }))}
            value={presetKey}
            onChange={setPresetKey}
          />
        </Field>
        <SaveButton busy={busy} isSaved={Boolean(notice)} />
        <InlineError error={error} />
      </Form>
      {isChangingEmail && (
        <EmailChangeDialog onClose={() => setChangingEmail(false)} onChanged={adoptEmail} />
      )}
    </Card>
  );
}
