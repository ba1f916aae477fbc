/*
 * Turns guests on for the workspace's organization with one button, or shows a sentence to a
 * viewer without `guests.manage`. A click sends the policy change through `useAction`, whose
 * `busy` locks the button. `onAllowed` is the action's reload, so the caller can read the policy
 * again.
 */
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { productApi } from '#core/service/product-api.ts';
import { useMay, useWorkspace } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';

/** Wherever something needs guests and the company receives none. Who may not allow them reads whom to ask. */
export function AllowGuests({ onAllowed }: { onAllowed(): void }) {
  const { t } = useText();
  const { organizationId } = useWorkspace();
  const mayAllow = useMay()('guests.manage');
  const { run, busy, error } = useAction({ reload: onAllowed });
  // Stands after the hooks, since React needs the same hooks in the same order on every render.
  if (!mayAllow) return t('guestOffAsk');
  const allow = () => run(() => productApi.guests(organizationId).setPolicy(true));
  return (
    <>
      <SecondaryButton size="sm" disabled={busy} onClick={allow}>
        {t('allowGuests')}
      </SecondaryButton>
      <InlineError error={error} />
    </>
  );
}
