import type {
  AcceptInvitationRequest,
  CompanySignUpRequest,
  InvitationPreview,
  JoinedCompany,
  PendingInvitation,
  PushSubscriptionRecord,
  SignUpRequest,
  SignupAvailabilityAnswer,
} from '#contracts/accounts/account.ts';
import type { AccountCalls } from '#contracts/accounts/account-calls.ts';
import type { SessionAnswer } from '#contracts/accounts/session.ts';
import { encoded, fixedQuery } from '#contracts/calling/api-paths.ts';
import { callsIn } from '#contracts/calling/caller.ts';
import type {
  NotificationCalls,
  PreferencesChange,
  RuleChange,
} from '#contracts/notifications/notification-calls.ts';
import type { ApiScope } from '#core/service/api-scope.ts';

type GoogleIntent = 'signin' | 'signup' | 'invitation' | 'link';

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
  const auth = root.under('product/auth/');

  async function session(): Promise<SessionAnswer> {
    const answer = await auth.get<SessionAnswer>('session');
    root.http.setCSRF(answer.csrf);
    return answer;
  }

  /** The call starts a new session, whose CSRF token the next change will need. */
  async function enterCompany(path: string, body: object): Promise<JoinedCompany> {
    const company = await auth.post<JoinedCompany>(path, body);
    await session();
    return company;
  }

  return {
    session,
    async login(organizationId: string, email: string, password: string) {
      await root.post('auth/company-login', { organizationId, email, password });
      return session();
    },
    async signIn(email: string, password: string) {
      await auth.post('login', { email, password });
      return session();
    },
    async logout() {
      await auth.post('logout');
      root.http.setCSRF('');
    },
    signupAvailability: () => auth.get<SignupAvailabilityAnswer>('signup-availability'),
    signUp: (body: SignUpRequest) => enterCompany('signup', body),
    signupCompany: (body: CompanySignUpRequest) => enterCompany('signup/company', body),
    invitationPreview: (body: PendingInvitation) =>
      auth.post<InvitationPreview>('invitation-preview', body),
    acceptInvitation: (body: AcceptInvitationRequest) => enterCompany('accept-invitation', body),
    acceptInvitationWithSession: (body: PendingInvitation) =>
      auth.post<JoinedCompany>('accept-invitation-with-session', body),
    googleStartUrl: (
      intent: GoogleIntent,
      { next, organizationId, token }: GoogleStartOptions = {},
    ) => auth.url(`google/start${fixedQuery({ intent, next, organizationId, token })}`),
  };
}

function credentialOperations(product: ApiScope) {
  const call = callsIn<AccountCalls>(product);
  return {
    security: call('GET auth/security'),
    changePassword: call('POST auth/password'),
    forgotPassword: (email: string) =>
      product.post<{ requested: true }>('auth/password/forgot', { email }),
    resetPassword: (token: string, password: string) =>
      product.post<{ changed: true }>('auth/password/reset', { token, password }),
    disconnectGoogle: call('POST auth/google/disconnect'),
    emailChange: call('GET auth/email'),
    startEmailChange: call('POST auth/email/start'),
    confirmEmailChange: (code: string, options?: { key: string }) =>
      call('POST auth/email/confirm')({ code }, options),
    cancelEmailChange: call('POST auth/email/cancel'),
  };
}

function privacyOperations(product: ApiScope) {
  const call = callsIn<AccountCalls>(product);
  const filePath = (exportId: string) => encoded`account/privacy/export/${exportId}/file`;
  return {
    privacy: call('GET account/privacy'),
    requestExport: call('POST account/privacy/export'),
    exportFile: (exportId: string) => product.response(filePath(exportId)),
    exportFileUrl: (exportId: string) => product.url(filePath(exportId)),
    requestClosure: (proof: object) =>
      call('POST account/privacy/closure')({ ...proof, confirm: true }),
    cancelClosure: call('POST account/privacy/closure/cancel'),
  };
}

function notificationOperations(root: ApiScope) {
  const call = (org: string) =>
    callsIn<NotificationCalls>(root.under(encoded`organizations/${org}/`));
  return {
    notificationPreferences: (org: string) => call(org)('GET notification-preferences')(),
    setNotificationPreferences: (org: string, change: PreferencesChange) =>
      call(org)('PUT notification-preferences')(change),
    notificationPolicies: (org: string) => call(org)('GET notification-policies')(),
    setNotificationPolicy: (org: string, rule: RuleChange) =>
      call(org)('PUT notification-policies')(rule),
    pushSubscribe: (subscription: PushSubscriptionRecord) =>
      root.post<{ subscribed: true }>('product/push/subscriptions', subscription),
    pushUnsubscribe: (endpoint: string) =>
      root.post<{ subscribed: false }>('product/push/subscriptions/remove', { endpoint }),
  };
}
