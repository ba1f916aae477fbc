/*
 * Turns whatever a request or the loading of code threw into words in the member's language, or
 * into an outcome by which a page can choose what to show. `describeApiError` tries the causes in
 * turn: an unreadable file, code that did not load, then the service's error code, with a general
 * sentence where none fits. `withWhatIsInTheWay` works on an error that is already worded.
 * `ErrorLine` shows the message, the reference and the button for a new version, and leaves
 * `reliedOnBy` to its caller.
 */
import type { RelyingRecord } from '#contracts/error-envelope.ts';
import type { Language } from '#contracts/language.ts';
import { UnreadableFile } from '#core/browser/file-bytes.ts';
import { useEntryText } from '#core/entry/entry-texts.ts';
import { FAILURE_TEXTS } from '#core/routes/failure-texts.ts';
import { CodeNotLoaded } from '#core/routes/fetch-code.ts';
import { ApiError, hasCode, isRefusal } from '#core/service/api-error.ts';
import { mayBeDone } from '#core/service/retry-keys.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import { ERROR_CODE_MESSAGES } from './error-code-messages.ts';
import { NewVersionButton } from './new-version-button.tsx';
import './errors.css';

export interface DisplayableError {
  message: string;
  /** The request's id, for whoever is asked to look into it. */
  reference?: string;
  /** What stands in the way, each with its page. */
  reliedOnBy?: readonly RelyingRecord[];
  /** Trying again does not help: only the new version does. */
  isReplaced?: boolean;
}

export type FailureOutcome = 'notEnabled' | 'notPermitted' | 'error';
export type NotEnabledReason = 'foundation' | 'unavailable';

const TOO_MANY_REQUESTS = 429;
const NOT_PERMITTED_CODES = ['FORBIDDEN', 'CLASSIFICATION_DENIED', 'ORGANIZATION_RESTRICTED'];

const TEXTS = defineTexts({
  generic: ['Something went wrong. Please try again.', 'حدث خطأ. حاول مرة أخرى.'],
  unreachable: [
    'Velkari could not be reached. Check your connection and try again.',
    'تعذّر الوصول إلى فيلكاري. تحقّق من اتصالك وحاول مرة أخرى.',
  ],
  unreadable: [
    '“{name}” could not be read. Choose it again or, if it is a folder, the files in it.',
    'تعذّرت قراءة «{name}». اختره من جديد، وإن كان مجلدًا فاختر الملفات التي فيه.',
  ],
  mayBeDone: [
    'It may have been done all the same, so look at what is shown now before you press again.',
    'ربما نُفِّذ طلبك رغم ذلك، فانظر إلى ما يظهر الآن قبل أن تضغط مرة أخرى.',
  ],
});

export function describeApiError(failure: unknown, language: Language): DisplayableError {
  if (failure instanceof UnreadableFile) {
    return { message: TEXTS.text(language, 'unreadable', { name: failure.fileName }) };
  }
  if (failure instanceof CodeNotLoaded) {
    const { reason } = failure;
    return { message: FAILURE_TEXTS.text(language, reason), isReplaced: reason === 'replaced' };
  }
  const isAnswered = failure instanceof ApiError;
  const known = isAnswered && knownMessage(failure, language);
  // `known` is false without an answer and undefined for a code without a row; both fall through.
  // A `TypeError` from fetch reads as unreachable, an `ApiError` with REQUEST_FAILED and status
  // 504 as generic.
  const message = known || TEXTS.text(language, isAnswered ? 'generic' : 'unreachable');
  // The request's id is given only beside the generic sentence, which says nothing of the cause.
  const reference = isAnswered && !known ? failure.requestId : undefined;
  const doubt = doubtAbout(failure, language);
  return { message: doubt ? `${message} ${doubt}` : message, reference };
}

/** Pressed again as it is, it is done once; with another text, it would be done twice. */
export function doubtAbout(failure: unknown, language: Language): string | null {
  return mayBeDone(failure) ? TEXTS.text(language, 'mayBeDone') : null;
}

/** However an area words the failure, what or who stands in the way is named. */
export function withWhatIsInTheWay(
  error: DisplayableError,
  failure: unknown,
  language: Language,
): DisplayableError {
  if (!(failure instanceof ApiError)) return error;
  // The failure's own explanation replaces the whole error, so a reference set earlier is dropped
  // too.
  if (failure.explain) return { message: failure.explain(language) };
  return failure.reliedOnBy.length > 0 ? { ...error, reliedOnBy: failure.reliedOnBy } : error;
}

/** In the member's language where the code is known, else in the service's words, if it has any. */
export function failureMessage(failure: unknown, language: Language): string {
  // REQUEST_FAILED counts as having no words of its own: its message is not shown, and the general
  // description is used. Another refusal without a row shows `failure.message`, where
  // `describeApiError` would give the generic sentence.
  const hasOwnWords = isRefusal(failure) && failure.code !== 'REQUEST_FAILED';
  if (hasOwnWords) return knownMessage(failure, language) ?? failure.message;
  return describeApiError(failure, language).message;
}

function knownMessage(failure: ApiError, language: Language): string | undefined {
  if (failure.explain) return failure.explain(language);
  const { status, code } = failure;
  // The status outranks the code: a 429 with REQUEST_FAILED still asks people to wait.
  const known = status === TOO_MANY_REQUESTS ? 'RATE_LIMITED' : code;
  return ERROR_CODE_MESSAGES.has(known) ? ERROR_CODE_MESSAGES.text(language, known) : undefined;
}

/** For codes that arrive in a page's address. */
export function errorCodeMessage(
  code: string | null | undefined,
  language: Language,
): DisplayableError | null {
  if (!code) return null;
  if (ERROR_CODE_MESSAGES.has(code)) return { message: ERROR_CODE_MESSAGES.text(language, code) };
  // An unknown code is not repeated to the reader, and there is no request whose id could serve as
  // a reference.
  return { message: TEXTS.text(language, 'generic') };
}

/**
 * MODULE_UNAVAILABLE gives 'notEnabled', FORBIDDEN gives 'notPermitted', and a code in neither
 * group, such as NOT_FOUND, gives 'error'.
 */
export function classifyApiError(failure: unknown): FailureOutcome {
  if (notEnabledReason(failure)) return 'notEnabled';
  const isRefused = hasCode(failure, ...NOT_PERMITTED_CODES);
  return isRefused ? 'notPermitted' : 'error';
}

export function notEnabledReason(failure: unknown): NotEnabledReason | null {
  if (!(failure instanceof ApiError)) return null;
  if (failure.code === 'FOUNDATION_DISABLED') return 'foundation';
  return failure.code === 'MODULE_UNAVAILABLE' ? 'unavailable' : null;
}

export function ErrorLine({ error }: { error: DisplayableError | null | undefined }) {
  const { t } = useEntryText();
  if (!error) return null;
  return (
    <p className="app-entry-error" role="alert">
      {error.message}
      {error.reference && (
        <small>
          {` ${t('reference')}: `}
          <bdi>{error.reference}</bdi>
        </small>
      )}
      {error.isReplaced && <NewVersionButton />}
    </p>
  );
}
