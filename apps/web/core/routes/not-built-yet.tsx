import { Link } from 'react-router';
import { EntryLayout } from '#core/entry/entry-layout.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { useOptionalWorkspace } from '#core/session/workspace.tsx';
import { defineTexts } from '#core/texts/text-table.ts';
import { useTexts } from '#core/texts/use-texts.ts';

const TEXTS = defineTexts({
  title: ['This part is not built yet', 'هذا الجزء لم يُبنَ بعد'],
  lead: [
    'Its place is reserved, and it will open here in a later version of Velkari.',
    'مكانه محجوز، وسيُفتح هنا في إصدار قادم من فيلكاري.',
  ],
  signIn: ['Sign in to your company', 'سجّل الدخول إلى شركتك'],
});

/**
 * Stands wherever a route has no page yet: inside a company's frame as a card, elsewhere as a
 * page of its own that leads to sign-in.
 */
export function NotBuiltYet() {
  const t = useTexts(TEXTS);
  const isFramed = useOptionalWorkspace() !== null;
  if (isFramed) {
    return (
      <Card>
        <EmptyState title={t('title')} lead={t('lead')} />
      </Card>
    );
  }
  return (
    <EntryLayout title={t('title')} lead={t('lead')}>
      <Link className="vk-btn vk-btn-primary vk-btn-block" to="/sign-in">
        {t('signIn')}
      </Link>
    </EntryLayout>
  );
}
