/*
 * Connects a Shopify store by consent, in two steps. beginShopify opens an attempt and gives the
 * path of the asking page; the local route receives the browser afterwards, finishes the attempt
 * and connects the store. The company and the member who asked are kept with the attempt, and the
 * second step takes them from there.
 */
import type { Hono } from 'hono';
import { defineConsent } from '#service/areas/consent/consent.ts';
import { expiredPage } from '#service/areas/consent/consent-page.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { LOCAL_ROOT } from '#service/frame/pipeline/router.ts';
import type { PublicEnv } from '#service/frame/route.ts';
import { connectStore } from './stores.ts';

const ANSWER_PATH = '/mail/shopify';

const consent = defineConsent<{
  organizationId: string;
  /** Whoever asked: the browser that comes back may be another. */
  account: { id: string; name: string };
}>('mail-shopify');

/** Gives the path of the page on which Shopify asks. */
export function beginShopify({ organizationId, account, ...context }: MemberContext, shop: string) {
  const { id, name } = account;
  return consent.begin(
    context,
    { organizationId, account: { id, name } },
    {
      provider: 'Shopify',
      title: 'Connect the store · ربط المتجر',
      asks: [
        'Let Velkari read products, customers and orders?',
        'هل تسمح لفيلكاري بقراءة المنتجات والعملاء والطلبات؟',
      ],
      accounts: [{ id: shop, name: shop }],
      answerPath: LOCAL_ROOT + ANSWER_PATH,
    },
  );
}

export function serveShopifyReturn(local: Hono<PublicEnv>): void {
  local.get(ANSWER_PATH, (c) => {
    const answer = consent.finish(c.var, c.req.query());
    // Without a finished attempt no company is known to redirect to, so a page is shown instead.
    if (!answer) return c.html(expiredPage(), 410);
    const { organizationId, account } = answer.purpose;
    const page = `/app/${organizationId}/mail/integrations`;
    if (!answer.account) return c.redirect(`${page}?integration=failed&code=ACCESS_DENIED`);
    // The purpose supplies the company and the actor for connectStore; the account chosen is the
    // shop, which becomes the store's URL.
    connectStore({ ...c.var, organizationId, account }, 'shopify', answer.account.id);
    return c.redirect(`${page}?integration=connected`);
  });
}
