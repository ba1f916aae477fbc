import type { Customer } from '#contracts/customers/customers.ts';
import { Chip } from '#core/kit/page/chip.tsx';
import { useText } from '#core/texts/dictionary.ts';

export function KindChip({ kind }: Pick<Customer, 'kind'>) {
  const { t } = useText();
  if (kind === 'individual') return <Chip tone="purple">{t('kindIndividual')}</Chip>;
  return <Chip tone="info">{t('kindBusiness')}</Chip>;
}

export function ArchivedChip({ status }: Pick<Customer, 'status'>) {
  const { t } = useText();
  return status === 'archived' && <Chip>{t('projectArchived')}</Chip>;
}

export function DealChip({ status }: { status: string }) {
  const { t } = useText();
  if (status === 'won') return <Chip tone="success">{t('dealWon')}</Chip>;
  if (status === 'lost') return <Chip tone="danger">{t('dealLost')}</Chip>;
  return <Chip tone="info">{t('dealOpen')}</Chip>;
}
