/*
 * Lays files out as a table with columns for name, classification, size and time of change, plus a
 * download button per row. The name cell is a small component of its own that also carries the
 * folder, the time and the size. Rows are shown in the order given, and opening and downloading
 * are left to the caller.
 */
import { Download } from 'lucide-react';
import { Age, ClassificationChip, FileIcon, FolderName } from '#business/files/file-marks.tsx';
import { isConfidential } from '#business/files/file-rules.ts';
import { useFilesText } from '#business/files/files-texts.ts';
import type { CompanyFile } from '#contracts/files/files.ts';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { useLanguage } from '#core/preferences/preferences.ts';
import { formatByteSize } from '#rules/texts/formats.ts';
import { FileSignChip, type SignStatusOf } from '#sign/file-signing.tsx';
import './file-table.css';

interface FileTableProps {
  files: readonly CompanyFile[];
  /**
   * The file now open in the side panel, handed to the table as its current row.
   */
  openId: string;
  /** Without it, rows do not name their folder. */
  folderNameOf?(id: string): string;
  signStatusOf: SignStatusOf;
  onOpen(id: string): void;
  /**
   * Takes the whole file, where opening needs the id alone.
   */
  onDownload(file: CompanyFile): void;
}

export function FileTable(props: FileTableProps) {
  const { files, openId, folderNameOf, signStatusOf, onOpen, onDownload } = props;
  const language = useLanguage();
  const f = useFilesText();
  // Built anew on each render, since the columns use the language, the words and the callbacks of
  // that render.
  const columns: TableColumn<CompanyFile>[] = [
    {
      key: 'name',
      label: f('flName'),
      className: 'fl-td-name',
      // The folder name has two ways to be missing: `folder_id` is null for a file outside
      // folders, and the optional call gives undefined when the table got no `folderNameOf`.
      // Either way the cell leaves the folder out.
      render: (file) => (
        <FileButton
          file={file}
          folderName={file.folder_id && folderNameOf?.(file.folder_id)}
          onClick={() => onOpen(file.id)}
        />
      ),
    },
    {
      key: 'class',
      label: f('flClass'),
      className: 'fl-td-class',
      render: (file) => {
        const signed = signStatusOf(file.id);
        // An internal file without a signing status gets an empty cell. The classification is
        // shown when it is confidential or restricted, and a signing status brings up the cell for
        // an internal file as well, without the classification.
        if (!isConfidential(file) && !signed) return null;
        return (
          <span className="fl-chips">
            {isConfidential(file) && <ClassificationChip file={file} />}
            <FileSignChip status={signed} />
          </span>
        );
      },
    },
    {
      key: 'size',
      label: f('flSize'),
      className: 'app-td-num app-td-muted fl-wide-only',
      render: (file) => <bdi>{formatByteSize(file.size_bytes, language)}</bdi>,
    },
    {
      key: 'modified',
      label: f('flModified'),
      className: 'app-td-muted fl-wide-only',
      render: (file) => <Age time={file.updated_at} />,
    },
  ];
  // The label of the download button includes the file name, because the icon is the same in all
  // rows and a screen reader could not tell them apart.
  return (
    <DataTable
      label={f('files')}
      rows={files}
      columns={columns}
      currentId={openId}
      rowActions={(file) => (
        <IconButton
          size="sm"
          label={`${f('flDownload')}: ${file.name}`}
          icon={<Download />}
          onClick={() => onDownload(file)}
        />
      )}
    />
  );
}

interface FileButtonProps {
  file: CompanyFile;
  /**
   * Null and undefined are both accepted, matching the two ways in which the table finds no folder
   * name.
   */
  folderName: string | null | undefined;
  onClick(): void;
}

function FileButton({ file, folderName, onClick }: FileButtonProps) {
  const language = useLanguage();
  const f = useFilesText();
  // Time and size appear here under `fl-narrow-only`, the counterpart of `fl-wide-only` on their
  // two columns, so a change to one place needs the other. The label of the button replaces its
  // text for screen readers and says what a click does. A file with an empty name shows a dash,
  // which leaves something to click.
  return (
    <div className="fl-file">
      <FileIcon file={file} />
      <div>
        <button
          type="button"
          aria-label={f('flOpenDetails', { name: file.name })}
          onClick={onClick}
        >
          <bdi className="fl-file-name">{file.name || '—'}</bdi>
        </button>
        <small>
          {folderName && <FolderName name={folderName} />}
          <span className="fl-narrow-only">
            <Age time={file.updated_at} /> · <bdi>{formatByteSize(file.size_bytes, language)}</bdi>
          </span>
        </small>
      </div>
    </div>
  );
}
