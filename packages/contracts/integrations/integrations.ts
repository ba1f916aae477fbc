/**
 * Holds the words and shapes that describe connections to outside providers and the files linked
 * through them. Where a set of words is also needed at run time it is a constant array and its
 * type is derived from it, so that the type and a schema built on the array cannot drift apart.
 * Connections cover storage and GitHub alike, whereas linked files know storage providers only.
 */
export const STORAGE_PROVIDERS = ['google_drive', 'onedrive'] as const;
export type StorageProvider = (typeof STORAGE_PROVIDERS)[number];
export type ConnectionProvider = StorageProvider | 'github';

export const OWNERSHIPS = ['organization', 'personal'] as const;
export type Ownership = (typeof OWNERSHIPS)[number];

export const RETURN_PLACES = ['files', 'hub'] as const;
export type ReturnPlace = (typeof RETURN_PLACES)[number];

export const LINK_TARGET_TYPES = ['projects', 'tasks', 'customers'] as const;
export interface LinkTarget {
  type: (typeof LINK_TARGET_TYPES)[number];
  id: string;
}

/** The `type` of the message by which the picker's window tells the application of new links. */
export const DRIVE_LINKED_MESSAGE = 'vk-drive:linked';

/**
 * A type alone, with no array behind it, so these words cannot be listed or checked at run time
 * from here.
 */
export type ConnectionState =
  | 'available'
  | 'needs_platform_setup'
  | 'needs_consent'
  | 'connecting'
  | 'connected'
  | 'reauth_required'
  | 'sync_delayed'
  | 'error'
  | 'paused_by_company'
  | 'paused_by_platform';

export interface IntegrationConnection {
  id: string;
  provider: ConnectionProvider;
  ownership: Ownership;
  mine: boolean;
  state: ConnectionState;
  accountLabel: string;
  connectedBy?: { name: string };
  /** How many linked items rely on it. */
  dependents: number;
  lastSuccessAt: string | null;
  lastErrorCode: string | null;
}

export interface ConnectionList {
  connections: IntegrationConnection[];
  /** Whether the provider's platform side is set up. One that is missing counts as set up. */
  available: Partial<Record<ConnectionProvider, boolean>>;
}

export interface OAuthCompletion {
  status: 'pending' | 'connected' | 'failed';
  provider: ConnectionProvider;
  returnTo: ReturnPlace;
  errorCode?: string | undefined;
}

export type AccessStatus =
  'available' | 'no_access' | 'deleted' | 'reauth_required' | 'disconnected';

/**
 * Its target carries a name to show, not the id that `LinkTarget` has.
 */
export interface ExternalFileLink {
  linkId: string;
  provider: StorageProvider;
  name: string;
  isFolder: boolean;
  sizeBytes: number | null;
  modifiedAt: string | null;
  linkedBy: { name: string };
  target: { type: LinkTarget['type']; name: string };
  accessStatus: AccessStatus;
  webUrl: string;
  canCheck: boolean;
  canRemove: boolean;
}

/**
 * `itemId` and `driveId` are the pair that the call for linking a file asks for, beside the
 * connection and the target.
 */
export interface OneDriveItem {
  itemId: string;
  driveId: string;
  name: string;
  isFolder: boolean;
  sizeBytes: number | null;
}

export interface OneDrivePage {
  items: OneDriveItem[];
  next?: string | null;
}
