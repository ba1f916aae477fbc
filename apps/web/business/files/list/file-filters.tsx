/*
 * Draws the filter buttons and writes the choice into the shared view; the filtering itself
 * happens in the list. What is offered depends on the files loaded so far and on whether more can
 * follow.
 */
import { Lock } from 'lucide-react';
import { FILE_KINDS, fileKind, isConfidential } from '#business/files/file-rules.ts';
import { useFilesText } from '#business/files/files-texts.ts';
import type { FilesView } from '#business/files/use-files-view.ts';
import type { CompanyFile } from '#contracts/files/files.ts';
import { ToggleButton, ToggleGroup } from '#core/kit/page/tabs.tsx';

interface FileFiltersProps {
  /**
   * Not yet narrowed by the filter, or choosing one kind would remove the buttons of the others.
   */
  files: readonly CompanyFile[];
  /** Later pages may hold files of any kind. */
  hasMore: boolean;
  view: FilesView;
}

/** Offers only what can make a difference. */
export function FileFilters({ files, hasMore, view }: FileFiltersProps) {
  const f = useFilesText();
  const { kind: chosen, confidentialOnly } = view.filter;
  // Two PDFs and an image give two kinds, but with a further page to come all seven are offered.
  const present = new Set(hasMore ? FILE_KINDS : files.map(fileKind));
  // A filter that is on keeps its button even when no loaded file is confidential, so that it can
  // be switched off.
  const offersConfidential = confidentialOnly || hasMore || files.some(isConfidential);
  // Three internal PDFs with no further page and no filter set show nothing, as no button would
  // change the list.
  if (present.size <= 1 && !offersConfidential && !view.isFiltered) return null;

  // The chosen kind keeps its button though no file of it is present. Releasing it returns to
  // "all", as does the first button.
  return (
    <ToggleGroup label={f('flFilterLabel')}>
      <ToggleButton pressed={!view.isFiltered} onChange={view.clearFilter}>
        {f('flAll')}
      </ToggleButton>
      {FILE_KINDS.filter((kind) => kind === chosen || present.has(kind)).map((kind) => (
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
