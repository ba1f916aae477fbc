/*
 * Shows why the last save or publication failed, as an alert above the work, and picks the wording
 * by the kind of failure.
 */
import { CircleAlert, X } from 'lucide-react';
import type { Language } from '#contracts/language.ts';
import { describeApiError } from '#core/errors/errors.tsx';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { ApiError, hasCode } from '#core/service/api-error.ts';
import { messageOf } from '#world/engine/notices.ts';
import { BUILDER_TEXTS, useBuilderText } from '#world/vocabulary/builder-texts.ts';

/** Stays until it is dismissed: a toast could be missed, and the office taken for published. */
export function SaveProblem({ failure, onDismiss }: { failure: unknown; onDismiss(): void }) {
  const { b, language } = useBuilderText();
  if (failure === null) return null;
  return (
    <div className="vk-glass builder-hint builder-problem" role="alert">
      <CircleAlert />
      <p>{sentenceFor(failure, language)}</p>
      <IconButton size="sm" label={b('dismiss')} icon={<X />} onClick={onDismiss} />
    </div>
  );
}

/**
 * The version conflict is tested first, because it has a sentence of its own that the general
 * description would not give.
 */
function sentenceFor(failure: unknown, language: Language): string {
  if (hasCode(failure, 'VERSION_CONFLICT')) {
    return BUILDER_TEXTS.text(language, 'publishedFirst');
  }
  // `fetch` rejects with a TypeError when the network fails, so that counts as trouble with the
  // service too. Whatever else was thrown is worded by `messageOf`.
  const isOfTheService = failure instanceof ApiError || failure instanceof TypeError;
  return isOfTheService ? describeApiError(failure, language).message : messageOf(failure);
}
