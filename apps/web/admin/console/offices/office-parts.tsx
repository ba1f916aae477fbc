/*
 * Provides the pieces that the office pages share: a status chip, an empty state that offers to
 * add an office, and a selector for the top of a card. The selector falls back to the empty state,
 * so a page that uses it needs no case of its own for a company without offices.
 */
import { Globe } from 'lucide-react';
import type { ReactNode } from 'react';
import { useSettingsText } from '#admin/settings-texts.ts';
import type { WorldSummary } from '#contracts/company/admin.ts';
import { labelOf, PUBLISH_STATUS_LABELS } from '#core/administration/label-maps.ts';
import { Chip } from '#core/kit/page/chip.tsx';
import { Select } from '#core/kit/page/fields.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { AddOfficeButton } from '#entry/offices/add-office-button.tsx';

/**
 * Looked up without a fallback, so each status needs a tone here.
 */
const STATUS_TONES = { published: 'success', draft: 'warning', archived: 'muted' } as const;

export function WorldStatusChip({ status }: Pick<WorldSummary, 'status'>) {
  const { s } = useSettingsText();
  return (
    <Chip dot tone={STATUS_TONES[status]}>
      {labelOf(s, PUBLISH_STATUS_LABELS, status)}
    </Chip>
  );
}

/** The checklist and the points of attention lead here, so it offers the way on. */
export function NoWorlds() {
  const { s } = useSettingsText();
  const { organizationId, membership, openWorld, shared } = useWorkspace();
  // Asks for the shared list of offices again before opening the new one, without waiting for it.
  // Where shared is absent, the office is just opened.
  function enter(worldId: string): void {
    shared?.reloadWorlds();
    openWorld(worldId);
  }
  const add = <AddOfficeButton {...{ organizationId, membership }} onCreated={enter} />;
  return <EmptyState icon={<Globe />} title={s('noWorlds')} action={add} />;
}

interface WorldSelectorProps {
  worlds: readonly { id: string; name: string }[];
  value: string | undefined;
  onChange(worldId: string): void;
  /** Further controls of the toolbar. */
  children?: ReactNode;
}

/** The top of a flush card. */
export function WorldSelector({ worlds, value = '', onChange, children }: WorldSelectorProps) {
  const { s } = useSettingsText();
  // Comes before the children are considered: without an office, the further controls are left out
  // too.
  if (worlds.length === 0) return <NoWorlds />;
  // A single office leaves nothing to choose, so the bar goes, unless it carries other controls
  // such as the search on the rooms page.
  if (worlds.length === 1 && !children) return null;
  return (
    <Toolbar className="ad-card-bar">
      {children}
      {worlds.length > 1 && (
        <Select
          size="sm"
          label={s('selectWorld')}
          options={worlds.map(({ id, name }) => ({ value: id, label: name }))}
          value={value}
          onChange={onChange}
        />
      )}
    </Toolbar>
  );
}
