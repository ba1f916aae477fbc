/*
 * Turns the address parameters into typed view state and hands back the functions that change
 * them. No state is held here: a setter writes to the address, and the next render reads the
 * result. Unknown values fall back to defaults, so a mistyped or outdated link still gives a
 * usable view.
 */
import { useAddressFilters } from '#core/routes/use-address-filters.ts';
import { useRecordStep } from '#core/routes/use-record-step.ts';
import { useHasModule } from '#core/session/workspace.tsx';
import { FILE_KINDS, type FileFilter } from './file-rules.ts';

const NO_FILTER = { kind: 'all', confidential: '' };
/**
 * An empty string stands for "not set", and the flags `confidential` and `upload` count as on only
 * when they are '1'.
 */
const DEFAULTS = { tab: 'recent', folder: '', q: '', file: '', upload: '', ...NO_FILTER };

export type FilesTab = 'recent' | 'folders' | 'external';
export type FilesView = ReturnType<typeof useFilesView>;

/** What the page shows. It lives in the address, so that a link or a reload shows the same. */
export function useFilesView() {
  const [address, set] = useAddressFilters(DEFAULTS);
  const beside = useRecordStep(address.file !== '');
  const hasLinkedTab = useHasModule('module.integrations');
  const otherTabs: FilesTab[] = hasLinkedTab ? ['folders', 'external'] : ['folders'];
  // Without the integrations module, 'external' is not among the tabs, so an address with
  // `tab=external` shows 'recent'.
  const tab = otherTabs.find((one) => one === address.tab) ?? 'recent';
  const filter: FileFilter = {
    kind: FILE_KINDS.find((kind) => kind === address.kind) ?? 'all',
    confidentialOnly: address.confidential === '1',
  };
  return {
    tab,
    hasLinkedTab,
    filter,
    isFiltered: filter.kind !== 'all' || filter.confidentialOnly,
    search: address.q,
    folderId: (tab === 'folders' && address.folder) || undefined,
    fileId: address.file,
    asksForUpload: address.upload === '1',

    // The folder and the filter are reset, while the search text stays and so carries over to the
    // next tab.
    showTab: (next: FilesTab) => set({ tab: next, folder: '', ...NO_FILTER }),
    openFolder: (folder: string) => set({ tab: 'folders', folder }, { replace: false }),
    closeFolder: () => set({ folder: '' }, { replace: false }),
    openFile: (file: string) => set({ file }, beside.step),
    closeFile: () => beside.close(() => set({ file: '' })),
    setSearch: (q: string) => set({ q }),
    setKind: (kind: FileFilter['kind']) => set({ kind }),
    setConfidentialOnly: (isOn: boolean) => set({ confidential: isOn ? '1' : '' }),
    clearFilter: () => set(NO_FILTER),
    clearSearchAndFilter: () => set({ q: '', ...NO_FILTER }),
    settleUploadRequest: () => set({ upload: '' }),
  };
}
