/*
 * Lists the files shared in a meeting and lets those who may upload add one. The list is followed
 * at an interval and also reloaded after an upload of one's own. Uploads and downloads run through
 * the panel's shared action, while a failure to load the list gets its own banner here.
 */
import { Download, FileText, Upload } from 'lucide-react';
import { useMeetingText } from '#communications/meetings/meeting-texts.ts';
import { NoticeBanner } from '#communications/meetings/notice-banner.tsx';
import { usePanel } from '#communications/meetings/session/panel-context.ts';
import { useFollowed } from '#communications/meetings/session/use-followed.ts';
import { formatFileSize } from '#communications/notices/labels.ts';
import { isOver, type MeetingDetail } from '#contracts/communications/meetings.ts';
import { useFilePicker } from '#core/kit/files/use-file-picker.tsx';
import { IconButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useLanguage } from '#core/preferences/preferences.ts';
import { meetingUploadOf } from './file-upload.ts';

/**
 * Files of other people can take up to this long, 30 seconds, to appear.
 */
const FILES_EVERY_MS = 30_000;

export function MeetingFiles({ meeting }: { meeting: MeetingDetail }) {
  const { id } = meeting;
  const language = useLanguage();
  const text = useMeetingText();
  const { api, action, describe, may } = usePanel();
  // Undefined until the first answer, which differs from an empty list: the text saying that there
  // are no files needs a length of exactly 0.
  const { data: files, failure, reload } = useFollowed(id, api.files, FILES_EVERY_MS);
  // Compares the key, so another action under way, such as a download, does not make the button
  // say that it is uploading.
  const isUploading = action.busyKey === 'upload';

  // Takes the first file of the selection. The size check and the reading happen inside the
  // action, so their errors take the same path as those of the request, and the reload follows a
  // finished upload.
  const picker = useFilePicker({
    onFiles: ([file]) =>
      action.run(async () => api.upload(id, await meetingUploadOf(file)), {
        key: 'upload',
        onDone: reload,
      }),
  });

  // A meeting that is over shows this part if it has files or if loading them failed. While they
  // load it stays empty, so no heading or hint flashes up and goes away.
  if (isOver(meeting) && !files?.length && !failure) return null;
  return (
    <div className="meeting-stack" data-tight>
      {may.upload && (
        <>
          <SecondaryButton icon={<Upload />} disabled={isUploading} onClick={picker.open}>
            {text(isUploading ? 'cmUploading' : 'cmShareFile')}
          </SecondaryButton>
          <small className="vk-note">{text('cmFileLimit')}</small>
          {picker.input}
        </>
      )}
      {Boolean(failure) && <NoticeBanner notice={describe(failure)} />}
      {files?.length === 0 && <p className="vk-lead">{text('cmNoFiles')}</p>}
      <ul>
        {files?.map((file) => (
          <li key={file.id} className="meeting-row">
            <span className="meeting-row-mark" data-tone="muted">
              <FileText />
            </span>
            <span className="meeting-row-text">
              <bdi>{file.name}</bdi>
              <small>
                <bdi>{file.senderName}</bdi> · {formatFileSize(file.size, language)}
              </small>
            </span>
            <IconButton
              label={text('cmDownloadFile', { name: file.name })}
              icon={<Download />}
              onClick={() => action.run(() => api.download(id, file))}
            />
          </li>
        ))}
      </ul>
    </div>
  );
}
