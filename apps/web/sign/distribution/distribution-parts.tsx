/*
 * Small pieces for the pages on bulk sending and public links: a lead card with its create button,
 * a batch status chip, the template line of a link and texts with counts. They keep no state;
 * permission and language come from hooks, the rest from the caller.
 */
import { Plus } from 'lucide-react';
import type { BulkBatchStatus } from '#contracts/sign/sign-enterprise.ts';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { useSignPermissions } from '#sign/sign-api.ts';
import {
  type EnterpriseTextKey,
  formatEnterpriseNumber,
  useSignEnterpriseText,
} from '#sign/texts/enterprise-texts.ts';
import '#sign/kit/sign-layout.css';
import './distribution.css';

/**
 * Indexed by the batch status without a fallback, so a new status needs a tone here as well as a
 * text under `bs_`.
 */
const BATCH_TONES = {
  draft: 'muted',
  queued: 'info',
  running: 'info',
  completed: 'success',
  completed_with_errors: 'warning',
  cancelled: 'outline',
} as const;

export function LeadCard(props: { lead: string; action: string; onCreate(): void }) {
  // Without the permission to create, the lead stays and just the button goes.
  const { create } = useSignPermissions();
  return (
    <Card className="sign-line">
      <p className="app-lead">{props.lead}</p>
      {create && (
        <PrimaryButton icon={<Plus />} onClick={props.onCreate}>
          {props.action}
        </PrimaryButton>
      )}
    </Card>
  );
}

export function BatchStatusChip({ status }: { status: BulkBatchStatus }) {
  const { t } = useSignEnterpriseText();
  return (
    <Chip dot tone={BATCH_TONES[status]}>
      {t(`bs_${status}`)}
    </Chip>
  );
}

/** Both are empty for a link whose template was deleted. */
export function TemplateAndRole(props: { templateName: string; roleLabel: string }) {
  if (!props.templateName) return '—';
  // Each name is isolated, so a right-to-left one does not reorder the dot or its neighbour.
  return (
    <>
      <bdi>{props.templateName}</bdi> · <bdi>{props.roleLabel}</bdi>
    </>
  );
}

/** For texts whose values are all counts. */
export function useCountText() {
  const { t, language } = useSignEnterpriseText();
  return (key: EnterpriseTextKey, counts: Record<string, number>) => {
    // The numbers are written in the user's language first, because the text receives them as
    // finished strings.
    const written = Object.entries(counts).map(([name, count]) => [
      name,
      formatEnterpriseNumber(count, language),
    ]);
    return t(key, Object.fromEntries(written));
  };
}
