import { FolderOpen } from 'lucide-react';
import { ListEntry } from '#core/kit/lists/list-entry.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { fetchRecords } from '#core/resources/company-records.ts';
import { useMay, useWorkspace } from '#core/session/workspace.tsx';
import { LISTED } from '#home/home-rules.ts';
import { useSource } from '#home/home-sources.ts';
import { useHomeText } from '#home/home-texts.ts';
import { recordPath } from '#rules/records/record-paths.ts';
import { formatMediumDate } from '#rules/texts/formats.ts';
import { HomeCard, MoreLink, Rows } from './home-card.tsx';

export function FilesCard() {
  const { h, language } = useHomeText();
  const { go } = useWorkspace();
  const files = useSource((org) => fetchRecords(org, 'files', { limit: LISTED }));
  const upload = useMay()('files.create') && (
    <SecondaryButton size="sm" onClick={() => go('files?upload=1')}>
      {h('uploadFile')}
    </SecondaryButton>
  );
  return (
    <HomeCard
      title={h('recentFiles')}
      action={<MoreLink onClick={() => go('files')} />}
      source={files}
    >
      {({ items }) => (
        <Rows
          of={items}
          empty={<EmptyState icon={<FolderOpen />} title={h('noFilesYet')} action={upload} />}
        >
          {({ id, name, updated_at, created_at }) => (
            <li key={id}>
              <FolderOpen />
              <ListEntry
                title={name}
                note={formatMediumDate(updated_at ?? created_at, language)}
                onOpen={() => go(recordPath('files', id))}
              />
            </li>
          )}
        </Rows>
      )}
    </HomeCard>
  );
}
