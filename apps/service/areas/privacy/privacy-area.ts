/*
 * Offers a signed-in person their privacy page: ask for an export, fetch it, ask for closure or
 * take that back. The routes hand the work to the exports and closures modules, and the calls that
 * change something answer with `privacyOf`, the whole state read afresh. The account id comes from
 * the session, never from the input. The area also registers both jobs and the upgrade of its
 * stored records.
 */
import type { AccountPrivacy } from '#contracts/accounts/account.ts';
import { ACCOUNT_CALLS } from '#contracts/accounts/account-calls.ts';
import { demandProof, stepUpUntil } from '#service/areas/accounts/password-again.ts';
import { download } from '#service/bytes/download.ts';
import type { Area } from '#service/frame/area.ts';
import type { AccountContext } from '#service/frame/context.ts';
import { notFound } from '#service/frame/refusals.ts';
import { signedIn } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import {
  cancelClosure,
  closing,
  closuresIn,
  GRACE_DAYS,
  scheduleClosure,
  soleOwnerOf,
} from './closures.ts';
import {
  dropKeptFiles,
  exportStep,
  exportsIn,
  personalData,
  requestExport,
} from './data-exports.ts';

const EXPORT_DAYS = 1;

/**
 * Records of edition 1 can still be read; `upgrade` brings them to edition 2 by removing the kept
 * files.
 */
export const privacyArea: Area = {
  name: 'privacy',
  edition: 2,
  readsFrom: 1,
  upgrade: dropKeptFiles,
  jobs: [exportStep, closing],
  mount({ api }) {
    const serve = serving(api.basePath('/product'), ACCOUNT_CALLS);

    serve('GET account/privacy', signedIn, (c) => privacyOf(c.var));

    serve('POST account/privacy/export', signedIn, (c) => {
      requestExport(c.var, c.var.account.id);
      return privacyOf(c.var);
    });

    // Registered on `api` directly, since it answers with a file and not with the JSON of a
    // declared call.
    api.get('/product/account/privacy/export/:id/file', signedIn, (c) => {
      const { accountId, status } = exportsIn(c.var).get(c.req.param('id'));
      // Another person's export and one that is not ready get the same answer, so the reply does
      // not tell which it was.
      if (accountId !== c.var.account.id || status !== 'ready') throw notFound();
      const content = JSON.stringify(personalData(c.var, accountId), null, 2);
      return download(c, { name: 'velkari-data.json', type: 'application/json', content });
    });

    serve('POST account/privacy/closure', signedIn, (c, { input }) => {
      // The proof comes first: when it throws, nothing is scheduled and no mail goes out. Taking a
      // closure back asks for none.
      demandProof(c.var, input.password);
      scheduleClosure(c.var, c.var.account.id);
      return privacyOf(c.var);
    });

    serve('POST account/privacy/closure/cancel', signedIn, (c) => {
      cancelClosure(c.var, c.var.account.id);
      return privacyOf(c.var);
    });
  },
};

function privacyOf(caller: AccountContext): AccountPrivacy {
  const { id: accountId, passwordHash } = caller.account;
  // Relies on the collection listing records in the order they were saved, so the reversed list
  // starts with the latest.
  const newestFirst = exportsIn(caller).where({ accountId }).reverse();
  return {
    exports: newestFirst.map(({ id, status, requestedAt, expiresAt }) => ({
      id,
      status,
      requestedAt,
      expiresAt,
    })),
    exportDays: EXPORT_DAYS,
    closure: closuresIn(caller).find(accountId) ?? null,
    closureGraceDays: GRACE_DAYS,
    soleOwnerOf: soleOwnerOf(caller, accountId),
    confirmation: passwordHash ? 'password' : 'google',
    recentlyVerified: stepUpUntil(caller) !== null,
  };
}
