export type InvitationStatus = 'pending' | 'accepted' | 'revoked' | 'expired';
export type MemberStatus = 'active' | 'invited' | InvitationStatus;

/** A row of the members list: a member, or somebody who is invited. */
/** What else somebody has in hand beside tasks, deals and appointments. */
export const HELD_THINGS = [
  'tickets',
  'agreements',
  'signingLinks',
  'invoices',
  'meetings',
  'groups',
  'mailboxes',
  'recipes',
] as const;
export type HeldThings = Partial<Record<(typeof HELD_THINGS)[number], number>>;

export interface CompanyMember {
  membershipId: string;
  userId: string;
  name: string;
  /** May be empty. */
  email: string;
  /** The first one is the member's role. */
  roles: string[];
  status: MemberStatus;
}

/** What became of an e-mail. The words are the mail provider's, so others than ours can come. */
export interface Delivery {
  status: string;
  reason?: string | null;
  updatedAt?: string;
}

export interface MemberInvitation {
  id: string;
  membershipId: string;
  status: InvitationStatus;
  expiresAt: string;
  delivery?: Delivery;
}

export interface MemberList {
  members: CompanyMember[];
  invitations: MemberInvitation[];
  /** @ours The names of the company's own roles, by their keys. */
  roleNames?: Record<string, string>;
  canManage: boolean;
  /** Invitation links may be copied and passed on by hand. */
  manualLinks: boolean;
}

export interface IssuedInvitation {
  id: string;
  link: string;
  delivery: Delivery;
}

/** Where a member is right now. */
export interface DirectoryEntry {
  /** The user's id. */
  id: string;
  /** @ours */
  name?: string;
  status?: string;
  location?: {
    room: string;
    /** @ours */
    roomAr?: string | undefined;
  };
  department?: string;
  position?: string;
}

export interface DirectoryPage {
  items?: DirectoryEntry[];
  nextCursor?: string | null;
}
