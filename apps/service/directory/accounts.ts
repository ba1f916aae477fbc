import { randomUUID } from 'node:crypto';
import type { AvatarAppearance, BaseLookId } from '#contracts/office/appearance.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { sharedCollection } from '#service/store/collection.ts';

/** A person, whichever companies they belong to. Pages call its id the user id. */
export interface Account {
  id: string;
  name: string;
  /** In lower case. */
  email: string;
  /** Null for somebody who has only ever come in through Google. */
  passwordHash: string | null;
  /** Somebody has shown that the address is theirs: by a link or code mailed to it, or by Google. */
  addressProven?: boolean;
  /** The linked Google identity. */
  googleEmail?: string | null;
  /** Disconnected by its owner: from then on Google opens the account only once linked again. */
  googleDisconnected?: boolean;
  appearance?: AvatarAppearance;
  avatarPreset?: BaseLookId;
  lastOrganizationId: string | null;
  lastWorldId: string | null;
  createdAt: string;
}

export const accountsIn = sharedCollection<Account>('accounts');

export function findAccountByEmail(context: ServiceContext, email: string): Account | undefined {
  return accountsIn(context).where({ email })[0];
}

export function createAccount(
  context: ServiceContext,
  details: Pick<Account, 'name' | 'email' | 'passwordHash'> & Partial<Account>,
): Account {
  if (findAccountByEmail(context, details.email)) {
    throw conflict('EMAIL_TAKEN', 'An account with this address exists already.');
  }
  return accountsIn(context).save({
    id: randomUUID(),
    lastOrganizationId: null,
    lastWorldId: null,
    createdAt: timestamp(context.clock),
    ...details,
  });
}

/** Also tells the areas, which show the name and the look. */
export function changeAccount(
  context: ServiceContext,
  accountId: string,
  changes: Partial<Account>,
): void {
  accountsIn(context).update(accountId, changes);
  context.events.emit('accountChanged', { accountId });
  if (changes.name) context.events.emit('renamed', { id: accountId, name: changes.name });
}
