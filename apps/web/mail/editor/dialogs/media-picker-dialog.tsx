/*
 * Offers three ways to choose an image: upload one, click one from the library, or type its
 * address. All three end in onPick with a URL and an alternative text. The library comes in pages,
 * and the upload area appears only for members who hold the permission to create.
 */
import { useEffect, useRef, useState } from 'react';
import { useCursorPages } from '#core/async/use-cursor-pages.ts';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { LoadMore } from '#core/kit/lists/load-more.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useMay, useWorkspace } from '#core/session/workspace.tsx';
import { ImageDrop } from '#mail/settings/media/image-drop.tsx';
import { mediaApi } from '#mail/settings/media/media-api.ts';
import { useDialogText } from './dialog-texts.ts';
import './dialogs.css';

const PAGE_SIZE = '60';

interface MediaPickerDialogProps {
  /** Closing is up to the caller. */
  onPick(url: string, altText: string): void;
  onClose(): void;
}

export function MediaPickerDialog({ onPick, onClose }: MediaPickerDialogProps) {
  const { t } = useDialogText();
  const { organizationId } = useWorkspace();
  const mayUpload = useMay()('marketing.create');
  // The first page is asked for without a cursor; later pages add the one they are given. A change
  // of organization starts the list anew.
  const library = useCursorPages(
    (cursor) => mediaApi(organizationId).list({ limit: PAGE_SIZE, ...(cursor && { cursor }) }),
    [organizationId],
  );
  const [typed, setTyped] = useState('');
  // Blanks alone leave this empty, which disables the submit button and with it sending the form
  // by the Enter key.
  const url = typed.trim();
  // An upload can finish after the dialog is gone. A ref lets its callback read the present state,
  // where a value from an earlier render would be out of date.
  const isOpen = useRef(false);
  useEffect(() => {
    // Set in the effect and not just as a starting value: in development, Strict Mode runs the
    // cleanup and then the effect again, which would otherwise leave this false.
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);
  return (
    <Dialog
      size="lg"
      title={t('bMediaTitle')}
      closeLabel={t('close')}
      onClose={onClose}
      footer={
        <form
          className="mail-picker-address"
          onSubmit={(event) => {
            // Stops the browser from loading a new page for the form.
            event.preventDefault();
            // React passes events up the component tree, even out of a portal, so a form around
            // this dialog would otherwise take this for its own submit.
            event.stopPropagation();
            // An address that was typed brings no alternative text with it.
            onPick(url, '');
          }}
        >
          <TextInput
            dir="ltr"
            aria-label={t('bImageUrl')}
            placeholder={t('bImageUrl')}
            value={typed}
            onChange={setTyped}
          />
          <PrimaryButton type="submit" disabled={!url}>
            {t('bMediaUse')}
          </PrimaryButton>
        </form>
      }
    >
      {mayUpload && (
        <ImageDrop
          label={t('bMediaTitle')}
          // Whoever closes the dialog meanwhile wants no picture.
          onChange={(media) => isOpen.current && onPick(media.url, media.altText)}
        />
      )}
      <ResourceView resource={library.resource}>
        {() =>
          library.items.length === 0 ? (
            <p className="app-note">{t('bMediaEmpty')}</p>
          ) : (
            <>
              <ul className="mail-picker">
                {library.items.map((media) => (
                  <li key={media.id}>
                    <button type="button" onClick={() => onPick(media.url, media.altText)}>
                      <img src={media.url} alt={media.altText || media.name} loading="lazy" />
                      <bdi>{media.name}</bdi>
                    </button>
                  </li>
                ))}
              </ul>
              <LoadMore pager={library} label={t('loadMore')} />
            </>
          )
        }
      </ResourceView>
    </Dialog>
  );
}
