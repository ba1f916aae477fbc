/*
 * Puts the files page together: header, upload controls, tabs, the list or folders, the side panel
 * and the folder dialog. `useFilesView` holds what is chosen (tab, folder, file, search),
 * `useTransfers` holds uploads and downloads, and both are handed down, so the parts below act on
 * the same state. The files and the folders are loaded separately and joined here by folder id.
 */
import { Clock, Cloud, Folder as FolderIcon, FolderPlus } from 'lucide-react';
import { useState } from 'react';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Page, PageHeader } from '#core/kit/page/page.tsx';
import { PageSections } from '#core/kit/page/sections.tsx';
import { useAllRecords } from '#core/resources/all-records.ts';
import { useCompanyRecords } from '#core/resources/company-records.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useFileSignStatuses } from '#sign/file-signing.tsx';
import { useFilesText } from './files-texts.ts';
import { FolderBar, FolderList } from './folders/folder-list.tsx';
import { NewFolderDialog } from './folders/new-folder-dialog.tsx';
import { LinkedTab } from './linked-tab.tsx';
import { FileList } from './list/file-list.tsx';
import { FileSidePanel } from './panel/file-side-panel.tsx';
import { UploadButton, UploadChooser } from './transfers/upload-controls.tsx';
import { useTransfers } from './transfers/use-transfers.ts';
import { useFilesView } from './use-files-view.ts';
import { useOpenFile } from './use-open-file.ts';

export function Files() {
  const f = useFilesText();
  const { organizationId } = useWorkspace();
  const view = useFilesView();
  // The search text goes into the loading of the records, unlike the kind and confidential
  // filters, which `FileList` applies to what is loaded.
  const files = useCompanyRecords(organizationId, 'files', view.search);
  // All of them, or files would not name the folders of a later page.
  const folders = useAllRecords('folders');
  // Gets the open folder and the reload of the files, so transfers know where the user stands and
  // can renew the list.
  const transfers = useTransfers(view.folderId, files.resource.reload);
  const signStatusOf = useFileSignStatuses();
  // Set from two places: the button in the header and the one shown when there are no folders.
  const [isNamingFolder, setNamingFolder] = useState(false);

  // An open folder is a list of files. With the folders tab chosen and a folder open this is
  // false, so the page shows `FileList`, and the main action turns from "New folder" into upload.
  const showsFolders = view.tab === 'folders' && !view.folderId;
  const showsLinks = view.tab === 'external';
  const { openFile, error } = useOpenFile(view.fileId, files);
  // The dash stands in while the folders load and for an id that is not among them.
  const folderNameOf = (id: string) => folders.data?.find((each) => each.id === id)?.name ?? '—';

  /** The files show their folders' names, so one "Try again" serves both. */
  function reload() {
    files.resource.reload();
    folders.reload();
  }

  function showNewFolder(folderId: string) {
    // The new folder is not in the loaded list yet, so the folders are reloaded before it is
    // opened. Until they arrive, its bar shows a dash for the name.
    folders.reload();
    setNamingFolder(false);
    view.openFolder(folderId);
  }

  // Which button the header gets. It appears only for those who may create, and not on the tab of
  // linked files, where neither an upload nor a folder would belong.
  const mainAction = showsFolders ? (
    <PrimaryButton icon={<FolderPlus />} onClick={() => setNamingFolder(true)}>
      {f('flNewFolder')}
    </PrimaryButton>
  ) : (
    <UploadButton transfers={transfers} />
  );

  // A folder count of 0 becomes undefined, so the tab carries no "0". The panel is keyed by file
  // id: choosing another file mounts a new panel, and no state of the previous one carries over.
  // Linked files have no panel here, so it is hidden on their tab even while a file is open in the
  // view. An error of a transfer goes before an error of opening a file.
  return (
    <Page>
      <PageHeader
        service
        title={f('files')}
        actions={transfers.mayCreate && !showsLinks && mainAction}
      />
      {transfers.mayCreate && <UploadChooser transfers={transfers} view={view} />}
      <InlineError error={transfers.error ?? error} />
      <PageSections
        label={f('files')}
        title={f('files')}
        value={view.tab}
        onChange={view.showTab}
        items={[
          { value: 'recent', label: f('recentFiles'), icon: <Clock /> },
          {
            value: 'folders',
            label: f('flFolders'),
            icon: <FolderIcon />,
            count: folders.data?.length || undefined,
          },
          ...(view.hasLinkedTab
            ? [{ value: 'external' as const, label: f('flLinked'), icon: <Cloud /> }]
            : []),
        ]}
      >
        {view.folderId && (
          <FolderBar name={folderNameOf(view.folderId)} onBack={view.closeFolder} />
        )}
        {showsLinks && <LinkedTab />}
        {showsFolders && (
          <FolderList
            folders={folders}
            onOpen={view.openFolder}
            onNew={transfers.mayCreate ? () => setNamingFolder(true) : undefined}
          />
        )}
        {!showsLinks && !showsFolders && (
          <FileList
            files={{ ...files, resource: { ...files.resource, reload } }}
            {...{ view, transfers, folderNameOf, signStatusOf }}
          />
        )}
      </PageSections>
      {openFile && !showsLinks && (
        <FileSidePanel
          key={openFile.id}
          file={openFile}
          folderName={openFile.folder_id && folderNameOf(openFile.folder_id)}
          signed={signStatusOf(openFile.id)}
          busy={transfers.busy}
          error={transfers.error}
          onClose={view.closeFile}
          onDownload={() => transfers.download(openFile)}
        />
      )}
      {isNamingFolder && (
        <NewFolderDialog onClose={() => setNamingFolder(false)} onCreated={showNewFolder} />
      )}
    </Page>
  );
}
