/*
 * Builds absolute links to meetings and messages within a company, for use outside the current
 * page.
 */
import { serviceOrigin } from '#core/service/desktop-bridge.ts';
import { companyHomePath } from '#core/session/paths.ts';

export function meetingLinkFor(org: string, meetingId: string): string {
  return linkInCompany(org, `meetings?meeting=${encodeURIComponent(meetingId)}`);
}

/**
 * Both ids are encoded, so a slash, `?` or `&` in one cannot alter the path or query: 'a/b'
 * becomes 'a%2Fb'.
 */
export function messageLinkFor(org: string, conversationId: string, messageId: string): string {
  const conversation = encodeURIComponent(conversationId);
  return linkInCompany(org, `messages/${conversation}?message=${encodeURIComponent(messageId)}`);
}

/** Not from the page's own address: the office lives outside the company's home. */
function linkInCompany(org: string, path: string): string {
  return `${serviceOrigin()}${companyHomePath(org)}/${path}`;
}
