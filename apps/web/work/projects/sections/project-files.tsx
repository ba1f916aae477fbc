/*
 * The files tab of a project: its own files with search, upload and download, followed by panels
 * for outside sources when integrations are on. ProjectFiles loads the list and holds the search
 * text, useUpload handles picking and sending a file, and FileTable filters and draws the rows. An
 * upload ends in the caller's onChanged, while the list registers its reload with useWorkChanged;
 * the two meet through the work-change announcement, not by a direct call.
 */
import { Download, Upload } from 'lucide-react';
import { useState } from 'react';
import { ExternalFilesSection } from '#business/integrations/external-files-section.tsx';
import { GithubProjectPanel } from '#business/integrations/github-project-panel.tsx';
import { fitsSizeLimit, MAX_ATTACHMENT_BYTES } from '#contracts/uploads.ts';
import type { ProjectFile } from '#contracts/work/work.ts';
import { useAction } from '#core/async/use-action.ts';
import { uploadBodyOf } from '#core/browser/files.ts';
import { useFilePicker } from '#core/kit/files/use-file-picker.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { IconButton, PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { SearchInput } from '#core/kit/page/fields.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useHasModule } from '#core/session/workspace.tsx';
import { formatByteSize, formatWorkDateTime } from '#rules/texts/formats.ts';
import { containsFolded } from '#rules/texts/search-matching.ts';
import { showFailureToast } from '#work/actions/work-toast.tsx';
import { useOpenTask } from '#work/model/task-address.ts';
import { useWorkChanged } from '#work/model/work-changes.ts';
import { useWorkApi, useWorkPermissions } from '#work/model/work-hooks.ts';
import type { ProjectPartProps } from '#work/projects/project-marks.tsx';
import { useProjectText } from '#work/texts/project-texts.ts';
import './sections.css';

export function ProjectFilesTab(part: ProjectPartProps) {
  // One module switch governs both panels; the project's own files do not depend on it.
  const integrations = useHasModule('module.integrations');
  return (
    <div className="wk-stack">
      <ProjectFiles {...part} />
      {integrations && <ExternalFilesSection target={{ type: 'projects', id: part.p.id }} />}
      {integrations && <GithubProjectPanel projectId={part.p.id} />}
    </div>
  );
}

function ProjectFiles(part: ProjectPartProps) {
  const { w } = useProjectText();
  const api = useWorkApi();
  const { uploadFiles, updateProject } = useWorkPermissions();
  const files = useResource(() => api.files(part.p.id), [api, part.p.id]);
  useWorkChanged(files.reload);
  const [filter, setFilter] = useState('');
  const { picker, busy, error } = useUpload(part);
  // Needs both permissions, as an upload adds a file and also links it to the project. Without
  // them this is false, which removes the button and, further down, the picker's input as well.
  const upload = uploadFiles && updateProject && (
    <PrimaryButton size="sm" icon={<Upload />} disabled={busy} onClick={picker.open}>
      {w('upload')}
    </PrimaryButton>
  );
  return (
    <Card flush className="wk-project-files">
      <div className="wk-stack">
        <Toolbar end={upload}>
          <SearchInput
            size="sm"
            label={w('searchFiles')}
            placeholder={w('searchFiles')}
            value={filter}
            onChange={setFilter}
          />
          <span className="app-note">{w('filesCanonicalNote')}</span>
        </Toolbar>
        {upload && picker.input}
        <InlineError error={error} />
      </div>
      <ResourceView resource={files} keep>
        {({ items }) => <FileTable files={items} filter={filter} />}
      </ResourceView>
    </Card>
  );
}

/**
 * Joins two sources of error into one: a file refused here for its size, and a request that failed
 * in useAction. The component shows whichever is returned in a single place.
 */
