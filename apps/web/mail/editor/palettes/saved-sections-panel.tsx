/*
 * Lists the saved sections of the workspace, with search, insertion, renaming and deletion. The
 * typed search is debounced before it becomes part of the request, and the list loads again when
 * the organization, the search or `savedVersion` changes. Two ids steer the rest: one row at a
 * time can turn into a rename form, and one section at a time can be asked about in the delete
 * dialog. Inserting goes straight to the mail store, while renaming and deleting go to the service
 * and are given `reload` to refresh the list.
 */
import { useState } from 'react';
import type { SavedSection } from '#contracts/mail/design/saved-section-calls.ts';
import { useAction } from '#core/async/use-action.ts';
import { useDebouncedValue } from '#core/async/use-debounced-value.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { FormProblem } from '#core/kit/forms/form-problem.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { Button, PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { SearchInput } from '#core/kit/page/fields.tsx';
import { keepShown } from '#core/resources/keep-shown.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useReloadOn } from '#core/resources/use-reload-on.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { savedSectionsApi } from '#mail/editor/editor-api.ts';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import { useReadOnly } from '#mail/editor/use-read-only.ts';

/**
 * Bounds both the search text and the name of a section.
 */
const MOST_LETTERS = 120;

/** `savedVersion` grows whenever a section was saved elsewhere on the page. */
export function SavedSectionsPanel({ savedVersion }: { savedVersion: number }) {
  const { t } = useEditorText();
  const { organizationId } = useWorkspace();
  const [search, setSearch] = useState('');
  const [renamedId, setRenamedId] = useState<string | null>(null);
  const [deletedId, setDeletedId] = useState<string | null>(null);
  // The input shows `search` at once; requests follow this delayed value, so fast typing does not
  // ask for each letter.
  const q = useDebouncedValue(search);
  const api = savedSectionsApi(organizationId);
  const sections = useResource(() => api.list({ q }), [organizationId, q]);
  const { reload } = sections;
  useReloadOn(savedVersion, sections);
  const action = useAction({ reload });

  /** The question, and with it what went wrong there. */
  function close() {
    setDeletedId(null);
    // Without this the error of a failed deletion would still be there when the dialog opens for
    // another section.
    action.clear();
  }

  function remove() {
    // This closes the dialog only if it still asks about the section just removed. If the member
    // closes the question about A while its removal runs and then asks about B, the answer for A
    // finds B's id and leaves that dialog open.
    const close = () => setDeletedId((asked) => (asked === deletedId ? null : asked));
    if (deletedId) void action.run(() => api.remove(deletedId), { onDone: close });
  }

  return (
    <div className="mail-saved">
      <SearchInput
        value={search}
        onChange={(text) => setSearch(text.slice(0, MOST_LETTERS))}
        placeholder={t('stSavedSearch')}
        label={t('stSavedSearch')}
      />
      <ResourceView resource={keepShown(sections, sections.data?.items.length === 0)} keep>
        {({ items }) => (
          <>
            {items.length === 0 && <p className="app-note">{t('stSavedEmpty')}</p>}
            <ul>
              {items.map((item) => (
                <li key={item.id}>
                  {renamedId === item.id ? (
                    <RenameForm item={item} reload={reload} onClose={() => setRenamedId(null)} />
                  ) : (
                    <SavedSectionItem
                      item={item}
                      onRename={() => setRenamedId(item.id)}
                      onDelete={() => setDeletedId(item.id)}
                    />
                  )}
                </li>
              ))}
            </ul>
          </>
        )}
      </ResourceView>
      {deletedId && (
        <ConfirmDialog
          title={t('stSavedDelete')}
          lead={t('stSavedDeleteConfirm')}
          confirm={t('stSavedDelete')}
          danger
          busy={action.busy}
          error={action.error}
          onConfirm={remove}
          onClose={close}
        />
      )}
    </div>
  );
}

interface SavedSectionItemProps {
  item: SavedSection;
  onRename(): void;
  onDelete(): void;
}

function SavedSectionItem({ item, onRename, onDelete }: SavedSectionItemProps) {
  const { t } = useEditorText();
  const readOnly = useReadOnly();
  const { insertSavedSection } = mailBuilderStore.getState();
  // Spread into the three buttons, so read-only mode disables them together. `as const` keeps the
  // size a literal type, which the button props can accept.
  const small = { size: 'sm', disabled: readOnly } as const;
  return (
    <>
      <b dir="auto">{item.name}</b>
      <small className="app-note">
        {t('stSavedBlocks', { count: item.blockCount })}
        {item.excerpt && (
          <>
            {' · '}
            <bdi>{item.excerpt}</bdi>
          </>
        )}
      </small>
      <div className="mail-saved-actions">
        <SecondaryButton {...small} onClick={() => insertSavedSection(item.section)}>
          {t('stSavedInsert')}
        </SecondaryButton>
        <Button {...small} onClick={onRename}>
          {t('stSavedRename')}
        </Button>
        <Button {...small} onClick={onDelete}>
          {t('stSavedDelete')}
        </Button>
      </div>
    </>
  );
}

interface RenameFormProps {
  item: SavedSection;
  reload(): void;
  onClose(): void;
}

/**
 * Edits the name of one section in place of its row. The form closes after a successful save or on
 * cancel; after a failed save it stays, with the typed name and the problem shown.
 */
function RenameForm({ item, reload, onClose }: RenameFormProps) {
  const { t } = useEditorText();
  const api = savedSectionsApi(useWorkspace().organizationId);
  // The form starts from the name and version of the listed item, and the version goes along with
  // the save so that the service can tell which state was renamed. The key contains the item's id,
  // so what is kept for one section is not mixed up with another.
  const form = useVersionedForm({
    values: { name: item.name },
    version: item.version,
    keptAs: `mail-section/${item.id}`,
    // Spaces at the ends are dropped here and not while typing, where they would vanish between
    // two words. The submit button is disabled for a name made of spaces alone.
    save: ({ name }, version) => api.rename(item.id, { name: name.trim(), version }),
    reload,
  });
  const { name } = form.values;
  function cancel() {
    // Cancelling gives up the typed name as well, so it is discarded before the form goes away.
    form.discard();
    onClose();
  }
  return (
    <form
      onSubmit={async (event) => {
        // Otherwise the browser would submit the form itself and load the page anew.
        event.preventDefault();
        if (await form.save()) onClose();
      }}
    >
      <TextInput
        aria-label={t('stSectionName')}
        value={name}
        onChange={(typed) => form.change({ name: typed })}
        readOnly={form.busy}
        maxLength={MOST_LETTERS}
        autoFocus
      />
      <div className="mail-saved-actions">
        <PrimaryButton type="submit" size="sm" disabled={form.busy || !name.trim()}>
          {t('save')}
        </PrimaryButton>
        <Button size="sm" onClick={cancel}>
          {t('cancel')}
        </Button>
      </div>
      <FormProblem form={form} />
    </form>
  );
}
