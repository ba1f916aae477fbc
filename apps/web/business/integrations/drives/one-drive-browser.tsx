/*
 * Browses or searches the files of one OneDrive account and links chosen items to a target. The
 * opened folders and the typed text decide which first page is loaded; further pages are appended
 * to it on request. A search takes the place of the folder view while it lasts, and the path is
 * kept for when the text is emptied. Linking and loading more go through the same runner, whose
 * messages show above the list.
 */
import { ChevronRight, FileText, Folder } from 'lucide-react';
import { Fragment, useState } from 'react';
import {
  useIntegrationRunner,
  useIntegrationsApi,
} from '#business/integrations/integration-hooks.ts';
import { formatBytes, SEARCH_DELAY_MS } from '#business/integrations/integration-rules.ts';
import { useIntegrationText } from '#business/integrations/integration-texts.ts';
import { ClosableDialog } from '#business/integrations/parts/closable-dialog.tsx';
import { AccountLabel } from '#business/integrations/parts/connection-controls.tsx';
import { Row, Rows, RunnerLines } from '#business/integrations/parts/rows.tsx';
import type {
  IntegrationConnection,
  LinkTarget,
  OneDriveItem,
  OneDrivePage,
} from '#contracts/integrations/integrations.ts';
import type { ActionRunner } from '#core/async/use-action.ts';
import { useDebouncedValue } from '#core/async/use-debounced-value.ts';
import { MoreButton } from '#core/kit/lists/load-more.tsx';
import { Button, PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { SearchInput } from '#core/kit/page/fields.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';

interface BrowserProps {
  connection: IntegrationConnection;
  target: LinkTarget;
  onClose(): void;
  onLinked(): void;
}

export function OneDriveBrowser({ connection, target, onClose, onLinked }: BrowserProps) {
  const { ti } = useIntegrationText();
  const { files } = useIntegrationsApi();
  const runner = useIntegrationRunner();
  // The opened folders from the root downwards. An empty array means the root, and the last entry
  // is the folder on show.
  const [path, setPath] = useState<OneDriveItem[]>([]);
  const [typed, setTyped] = useState('');
  // Remembers only what was linked since this dialog opened, so that those buttons stay disabled.
  // Links made earlier are not marked.
  const [linkedIds, setLinkedIds] = useState<string[]>([]);
  // Trimming comes after the delay, so typing only spaces gives an empty q and the folder view
  // stays.
  const q = useDebouncedValue(typed, SEARCH_DELAY_MS).trim();
  // At the root path.at(-1) is undefined, so folderId is undefined as well and the request names
  // no folder.
  const { firstPage, items, loadMore } = useDrivePages(
    runner,
    connection.id,
    q,
    path.at(-1)?.itemId,
  );

  // A falsy result from the runner ends here, leaving the item open for another try. After success
  // the dialog stays open, so several items can be linked one after another, and onLinked is
  // called once for each. The updater form adds to the newest ids, not to those of the render in
  // which the click happened.
  async function link({ itemId, driveId }: OneDriveItem) {
    const newLink = { connectionId: connection.id, itemId, driveId, target };
    if (!(await runner.run(() => files.link(newLink)))) return;
    setLinkedIds((ids) => [...ids, itemId]);
    onLinked();
  }

  // Folders can be linked just like files. Open is missing during a search because q takes
  // precedence over the folder in the request: the path would grow while the results stayed the
  // same.
  function row(item: OneDriveItem) {
    const isLinked = linkedIds.includes(item.itemId);
    const buttons = (
      <>
        {item.isFolder && !q && (
          <SecondaryButton size="sm" onClick={() => setPath([...path, item])}>
            {ti('open')}
          </SecondaryButton>
        )}
        <PrimaryButton size="sm" disabled={isLinked || runner.busy} onClick={() => link(item)}>
          {ti(isLinked ? 'linked' : 'linkFile')}
        </PrimaryButton>
      </>
    );
    return (
      <Row
        key={item.itemId}
        icon={item.isFolder ? <Folder /> : <FileText />}
        title={<bdi>{item.name}</bdi>}
        end={buttons}
      >
        <small>
          <bdi>{item.isFolder ? ti('folder') : formatBytes(item.sizeBytes)}</bdi>
        </small>
      </Row>
    );
  }

  return (
    <ClosableDialog
      size="lg"
      title={ti('browseTitle')}
      lead={<AccountLabel connection={connection} />}
      onClose={onClose}
    >
      <SearchInput
        label={ti('browseSearch')}
        placeholder={ti('browseSearch')}
        value={typed}
        onChange={setTyped}
      />
      {!q && <PathBar path={path} onChange={setPath} />}
      <RunnerLines runner={runner} />
      <ResourceView resource={firstPage}>
        {() => (
          <>
            {items.length > 0 ? (
              <Rows>{items.map(row)}</Rows>
            ) : (
              <p className="app-note">{ti('browseEmpty')}</p>
            )}
            {loadMore && (
              <MoreButton size="sm" disabled={runner.busyKey === 'more'} onMore={loadMore}>
                {ti('browseMore')}
              </MoreButton>
            )}
          </>
        )}
      </ResourceView>
    </ClosableDialog>
  );
}

function PathBar({
  path,
  onChange,
}: {
  path: OneDriveItem[];
  onChange(path: OneDriveItem[]): void;
}) {
  const { ti } = useIntegrationText();
  // The depth is the number of folders kept. With a path of A and B, the root step keeps 0, A
  // keeps 1 and gives [A], and B has depth 2, equal to the path's length, so it is disabled as the
  // place already shown.
  const step = (name: string, depth: number) => (
    <Button
      size="sm"
      variant="ghost"
      disabled={depth === path.length}
      onClick={() => onChange(path.slice(0, depth))}
    >
      <bdi>{name}</bdi>
    </Button>
  );
  return (
    <div className="ig-actions">
      {step(ti('browseRoot'), 0)}
      {path.map(({ itemId, name }, index) => (
        <Fragment key={itemId}>
          <ChevronRight className="vk-mirror" />
          {step(name, index + 1)}
        </Fragment>
      ))}
    </div>
  );
}

/** Further pages are kept under the first page that they follow, so a late one shows nowhere. */
function useDrivePages(runner: ActionRunner, connectionId: string, q: string, folderId?: string) {
  const { files } = useIntegrationsApi();
  // Only one of q and folderId is sent. Both are dependencies, so a change of either loads a new
  // first page.
  const firstPage = useResource(
    () => files.browse(connectionId, q ? { q } : { folderId }),
    [files, connectionId, q, folderId],
  );
  // Holds the first page and all pages appended to it as one list, along with the first page it
  // belongs to.
  const [longer, setLonger] = useState<OneDrivePage & { after: OneDrivePage | null }>();
  const after = firstPage.data;
  // The comparison is by identity. Say first page P has 20 items and an append makes 40: the 40
  // show as long as P is the current data. Once another folder yields page R, after no longer
  // matches and R's own items show, without any reset of longer. Before any data has arrived the
  // result is an empty list and no next.
  const { items = [], next } = (longer?.after === after ? longer : after) ?? {};

  // after and items are those of the render in which the button was pressed. If the folder changes
  // during the request, the answer is stored under the old first page and so is not displayed. A
  // falsy result leaves the list as it was, and the same next can be asked for again.
  async function append(next: string) {
    const page = await runner.run(() => files.browse(connectionId, { next }), { key: 'more' });
    if (page) setLonger({ after, items: [...items, ...page.items], next: page.next });
    return page;
  }

  // Without a next there is no loadMore, which is how the browser knows to leave out the button.
  return { firstPage, items, loadMore: next ? () => append(next) : undefined };
}
