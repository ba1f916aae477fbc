/*
 * Lets the signed-in user view, replace or remove their own agent photo in a small panel opened
 * from an avatar button. useOwnPhoto checks the file, sends it and keeps the answer, so both
 * avatars change without waiting for the parent. AgentPhotoButton calls that hook and hands the
 * result down, which lets a running request and its state outlive a closed panel.
 */
import { useRef, useState } from 'react';
import { SUPPORT_PICTURE_TYPES } from '#contracts/support/support.ts';
import { readAsBase64 } from '#core/browser/files.ts';
import { useFilePicker } from '#core/kit/files/use-file-picker.tsx';
import { useEscape } from '#core/kit/layers/use-escape.ts';
import { usePressOutside } from '#core/kit/layers/use-press-outside.ts';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { checkAgentPhoto } from '#rules/support/agent-rules.ts';
import { useSupportAction } from '#support/live/support-actions.ts';
import { SupportAvatar } from '#support/parts/support-avatar.tsx';
import { SupportError } from '#support/parts/support-states.tsx';
import { useSupportApi } from '#support/support-api.ts';
import { useSupportText } from '#support/support-texts.ts';

interface AgentPhotoProps {
  photoUrl: string | null;
  /**
   * Called after a save or removal has gone through, when the photoUrl passed in is out of date.
   */
  onChanged(): void;
}

export function AgentPhotoButton(props: AgentPhotoProps) {
  const { s } = useSupportText();
  const photo = useOwnPhoto(props);
  const [isOpen, setOpen] = useState(false);
  const area = useRef<HTMLDivElement>(null);
  const button = useRef<HTMLButtonElement>(null);

  // Serves both the button and Escape. Closing removes the panel and whatever in it had focus, so
  // focus goes back to the button; on opening, the panel's autoFocus then takes it over.
  function toggle() {
    photo.clear();
    setOpen(!isOpen);
    button.current?.focus();
  }

  // This only closes. Using toggle here would open a closed panel on an outside press and pull
  // focus away from what was pressed. The area includes the button, so pressing that does not
  // count as outside.
  usePressOutside(area, () => setOpen(false));
  useEscape(toggle, 'menu', isOpen);
  return (
    <div className="sup-photo" ref={area}>
      <Button
        ref={button}
        className="sup-photo-button"
        variant="ghost"
        size="sm"
        aria-expanded={isOpen}
        onClick={toggle}
      >
        <SupportAvatar {...photo.face} size="sm" />
        <span className="vk-visually-hidden">{s('ibPhotoButton')}</span>
      </Button>
      {isOpen && <PhotoPanel photo={photo} />}
    </div>
  );
}

function PhotoPanel({ photo }: { photo: ReturnType<typeof useOwnPhoto> }) {
  const { s } = useSupportText();
  const { face, busy, error, save, remove } = photo;
  const picker = useFilePicker({
    accept: SUPPORT_PICTURE_TYPES.join(),
    // Only the first file is taken.
    onFiles: ([file]) => save(file),
  });
  const choose = face.photoUrl ? 'ibPhotoReplace' : 'ibPhotoUpload';
  return (
    <div className="sup-photo-panel" role="dialog" aria-label={s('ibPhotoTitle')}>
      <SupportAvatar {...face} size="lg" label={s('ibPhotoAlt')} />
      <strong>{s('ibPhotoTitle')}</strong>
      <p className="app-note">{s(face.photoUrl ? 'ibPhotoLead' : 'ibPhotoNone')}</p>
      <SecondaryButton size="sm" autoFocus disabled={busy} onClick={picker.open}>
        {s(busy ? 'ibPhotoSaving' : choose)}
      </SecondaryButton>
      {face.photoUrl && (
        <Button size="sm" disabled={busy} onClick={remove}>
          {s('ibPhotoRemove')}
        </Button>
      )}
      <p className="app-note">{s('ibPhotoRules')}</p>
      <SupportError error={error} />
      {picker.input}
    </div>
  );
}

function useOwnPhoto({ photoUrl, onChanged }: AgentPhotoProps) {
  const { s } = useSupportText();
  const { me } = useWorkspace();
  const api = useSupportApi();
  const { run, setError, ...state } = useSupportAction();
  // An object and not a bare URL, so that null can mean "nothing changed yet" while a photoUrl of
  // null means "removed".
  const [saved, setSaved] = useState<{ photoUrl: string | null } | null>(null);

  function show(answer: { photoUrl: string | null }) {
    setSaved(answer);
    onChanged();
  }

  function save(file: File) {
    // Checked before reading, so an unfit file is neither encoded nor sent. A problem other than
    // 'type' is reported as too large.
    const problem = checkAgentPhoto(file);
    if (problem)
      return setError({ message: s(problem === 'type' ? 'ibPhotoType' : 'ibPhotoTooLarge') });
    // Reading the file is part of the action, so a failed read is handled by run in the same way
    // as a failed request.
    async function send() {
      const photo = { mimeType: file.type, contentBase64: await readAsBase64(file) };
      return api.saveAgentPhoto(me.user.id, photo);
    }
    void run(send, { onDone: show });
  }

  // The saved answer comes last and so overrides the prop, while spreading null adds nothing.
  // After a removal, photoUrl is null here even if the prop still holds the old address.
  const face = { name: me.user.name || me.user.email, seed: me.user.id, photoUrl, ...saved };
  // The request's own answer is not used; the empty photo is supplied here.
  const remove = () =>
    run(() => api.removeAgentPhoto(me.user.id), { onDone: () => show({ photoUrl: null }) });
  return { ...state, face, save, remove };
}
