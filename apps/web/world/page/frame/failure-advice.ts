import { ApiError } from '#core/service/api-error.ts';
import type { WorldTextKey } from '#world/vocabulary/world-texts.ts';

type Advice = WorldTextKey;

/** The 3D engine could not even be created. */
export class GraphicsError extends Error {
  override readonly name = 'GraphicsError';
}

const ADVICE_BY_STATUS: Partial<Record<number, Advice>> = {
  401: 'adviceSignIn',
  403: 'adviceAskForAccess',
  404: 'adviceOfficeGone',
};

/** What somebody can do whose office did not open. */
export function adviceFor(cause: unknown): Advice {
  if (cause instanceof GraphicsError) return 'adviceGraphics';
  if (cause instanceof ApiError) return ADVICE_BY_STATUS[cause.status] ?? 'adviceWait';
  return 'adviceConnection';
}
