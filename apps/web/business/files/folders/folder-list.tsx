/*
 * Shows the folders as a grid of buttons, or an empty state, and the bar above the files of an
 * open folder. It keeps no state: choosing a folder and going back are reported to the page, which
 * switches between the two views.
 */
import { ChevronRight, Folder as FolderIcon } from 'lucide-react';
import { Age } from '#business/files/file-marks.tsx';
import { useFilesText } from '#business/files/files-texts.ts';
import type { Folder } from '#contracts/files/files.ts';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import type { ResourceState } from '#core/resources/use-resource.ts';
import './folder-list.css';

interface FolderListProps {
  /**
   * Null as well as an empty list leads to the empty state.
   */
  folders: ResourceState<Folder[] | null>;
  /**
   * Gets the id alone; the page finds the name for the bar in its own list of folders.
   */
  onOpen(id: string): void;
  /** Only for those who may make one. */
  onNew?(): void;
}

export function FolderList({ folders, onOpen, onNew }: FolderListProps) {
  // The list is read inside the function given to `ResourceView`, which decides when there is
  // something to show. The optional call on `all` covers null, so a missing list ends in
  // `NoFolders` instead of an error.
  return (
    <ResourceView resource={folders} keep>
      {(all) =>
        all?.length ? (
          <div className="fl-folders">
            {all.map((folder) => (
              <FolderButton key={folder.id} folder={folder} onClick={() => onOpen(folder.id)} />
            ))}
          </div>
        ) : (
          <NoFolders onNew={onNew} />
        )
      }
    </ResourceView>
  );
}

function FolderButton({ folder, onClick }: { folder: Folder; onClick(): void }) {
  // The whole card is one button, so a click anywhere on it opens the folder. `bdi` keeps the
  // direction of the name apart from the text around it, as an English name may stand on an Arabic
  // page.
  return (
    <button type="button" className="app-card fl-folder" onClick={onClick}>
      <span className="fl-icon" data-tone="primary">
        <FolderIcon />
      </span>
      <span>
        <bdi>{folder.name}</bdi>
        <small className="app-note">
          <Age time={folder.updated_at} />
        </small>
      </span>
    </button>
  );
}

function NoFolders({ onNew }: Pick<FolderListProps, 'onNew'>) {
  const f = useFilesText();
  // Without `onNew` this is undefined, and the empty state appears without a button.
  const action = onNew && <SecondaryButton onClick={onNew}>{f('flNewFolder')}</SecondaryButton>;
  return (
    <Card flush>
      <EmptyState icon={<FolderIcon />} title={f('flNoFolders')} action={action} />
    </Card>
  );
}

export function FolderBar({ name, onBack }: { name: string; onBack(): void }) {
  const f = useFilesText();
  // The name may be a dash while the folders are loading, but the way back works regardless, as it
  // does not depend on them.
  return (
    <div className="fl-folder-bar">
      <Button size="sm" variant="ghost" onClick={onBack}>
        {f('flBackToFolders')}
      </Button>
      <ChevronRight className="vk-mirror" />
      <h2>
        <bdi>{name}</bdi>
      </h2>
    </div>
  );
}
