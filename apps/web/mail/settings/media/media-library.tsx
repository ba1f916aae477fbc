/*
 * Lists the pictures of a workspace page by page, with upload, deletion and picking as the caller
 * allows. The pager supplies the rows and the resource behind it; a stored upload reloads that
 * resource, and the action for deleting is given the same reload. Deleting passes through a
 * question first.
 */
import { Images } from 'lucide-react';
import type { MailMedia } from '#contracts/mail/settings/media.ts';
import { useAction } from '#core/async/use-action.ts';
import { useCursorPages } from '#core/async/use-cursor-pages.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { LoadMore } from '#core/kit/lists/load-more.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useMailText } from '#mail/mail-texts.ts';
import { mediaApi } from './media-api.ts';
import { MediaRow } from './media-row.tsx';
import { MEDIA_TEXTS } from './media-texts.ts';
import { MediaUploadForm } from './media-upload-form.tsx';
import './media.css';

const PAGE_SIZE = '24';

interface MailMediaLibraryProps {
  canUpload: boolean;
  canDelete: boolean;
  /** Gives each picture a button to use it. */
  onPick?: ((media: MailMedia) => void) | undefined;
}

export function MailMediaLibrary({ canUpload, canDelete, onPick }: MailMediaLibraryProps) {
  const { t } = useMailText(MEDIA_TEXTS);
  const { organizationId } = useWorkspace();
  // The first request has no cursor, and spreading undefined adds nothing, so it asks for { limit:
  // '24' }; later ones add the cursor. The pages belong to one organization, which is why its id
  // is listed as a dependency.
  const pager = useCursorPages(
    (cursor) => mediaApi(organizationId).list({ limit: PAGE_SIZE, ...(cursor && { cursor }) }),
    [organizationId],
  );
  const { resource, items } = pager;
  // One action serves all rows, so while one picture is being deleted the delete buttons of the
  // others are off too.
  const { run, busy, error } = useAction({ reload: resource.reload });
  const { ask, dialog } = useConfirm();
  // Only asks; the call goes out from the second function, once the question is confirmed. The
  // question shows up through the dialog rendered at the end of the list.
  const remove = ({ id, name }: MailMedia) =>
    ask(
      { title: t('deleteMediaConfirm', { name }), confirm: t('delete'), danger: true },
      () => void run(() => mediaApi(organizationId).remove(id)),
    );
  // The view's function ignores its argument and reads the items of the pager instead. A missing
  // onPick or permission is passed to the rows as undefined, which hides the button there.
  return (
    <div className="mail-media">
      {canUpload && <MediaUploadForm onStored={resource.reload} />}
      <InlineError error={error} />
      <ResourceView resource={resource} keep>
        {() =>
          items.length === 0 ? (
            <EmptyState icon={<Images />} title={t('noMedia')} />
          ) : (
            <>
              <ul ref={keepFocusInList}>
                {items.map((media) => (
                  <MediaRow
                    key={media.id}
                    media={media}
                    busy={busy}
                    onPick={onPick && (() => onPick(media))}
                    onDelete={canDelete ? () => remove(media) : undefined}
                  />
                ))}
              </ul>
              <LoadMore pager={pager} label={t('loadMore')} />
            </>
          )
        }
      </ResourceView>
      {dialog}
    </div>
  );
}
