/*
 * Shows a warning with a button to add an office, which gets the current organization and
 * membership along with the `onCreated` of the caller.
 */
import { Callout } from '#core/kit/overlay/callout.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { AddOfficeButton } from '#entry/offices/add-office-button.tsx';
import { useVisitorsText } from '#entry/visitors/visitors-texts.ts';

/** Stands outside forms: its dialog is one of its own. */
export function NoWorldNotice({ onCreated }: { onCreated(): void }) {
  const { v } = useVisitorsText();
  const { organizationId, membership } = useWorkspace();
  return (
    <Callout tone="warning">
      {v('noWorld')} <AddOfficeButton size="sm" {...{ organizationId, membership, onCreated }} />
    </Callout>
  );
}
