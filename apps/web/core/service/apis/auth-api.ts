/*
 * Builds one flat object of account operations by spreading four groups, so a name used again in a
 * later group would replace the earlier one. The session and notification groups work on the root
 * scope, while the credential and privacy groups get a scope under `product/` and leave that
 * prefix out of their routes. What ties the calls together is the CSRF token kept on `root.http`:
 * `session()` stores it, `logout()` empties it, and the calls wrapped by `entering` fetch it anew
 * once they have succeeded.
 */
import type { PushSubscriptionRecord } from '#contracts/accounts/account.ts';
import type { AccountCalls } from '#contracts/accounts/account-calls.ts';
import type { SessionCalls } from '#contracts/accounts/session-calls.ts';
import { encoded, fixedQuery } from '#contracts/calling/api-paths.ts';
import { callsIn } from '#contracts/calling/caller.ts';
import type {
  NotificationCalls,
  PreferencesChange,
  RuleChange,
} from '#contracts/notifications/notification-calls.ts';
import type { ApiScope } from '#core/service/api-scope.ts';

type GoogleIntent = 'signin' | 'signup' | 'invitation' | 'link';

/**
 * `next` may be null as well as absent, so a caller can pass on a missing value unchanged.
 */
export interface GoogleStartOptions {
  next?: string | null;
  organizationId?: string;
  token?: string;
}

export function authApi(root: ApiScope) {
  return {
    ...sessionOperations(root),
    ...credentialOperations(root.under('product/')),
    ...privacyOperations(root.under('product/')),
    ...notificationOperations(root),
  };
}

function sessionOperations(root: ApiScope) {
  const call = callsIn<SessionCalls>(root);

  // The token is stored before the answer is returned, so whoever awaits this can send a change
  // straight away. If the request rejects, `setCSRF` isn't reached and the former token stays.
  async function session() {
    const answer = await call('GET product/auth/session')();
    root.http.setCSRF(answer.csrf);
    return answer;
  }

  /** For calls that start a new session, whose CSRF token the next change will need. */
  function entering<Body, Answer>(enter: (body: Body) => Promise<Answer>) {
    // The session is read after `enter` has succeeded, since the token belongs to the session that
    // `enter` starts. The caller still gets the answer of `enter`, not the session. A rejection
    // from `session()` rejects the whole call even though `enter` has already gone through.
    return async (body: Body): Promise<Answer> => {
      const answer = await enter(body);
      await session();
      return answer;
    };
  }

  return {
    session,
    // Drops the answer to the POST and returns the session read afterwards, which stores the new
    // token on the way.
    async login(organizationId: string, email: string, password: string) {
      await call('POST auth/company-login')({ organizationId, email, password });
      return session();
    },
    async signIn(email: string, password: string) {
      await call('POST product/auth/login')({ email, password });
      return session();
    },
    // Empties the token after the POST has resolved; a rejected logout keeps it, so a second
    // attempt still has it.
    async logout() {
      await call('POST product/auth/logout')();
      root.http.setCSRF('');
    },
    forgotPassword: (email: string) => call('POST product/auth/password/forgot')({ email }),
    resetPassword: (token: string, password: string) =>
      call('POST product/auth/password/reset')({ token, password }),
    signupAvailability: call('GET product/auth/signup-availability'),
    signUp: entering(call('POST product/auth/signup')),
    signupCompany: entering(call('POST product/auth/signup/company')),
    invitationPreview: call('POST product/auth/invitation-preview'),
    acceptInvitation: entering(call('POST product/auth/accept-invitation')),
    acceptInvitationWithSession: call('POST product/auth/accept-invitation-with-session'),
    // Sends nothing: it returns an address at once, not a promise. The default `{}` lets a caller
    // pass the intent alone.
    googleStartUrl: (
      intent: GoogleIntent,
      { next, organizationId, token }: GoogleStartOptions = {},
    ) =>
      root.url(`product/auth/google/start${fixedQuery({ intent, next, organizationId, token })}`),
  };
}

function credentialOperations(product: ApiScope) {
  const call = callsIn<AccountCalls>(product);
  return {
    security: call('GET auth/security'),
    changePassword: call('POST auth/password'),
    disconnectGoogle: call('POST auth/google/disconnect'),
    emailChange: call('GET auth/email'),
    startEmailChange: call('POST auth/email/start'),
    confirmEmailChange: (code: string) => call('POST auth/email/confirm')({ code }),
    cancelEmailChange: call('POST auth/email/cancel'),
  };
}

function privacyOperations(product: ApiScope) {
  const call = callsIn<AccountCalls>(product);
  // Shared by the download and the link, so both point at the same file path for an export.
  const filePath = (exportId: string) => encoded`account/privacy/export/${exportId}/file`;
  return {
    privacy: call('GET account/privacy'),
    requestExport: call('POST account/privacy/export'),
    exportFile: (exportId: string) => product.response(filePath(exportId)),
    exportFileUrl: (exportId: string) => product.url(filePath(exportId)),
    // `confirm` comes after the spread, so a `proof` of `{ confirm: false }` still goes out with
    // `confirm: true`.
    requestClosure: (proof: object) =>
      call('POST account/privacy/closure')({ ...proof, confirm: true }),
    cancelClosure: call('POST account/privacy/closure/cancel'),
  };
}

function notificationOperations(root: ApiScope) {
  // The organization is an argument of each operation, so the scope is made per call: `a1` leads
  // to `organizations/a1/notification-preferences`.
  const call = (org: string) =>
    callsIn<NotificationCalls>(root.under(encoded`organizations/${org}/`));
  return {
    notificationPreferences: (org: string) => call(org)('GET notification-preferences')(),
    setNotificationPreferences: (org: string, change: PreferencesChange) =>
      call(org)('PUT notification-preferences')(change),
    notificationPolicies: (org: string) => call(org)('GET notification-policies')(),
    setNotificationPolicy: (org: string, rule: RuleChange) =>
      call(org)('PUT notification-policies')(rule),
    // The two push calls sit under `product/`, not under an organization. Their paths and answer
    // types are written by hand, so the contract types don't check them.
    pushSubscribe: (subscription: PushSubscriptionRecord) =>
      root.post<{ subscribed: true }>('product/push/subscriptions', subscription),
    pushUnsubscribe: (endpoint: string) =>
      root.send<{ subscribed: false }>('POST', 'product/push/subscriptions/remove', { endpoint }),
  };
}
