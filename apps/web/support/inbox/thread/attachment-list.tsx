/*
 * Lists a message's attachments, each with a line for its name, size and download, and a preview
 * if it is a stored picture of a listed type. The status steers everything: only a stored file
 * gets a link, a picture or the button that copies it to the workspace's files. Saving runs
 * through one shared action, and the name it returns replaces the button with a note.
 */
import { Download, FileText, FolderInput } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import { ImageViewer } from '#communications/image-viewer.tsx';
import type { SupportAttachment } from '#contracts/support/conversations.ts';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { isDesktop } from '#core/service/desktop-bridge.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useSupportAction } from '#support/live/support-actions.ts';
import { formatSupportFileSize } from '#support/model/support-formats.ts';
import { SupportError } from '#support/parts/support-states.tsx';
import { useSupportApi } from '#support/support-api.ts';
import { useSupportText } from '#support/support-texts.ts';

/** Never SVG, which would open as a page of the application's own origin. */
const INLINE_TYPES = ['image/png', 'image/jpeg', 'image/gif', 'image/webp'];

export function AttachmentList({ items }: { items: readonly SupportAttachment[] }) {
  const { s } = useSupportText();
  const api = useSupportApi();
  // Decides only whether the save button is drawn.
  const canSave = useWorkspace().membership.permissions.includes('files.create');
  // One action serves the whole list, so while one file is being saved the buttons of the others
  // are disabled too, and an error appears once, below all files.
  const { run, busy, error } = useSupportAction();
  // Maps an attachment's id to the name its copy was given. It lives in this component, so after a
  // remount the save button is back.
  const [savedAs, setSavedAs] = useState<Partial<Record<string, string>>>({});
  const save = (id: string) =>
    run(() => api.saveAttachmentToFiles(id), {
      // The updater form adds to the latest names, so an earlier save is not lost to a stale copy
      // of the map.
      onDone: ({ name }) => setSavedAs((names) => ({ ...names, [id]: name })),
    });

  return (
    <ul className="sup-files" aria-label={s('ibAttachments')}>
      {items.map((file) => {
        const isStored = file.status === 'stored';
        const name = savedAs[file.id];
        return (
          <li key={file.id}>
            {isStored && INLINE_TYPES.includes(file.mimeType) && <InlinePicture file={file} />}
            <FileLine file={file}>
              {isStored && canSave && !name && (
                <IconButton
                  size="sm"
                  label={s('ixSaveToFiles')}
                  icon={<FolderInput />}
                  disabled={busy}
                  onClick={() => save(file.id)}
                />
              )}
            </FileLine>
            {name && (
              <p className="app-note" role="status">
                {s('ixSavedToFiles', { name })}
              </p>
            )}
          </li>
        );
      })}
      {error && (
        <li>
          <SupportError error={error} />
        </li>
      )}
    </ul>
  );
}

function FileLine({ file, children }: { file: SupportAttachment; children: ReactNode }) {
  const { s, language } = useSupportText();
  const api = useSupportApi();
  const { id, fileName: name, sizeBytes, status } = file;
  // An erased file is recognised by status and name together. A rejected file with another name
  // keeps its name and size and reads as unavailable.
  if (status === 'rejected' && name === 'erased') {
    return (
      <p className="sup-file">
        <FileText /> <small>{s('ixFileErased')}</small>
      </p>
    );
  }
  // The name is isolated and the size is forced left to right, so that neither reorders the other
  // in a right-to-left interface.
  return (
    <p className="sup-file">
      <FileText /> <bdi>{name}</bdi>{' '}
      <small dir="ltr">{formatSupportFileSize(sizeBytes, language)}</small>
      {status === 'stored' ? (
        <a
          className="vk-icon-btn vk-icon-btn-sm"
          href={api.attachmentUrl(id)}
          download={name}
          aria-label={s('ibDownload', { name })}
        >
          <Download />
        </a>
      ) : (
        <small>{s(status === 'pending' ? 'ibFilePending' : 'ibFileUnavailable')}</small>
      )}
      {children}
    </p>
  );
}

function InlinePicture({ file }: { file: SupportAttachment }) {
  // The second argument sets this address apart from the download link, which calls attachmentUrl
  // with the id alone.
  const source = useSupportApi().attachmentUrl(file.id, true);
  const [isViewed, setViewed] = useState(false);
  const picture = <img src={source} alt={file.fileName} loading="lazy" />;
  // In a browser the picture opens in a new tab; on the desktop it opens in a viewer within the
  // page. The picture element is the same in both.
  if (!isDesktop) {
    return (
      <a href={source} target="_blank" rel="noopener noreferrer">
        {picture}
      </a>
    );
  }
  // The desktop application would load a new window of its own origin in place of itself.
  return (
    <>
      <button type="button" onClick={() => setViewed(true)}>
        {picture}
      </button>
      {isViewed && (
        <ImageViewer source={source} name={file.fileName} onClose={() => setViewed(false)} />
      )}
    </>
  );
}
