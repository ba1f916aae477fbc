import { createContext, type ReactNode, use } from 'react';
import type { Membership, Permission, SignedInUser } from '#contracts/accounts/session.ts';
import type { NotificationList } from '#contracts/notifications/notifications.ts';
import type { WorldRow } from '#contracts/office/worlds.ts';

export interface NotificationState extends NotificationList {
  /** The empty stand-in after a first load that failed. */
  failed?: boolean;
}

/** What the dashboard loads anyway. Null means still loading: wait, rather than ask again. */
export interface SharedLists {
  worlds: readonly WorldRow[] | null;
  reloadWorlds(): void;
  notifications: NotificationState | null;
  reloadNotifications(): void;
}

export interface WorkspaceContextValue {
  organizationId: string;
  membership: Membership;
  me: SignedInUser;
  /** The dashboard, or the workspace sheet inside the office. */
  surface: 'shell' | 'spatial';
  area: string;
  /** Opens a path below the company's home, on the current surface. */
  go(path: string): void;
  /** A world's id, optionally followed by "?" and a query. */
  openWorld(world: string): void;
  /** Begins to load what `openWorld` will need, for whoever is about to press. */
  expectWorld?(worldId: string): void;
  /** Only in the dashboard's main content. */
  shared?: SharedLists;
}

const WorkspaceContext = createContext<WorkspaceContextValue | null>(null);

export function WorkspaceProvider({
  value,
  children,
}: {
  value: WorkspaceContextValue;
  children: ReactNode;
}) {
  return <WorkspaceContext value={value}>{children}</WorkspaceContext>;
}

export function useWorkspace(): WorkspaceContextValue {
  const workspace = use(WorkspaceContext);
  if (!workspace) throw new Error('useWorkspace must be used inside a WorkspaceProvider');
  return workspace;
}

export function useMay(): (permission: Permission) => boolean {
  const { permissions } = useWorkspace().membership;
  return (permission) => permissions.includes(permission);
}

export function useHasModule(module: string): boolean {
  return useWorkspace().membership.modules?.some((one) => one === module) ?? false;
}

/** For components that also run outside a company. */
export function useOptionalWorkspace(): WorkspaceContextValue | null {
  return use(WorkspaceContext);
}
