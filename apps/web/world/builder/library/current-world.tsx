/*
 * Offers what can be done with the world that is open: save, export, import, copy, reset, or go
 * back to an earlier version. Except for the export, this work runs through the library's act, and
 * while the library is busy the surrounding fieldset disables all the controls inside it. The
 * parts below get the library passed down and use the engine that act hands to their callbacks.
 */
import { Download, RotateCcw, Save, Upload } from 'lucide-react';
import { type FormEvent, useState } from 'react';
import { useFilePicker } from '#core/kit/files/use-file-picker.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { CollapsibleGroup } from '#core/kit/overlay/collapsible-group.tsx';
import { OverlayField } from '#core/kit/overlay/fields.tsx';
import { useLanguage } from '#core/preferences/preferences.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { readWorldFile } from '#rules/office/format/world-codec.ts';
import { useWorldClient } from '#world/state/world-contexts.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { MAX_NAME_LENGTH } from './create-office-dialog.tsx';
import { formatSaveTime, LIBRARY_TEXTS } from './library-texts.ts';
import type { Library } from './use-library.ts';

type InLibrary = { library: Library };

export function CurrentWorld({ library }: InLibrary) {
  const t = useTexts(LIBRARY_TEXTS);
  const engine = useWorldClient();
  const name = worldUiStore(({ world }) => world?.name ?? '');
  const [showsReset, setShowsReset] = useState(false);
  const picker = useFilePicker({
    label: t('importFile'),
    accept: '.json,application/json',
    // Only the first file is used. It is read inside act, so a file that cannot be read fails in
    // the same way as an import that the engine refuses.
    onFiles: ([file]) => library.act(async () => engine.importWorld(await readWorldFile(file))),
  });

  // Disabling the fieldset reaches the nested form, the reset options and the versions as well, so
  // none of them needs a busy check of its own.
  return (
    <fieldset className="velkari-current-world" disabled={library.busy}>
      <div>
        <span className="vk-eyebrow">{t('currentWorld')}</span>
        <h3>
          <bdi>{name}</bdi>
        </h3>
      </div>
      <div className="velkari-library-actions">
        <SecondaryButton icon={<Save />} onClick={() => library.act(() => engine.save())}>
          {t('save')}
        </SecondaryButton>
        <SecondaryButton icon={<Download />} onClick={() => engine.exportWorld()}>
          {t('export')}
        </SecondaryButton>
        <SecondaryButton icon={<Upload />} onClick={picker.open}>
          {t('import')}
        </SecondaryButton>
        {picker.input}
        <Button
          icon={<RotateCcw />}
          aria-expanded={showsReset}
          onClick={() => setShowsReset(!showsReset)}
        >
          {t('reset')}
        </Button>
      </div>
      <CopyForm library={library} original={name} />
      {showsReset && <ResetOptions library={library} onCancel={() => setShowsReset(false)} />}
      {library.versions.length > 0 && <Versions library={library} />}
    </fieldset>
  );
}

function CopyForm({ library, original }: InLibrary & { original: string }) {
  const t = useTexts(LIBRARY_TEXTS);
  // Kept in state without a setter, so the suggestion stays the same when the world's name or the
  // language changes later. It is cut here because an input's maxLength limits typing but not a
  // value set by code. With an original name of 80 characters the cut removes the whole addition
  // and leaves the original name.
  const [usualName] = useState(`${original} · ${t('copy')}`.slice(0, MAX_NAME_LENGTH));
  const [name, setName] = useState(usualName);

  function saveCopy(event: FormEvent) {
    // Otherwise the browser would send the form itself and load the page anew.
    event.preventDefault();
    void library.act(async (engine) => {
      // The suggestion returns only after the copy is saved. If saving fails, the next line is not
      // reached and the typed name stays for another try.
      await engine.saveWorldCopy(name);
      setName(usualName);
    });
  }

  return (
    <form onSubmit={saveCopy}>
      <OverlayField label={t('copyName')}>
        <TextInput required maxLength={MAX_NAME_LENGTH} value={name} onChange={setName} />
      </OverlayField>
      <SecondaryButton type="submit">{t('saveCopy')}</SecondaryButton>
    </form>
  );
}

/**
 * Appears only after the reset button was pressed, so a reset takes two steps. Neither choice
 * closes the options; cancelling or pressing the reset button again does. As act is taken out of
 * the library and called on its own, it must not depend on "this".
 */
function ResetOptions({ library: { act }, onCancel }: InLibrary & { onCancel(): void }) {
  const t = useTexts(LIBRARY_TEXTS);
  return (
    <fieldset className="velkari-library-actions" aria-label={t('resetOptions')}>
      <p className="vk-lead">{t('resetNote')}</p>
      <Button variant="danger" onClick={() => act((engine) => engine.resetWorld('initial'))}>
        {t('resetInitial')}
      </Button>
      <Button variant="danger" onClick={() => act((engine) => engine.resetWorld('empty'))}>
        {t('resetEmpty')}
      </Button>
      <Button onClick={onCancel}>{t('cancel')}</Button>
    </fieldset>
  );
}

/**
 * Lists the versions in the order the library gives them. The version number is the key of its row
 * as well as what the engine gets for restoring, so it has to be unique within the list. The group
 * starts closed and shows the number of versions in its heading.
 */
function Versions({ library: { versions, act } }: InLibrary) {
  const t = useTexts(LIBRARY_TEXTS);
  const language = useLanguage();
  return (
    <CollapsibleGroup title={t('versions')} trailing={versions.length} open={false}>
      <ul className="velkari-versions">
        {versions.map(({ version, savedAt }) => (
          <li key={version}>
            {t('version', { version })}
            <span className="vk-note">{formatSaveTime(savedAt, language)}</span>
            <SecondaryButton
              size="sm"
              onClick={() => act((engine) => engine.restoreVersion(version))}
            >
              {t('restore')}
            </SecondaryButton>
          </li>
        ))}
      </ul>
    </CollapsibleGroup>
  );
}
