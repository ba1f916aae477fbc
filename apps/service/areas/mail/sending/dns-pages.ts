/*
 * Lets a domain's DNS records be published or passed on outside the app. `beginDomainConnect`
 * sends a member to a consent page, whose answer returns to the first route here and is noted on
 * the domain. `shareRecords` issues a link whose token names the company and the domain, and the
 * second route shows the records to its holder. The stored domain is looked up again on each
 * visit, so a removed one gives the expired page.
 */
import { html } from 'hono/html';
import { defineConsent } from '#service/areas/consent/consent.ts';
import { expiredPage } from '#service/areas/consent/consent-page.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { DAY_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { LOCAL_ROOT } from '#service/frame/pipeline/router.ts';
import { conflict } from '#service/frame/refusals.ts';
import { defineTokens } from '#service/frame/tokens.ts';
import { localPage } from '#service/web/local-page.ts';
import { detectProvider } from './dns-providers.ts';
import { type StoredDomain, sendingDomainsOf } from './domains.ts';

const ANSWER_PATH = '/mail/dns-answer';
const SHARED_PATH = '/mail/dns-records';
const SHARED_FOR_MS = 14 * DAY_MS;

/**
 * What a share token carries. The visitor brings no company of their own, so the token has to name
 * it.
 */
interface DomainOfCompany {
  organizationId: string;
  domainId: string;
}

const consent = defineConsent<null>('domain-connect');
const shares = defineTokens<DomainOfCompany>('mail-dns-records', { lifetimeMs: SHARED_FOR_MS });

/** Gives the path of the page on which the DNS provider asks before it publishes the records. */
export function beginDomainConnect(company: CompanyContext, { id, domain }: StoredDomain): string {
  const { provider, methods } = detectProvider(domain);
  // A domain such as `unknown.example` has the manual method alone and is refused here, before any
  // consent is begun.
  if (!methods.some(({ level, available }) => level === 'one_click' && available))
    throw conflict('DNS_METHOD_NOT_AVAILABLE', 'This DNS provider cannot publish the records.');
  return consent.begin(company, null, {
    provider: 'the DNS provider',
    title: `${provider} · DNS`,
    asks: ['Publish the records for Velkari mail?', 'هل تريد نشر سجلات بريد فيلكاري؟'],
    accounts: [{ id: domain, name: domain }],
    // In the path, so that an answer that comes too late still leads back to the right page.
    answerPath: `${LOCAL_ROOT}${ANSWER_PATH}/${company.organizationId}/${id}`,
  });
}

/** Gives the address of a page that shows the records to whoever has the link, for two weeks. */
export function shareRecords(company: CompanyContext, { id }: StoredDomain): string {
  // The link needs the origin because it is opened from outside; `beginDomainConnect` gives a bare
  // path.
  const { organizationId, origin } = company;
  const token = shares.issue(company, { organizationId, domainId: id });
  return `${origin}${LOCAL_ROOT}${SHARED_PATH}?${new URLSearchParams({ token })}`;
}

export function serveDnsPages({ local }: AreaHost): void {
  local.get(`${ANSWER_PATH}/:organizationId/:domainId`, (c) => {
    const { organizationId, domainId } = c.req.param();
    const answer = consent.finish(c.var, c.req.query());
    // The company comes from the path that `beginDomainConnect` built, and replaces whatever the
    // request's context held.
    const domains = sendingDomainsOf({ ...c.var, organizationId });
    const domain = domains.find(domainId);
    if (!domain) return c.html(expiredPage(), 410);
    // Its provider has them at once, so the next look finds them all.
    if (answer?.account) domains.update(domainId, { looks: Math.max(domain.looks, 1) });
    // Three cases: an answer with an account agreed, an answer without one declined, and no answer
    // means that the request had run out. The app reads the result from `dc`.
    const outcome = answer ? (answer.account ? 'done' : 'declined') : 'expired';
    return c.redirect(`/app/${organizationId}/mail/senders/domains/${domainId}?dc=${outcome}`);
  });

  local.get(SHARED_PATH, (c) => {
    const share = shares.peek(c.var, c.req.query('token') ?? '');
    // Without a valid token `share` is empty, no lookup takes place, and the visitor gets the same
    // page as for a removed domain.
    const domain = share && sendingDomainsOf({ ...c.var, ...share }).find(share.domainId);
    return domain ? c.html(recordsPage(domain)) : c.html(expiredPage(), 410);
  });

  // The page to which `dnsManagementUrl` from `detectProvider` leads.
  local.get('/dns/:provider', (c) =>
    c.html(
      localPage({
        title: `${c.req.param('provider')} · DNS`,
        lead: [
          'This page stands in for the DNS provider. Records need not be published here.',
          'هذه الصفحة بديل محلي عن مزوّد DNS. لا حاجة إلى نشر السجلات هنا.',
        ],
        body: html``,
      }),
    ),
  );
}

function recordsPage({ domain, records }: StoredDomain) {
  return localPage({
    title: domain,
    lead: [
      'Add these DNS records, so that mail from this domain is trusted.',
      'أضف سجلات DNS هذه كي يُوثق بالبريد المرسل من هذا النطاق.',
    ],
    body: html`${records.map(
      ({ type, host, value }) => html`<div class="card">
        <h2>${type}</h2>
        <small>Name · الاسم</small><code>${host}</code>
        <small>Value · القيمة</small><code>${value}</code>
      </div>`,
    )}`,
  });
}
