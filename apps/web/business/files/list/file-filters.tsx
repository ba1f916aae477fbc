import { Lock } from 'lucide-react';
import { FILE_KINDS, fileKind, isConfidential } from '#business/files/file-rules.ts';
import { useFilesText } from '#business/files/files-texts.ts';
import type { FilesView } from '#business/files/use-files-view.ts';
import type { CompanyFile } from '#contracts/files/files.ts';
import { ToggleButton, ToggleGroup } from '#core/kit/page/tabs.tsx';

/** Offers only what would make a difference among `files`. */
export function FileFilters({ files, view }: { files: readonly CompanyFile[]; view: FilesView }) {
  const f = useFilesText();
  const { kind: chosen, confidentialOnly } = view.filter;
  const present = new Set(files.map(fileKind));
  const offersConfidential = confidentialOnly || files.some(isConfidential);
  if (present.size <= 1 && !offersConfidential && !view.isFiltered) return null;

  return (
    <ToggleGroup label={f('flFilterLabel')}>
      <ToggleButton pressed={!view.isFiltered} onChange={view.clearFilter}>
        {f('flAll')}
      </ToggleButton>
      {FILE_KINDS.filter((kind) => present.has(kind)).map((kind) => (
        <ToggleButton
          key={kind}
          pressed={kind === chosen}
          onChange={(isOn) => view.setKind(isOn ? kind : 'all')}
        >
          {f(`kind_${kind}`)}
        </ToggleButton>
      ))}
      {offersConfidential && (
        <ToggleButton pressed={confidentialOnly} onChange={view.setConfidentialOnly}>
          <Lock />
          {f('flConfidentialOnly')}
        </ToggleButton>
      )}
    </ToggleGroup>
  );
}
