/*
 * Shows the files of the whole company or of one folder, with search, filters, a drop area and
 * paging. The loaded pages are narrowed by folder and filter on the client and then sorted for the
 * table. The filters get the files before that last narrowing, and the pager for more gets the
 * narrowed list.
 */
import { SearchX } from 'lucide-react';
import { fitsFileFilter, lastChangedFirst } from '#business/files/file-rules.ts';
import { useFilesText } from '#business/files/files-texts.ts';
import { DropCard, UploadButton } from '#business/files/transfers/upload-controls.tsx';
import type { Transfers } from '#business/files/transfers/use-transfers.ts';
import type { FilesView } from '#business/files/use-files-view.ts';
import type { CompanyFile } from '#contracts/files/files.ts';
import type { Pager } from '#core/async/use-cursor-pages.ts';
import { useNarrowedPages } from '#core/async/use-narrowed-pages.ts';
import { LoadMore } from '#core/kit/lists/load-more.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { SearchInput } from '#core/kit/page/fields.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import type { SignStatusOf } from '#sign/file-signing.tsx';
import { FileFilters } from './file-filters.tsx';
import { FileTable } from './file-table.tsx';

interface FileListProps {
  /**
   * The page replaces the `reload` in it with one that also renews the folders.
   */
  files: Pager<CompanyFile>;
  view: FilesView;
  transfers: Transfers;
  folderNameOf(id: string): string;
  signStatusOf: SignStatusOf;
}

/** The search field stands outside the `ResourceView`, which every new search replaces. */
export function FileList(props: FileListProps) {
  const f = useFilesText();
  const { view, transfers, folderNameOf } = props;
  // Without an open folder all files pass, including those that lie in one.
  const isInView = (file: CompanyFile) => !view.folderId || file.folder_id === view.folderId;
  // Works on loaded pages alone, so a folder can look empty while its files are on a page still to
  // come.
  const files = useNarrowedPages(
    props.files,
    (file) => isInView(file) && fitsFileFilter(file, view.filter),
  );
  // "Load more" stands below the empty state too, because a later page may hold the first match.
  // Sorting covers the pages loaded so far, so a new page can place rows between those already
  // shown. In an open folder the table gets no `folderNameOf`, as each row would repeat the same
  // name. `hasMore` comes from the list before narrowing, whose cursor is null after the last
  // page.
  return (
    <>
      <Toolbar>
        <SearchInput
          label={f('flSearch')}
          placeholder={f('flSearch')}
          value={view.search}
          onChange={view.setSearch}
        />
        <FileFilters
          files={[...props.files.items].filter(isInView)}
          hasMore={props.files.nextCursor !== null}
          view={view}
        />
      </Toolbar>
      <DropCard transfers={transfers} folderName={view.folderId && folderNameOf(view.folderId)}>
        <ResourceView resource={files.resource} keep>
          {() => (
            <>
              {files.items.length === 0 ? (
                <NoFiles {...props} />
              ) : (
                <FileTable
                  files={lastChangedFirst(files.items)}
                  openId={view.fileId}
                  folderNameOf={view.folderId ? undefined : folderNameOf}
                  signStatusOf={props.signStatusOf}
                  onOpen={view.openFile}
                  onDownload={transfers.download}
                />
              )}
              <LoadMore pager={files} label={f('flLoadMore')} />
            </>
          )}
        </ResourceView>
      </DropCard>
    </>
  );
}

/**
 * Two reasons for an empty list call for two ways out: clear the conditions, or add a file.
 */
function NoFiles({ view, transfers }: FileListProps) {
  const f = useFilesText();
  // Comes before the texts for an empty folder, because with a search or filter set the list says
  // nothing about whether the folder holds files.
  if (view.search || view.isFiltered) {
    const clear = (
      <SecondaryButton onClick={view.clearSearchAndFilter}>{f('flClearFilters')}</SecondaryButton>
    );
    return <EmptyState icon={<SearchX />} title={f('flNoMatch')} action={clear} />;
  }
  // The lead about shared files is left out in a folder, and the upload button is there only for
  // those who may create.
  return (
    <EmptyState
      title={f(view.folderId ? 'flFolderEmpty' : 'flEmpty')}
      lead={!view.folderId && f('flEmptyLead')}
      action={transfers.mayCreate && <UploadButton transfers={transfers} variant="secondary" />}
    />
  );
}
