/*
 * Small labels for a customer's kind and status and for how a deal stands. KindChip and DealChip
 * test for the values they know and let any other fall to the last return, so an unknown deal
 * status reads as open.
 */
import type { Customer } from '#contracts/customers/customers.ts';
import { Chip } from '#core/kit/page/chip.tsx';
import { useCustomersText } from './customer-texts.ts';

export function KindChip({ kind }: Pick<Customer, 'kind'>) {
  const { c } = useCustomersText();
  if (kind === 'individual') return <Chip tone="purple">{c('kindIndividual')}</Chip>;
  return <Chip tone="info">{c('kindBusiness')}</Chip>;
}

export function ArchivedChip({ status }: Pick<Customer, 'status'>) {
  const { c } = useCustomersText();
  // For any other status this is false, which React draws as nothing.
  return status === 'archived' && <Chip>{c('projectArchived')}</Chip>;
}

export function DealChip({ status }: { status: string }) {
  const { c } = useCustomersText();
  if (status === 'won') return <Chip tone="success">{c('dealWon')}</Chip>;
  if (status === 'lost') return <Chip tone="danger">{c('dealLost')}</Chip>;
  return <Chip tone="info">{c('dealOpen')}</Chip>;
}
