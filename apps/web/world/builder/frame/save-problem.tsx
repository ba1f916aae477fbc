import { CircleAlert, X } from 'lucide-react';
import { describeApiError } from '#core/errors/errors.tsx';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { ApiError, hasCode } from '#core/service/api-error.ts';
import { messageOf } from '#world/engine/notices.ts';
import { bilingual, useBuilderText } from '#world/vocabulary/builder-texts.ts';

/** Stays until it is dismissed: a toast could be missed, and the office taken for published. */
export function SaveProblem({ failure, onDismiss }: { failure: unknown; onDismiss(): void }) {
  const { b, ar } = useBuilderText();
  if (failure === null) return null;
  return (
    <div className="vk-glass builder-hint builder-problem" role="alert">
      <CircleAlert />
      <p>{sentenceFor(failure, ar)}</p>
      <IconButton size="sm" label={b('dismiss')} icon={<X />} onClick={onDismiss} />
    </div>
  );
}

function sentenceFor(failure: unknown, ar: boolean): string {
  if (hasCode(failure, 'VERSION_CONFLICT')) {
    return bilingual(
      ar,
      'A colleague published this office first. Work mode shows their version; yours stays in My worlds.',
      'سبقك الفريق إلى نشر هذا المكتب. يعرض وضع العمل النسخة المنشورة، وتبقى نسختك في «عوالمي».',
    );
  }
  const isOfTheService = failure instanceof ApiError || failure instanceof TypeError;
  return isOfTheService ? describeApiError(failure, ar ? 'ar' : 'en').message : messageOf(failure);
}