function useUpload({ p, onChanged }: ProjectPartProps) {
  const { w } = useProjectText();
  const api = useWorkApi();
  const { run, busy, error } = useAction({ reload: onChanged });
  const [isRefused, setRefused] = useState(false);

  function upload(file: File) {
    const fits = fitsSizeLimit(file, MAX_ATTACHMENT_BYTES);
    // Set before the early return and on every pick, so a file that fits clears the refusal of the
    // one before.
    setRefused(!fits);
    if (!fits) return;
    // The link ties the file to this project. `as const` keeps the literal types that the upload
    // body expects.
    const place = { classification: 'internal', link: { type: 'projects', id: p.id } } as const;
    // The file is read inside `run`, so a failure to read it is reported like a failed request.
    // `place` is spread last and wins over fields of the same name.
    void run(async () => api.uploadFile({ ...(await uploadBodyOf(file)), ...place }));
  }

  // Only the first file of a selection is sent.
  const picker = useFilePicker({ onFiles: ([file]) => upload(file) });
  // A refusal takes precedence over an older request error, since it concerns the latest pick.
  return { picker, busy, error: isRefused ? { message: w('fileTooLarge') } : error };
}

function FileTable({ files, filter }: { files: ProjectFile[]; filter: string }) {
  const { w } = useProjectText();
  const api = useWorkApi();
  // Downloading has a permission of its own, separate from the two that uploading needs; without
  // it the rows carry no action.
  const mayDownload = useWorkPermissions().files;
  // A failed download goes to a toast, apart from the upload error shown above the table.
  const download = ({ id, name }: ProjectFile) => (
    <IconButton
      size="sm"
      label={`${w('download')}: ${name}`}
      icon={<Download />}
      onClick={() => api.download(id, name).catch(showFailureToast)}
    />
  );
  // The search looks at file names only and runs on the loaded list, without a new request.
  // `outOf` gets the unfiltered length, so the table can tell how many files the search left out.
  return (
    <DataTable
      label={w('navFiles')}
      columns={useFileColumns()}
      rows={files.filter(({ name }) => containsFolded(name, filter))}
      outOf={files.length}
      rowActions={mayDownload ? download : undefined}
      empty={<EmptyState title={w('noProjectFiles')} lead={w('noProjectFilesLead')} />}
    />
  );
}

/**
 * A hook, because it reads texts and the task opener; FileTable must therefore call it on every
 * render, as it does inline in its props.
 */
function useFileColumns(): TableColumn<ProjectFile>[] {
  const { w, language } = useProjectText();
  const openTask = useOpenTask();
  // Builds the plain columns. The key serves as column key and text key at once, which is why its
  // type is limited to names that exist as both.
  const muted = (key: 'size' | 'uploadedBy' | 'updated', read: (file: ProjectFile) => string) => ({
    key,
    label: w(key),
    className: 'app-td-muted',
    // Isolates the value's writing direction, so a Latin name or size does not disturb an Arabic
    // row.
    render: (file: ProjectFile) => <bdi>{read(file)}</bdi>,
  });
  return [
    {
      key: 'name',
      label: w('name'),
      className: 'app-td-title',
      render: ({ name, mime_type }) => (
        <span className="wk-named">
          <strong dir="auto">{name}</strong>
          <small className="app-note">{mime_type}</small>
        </span>
      ),
    },
    muted('size', (file) => formatByteSize(file.size_bytes, language)),
    muted('uploadedBy', (file) => file.uploader_name ?? '—'),
    muted('updated', (file) => formatWorkDateTime(file.updated_at, language)),
    {
      key: 'linkedTo',
      label: w('linkedTo'),
      // A file attached to a task gets a chip that opens that task; with no task id it belongs to
      // the project directly, and the chip is a plain label.
      render: ({ task_id, task_name }) =>
        task_id ? (
          <Chip tone="purple" onClick={() => openTask(task_id)}>
            <bdi>{task_name}</bdi>
          </Chip>
        ) : (
          <Chip tone="info">{w('project')}</Chip>
        ),
    },
  ];
}
