import { Callout } from '#core/kit/overlay/callout.tsx';
import { useAllRecords } from '#core/resources/all-records.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { useFinancePermissions } from './finance-hooks.ts';
import { useFinanceText } from './finance-texts.ts';

interface DealInvoicesNoticeProps {
  dealId: string | null | undefined;
  /** The one that is shown, if it exists already. */
  except?: string;
}

/** So that no deal is invoiced twice unnoticed, also when two colleagues do it at once. */
export function DealInvoicesNotice({ dealId, except }: DealInvoicesNoticeProps) {
  const { f } = useFinanceText();
  const { salesRead } = useFinancePermissions();
  const invoices = useAllRecords('invoices', {
    enabled: salesRead && !!dealId,
    linkedTo: dealId ?? undefined,
  });
  const others = (invoices.data ?? []).filter(
    ({ id, deal_id, status }) =>
      deal_id === dealId && id !== except && status !== 'void' && status !== 'cancelled',
  );
  if (others.length === 0) return null;
  const numbers = others.map(({ number }) => isolateText(number)).join(' · ');
  return <Callout tone="warning">{f('dealInvoicedBefore', { numbers })}</Callout>;
}
