/*
 * Lets a member change the company's address from a page whose own path contains that address. A
 * save stores the new slug, reloads the session, works out where the page now lives and replaces
 * the current history entry with that place. The "updated" note crosses the move in router state,
 * because the component that started the save may not survive it. The stage held here decides
 * whether the page shows the editor, the note or neither. The action hook with its refusal wording
 * is shared with the hook for office addresses.
 */
import { useState } from 'react';
import { useLocation, useNavigate } from 'react-router';
import { SETTINGS_TEXTS } from '#admin/settings-texts.ts';
import type { Language } from '#contracts/language.ts';
import { type RunnerOptions, useAction } from '#core/async/use-action.ts';
import { describeApiError } from '#core/errors/errors.tsx';
import { ApiError } from '#core/service/api-error.ts';
import { ADDRESS_ERROR_KEYS, companyAddressApi } from '#core/session/company-address-api.ts';
import { companyHomePath, underHome } from '#core/session/paths.ts';
import { useSessionStore } from '#core/session/session-store.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

const ERROR_KEYS = new Map(Object.entries(ADDRESS_ERROR_KEYS));

/** Runs a change of an address or a domain, and words its refusal. */
export function useAddressAction(options?: RunnerOptions) {
  // The describe option comes after the spread, so a caller can't replace the wording of refusals
  // by passing its own.
  return useAction({ ...options, describe: explainAddressFailure });
}

function explainAddressFailure(failure: unknown, language: Language) {
  // A code that is not in the map gives undefined, and a failure that is no ApiError gives false;
  // both go on to the general description.
  const key = failure instanceof ApiError && ERROR_KEYS.get(failure.code);
  return key
    ? { message: SETTINGS_TEXTS.text(language, key) }
    : describeApiError(failure, language);
}

/** Changes the company's address while the member is standing in it. */
export function useAddressChange(onChanged: () => void) {
  const { organizationId } = useWorkspace();
  const navigate = useNavigate();
  const { pathname, search, state } = useLocation();
  // Starts as 'arrived' so that a note left in the router state can show. Cancelling leads to
  // 'closed', not back to 'arrived', or the old note would reappear.
  const [stage, setStage] = useState<'arrived' | 'editing' | 'closed' | 'saved'>('arrived');
  const { run, busy, error, clear } = useAddressAction({ reload: onChanged });

  async function moveTo(slug: string) {
    await companyAddressApi(organizationId).setSlug(slug);
    // Must follow setSlug and precede companyHomePath, which needs the new address in the session
    // to build the target.
    await useSessionStore.getState().load();
    // By now the old address is unknown and this page is gone: the note travels to its successor.
    const target = underHome(pathname, companyHomePath(organizationId)) + search;
    await navigate(target, { replace: true, state: { addressUpdated: true } });
  }

  return {
    busy,
    error,
    isEditing: stage === 'editing',
    isUpdated: stage === 'saved' || (stage === 'arrived' && state?.addressUpdated === true),
    edit: () => setStage('editing'),
    cancel() {
      clear();
      setStage('closed');
    },
    save: (slug: string) => run(() => moveTo(slug), { onDone: () => setStage('saved') }),
  };
}
