import type { ApiScope } from '#core/service/api-scope.ts';

/** A plane whose callers give the rest of the path themselves, already encoded. */
export function documentPlaneApi(plane: ApiScope) {
  return {
    request: <Answer = unknown>(path: string, body?: unknown, method?: string) =>
      plane.request<Answer>(path, body, method),
    del: <Answer = unknown>(path: string) => plane.delete<Answer>(path),
    /** The unread answer, for downloads. */
    raw: (path: string) => plane.response(path),
  };
}
