import { SYSTEM_VIEWS, type SystemView } from '#contracts/mailbox/mail.ts';
import { isUuid } from '#core/session/paths.ts';

/** Which threads a list shows. */
export type MailScope = { folderId: string; view?: never } | { view: SystemView; folderId?: never };

function isSystemView(text: string | null | undefined): text is SystemView {
  return SYSTEM_VIEWS.some((view) => view === text);
}

/** The path decides; beside an open thread, the query. What fits neither is the inbox. */
export function readScope(
  path: { folderId?: string; view?: string },
  query: URLSearchParams,
): MailScope {
  return (
    scopeOf(path.folderId, path.view) ??
    scopeOf(query.get('f'), query.get('v')) ?? { view: 'inbox' }
  );
}

function scopeOf(folderId?: string | null, view?: string | null): MailScope | undefined {
  if (folderId && isUuid(folderId)) return { folderId };
  return isSystemView(view) ? { view } : undefined;
}

/** What keeps the list's scope in a thread's address. */
export function scopeQuery({ folderId, view }: MailScope): string {
  if (folderId) return `?f=${folderId}`;
  return view === 'inbox' ? '' : `?v=${view}`;
}

/** Below the area's path. */
export function scopePath(mailboxId: string, { folderId, view }: MailScope): string {
  if (folderId) return `m/${mailboxId}/f/${folderId}`;
  return view === 'inbox' ? `m/${mailboxId}` : `m/${mailboxId}/v/${view}`;
}
