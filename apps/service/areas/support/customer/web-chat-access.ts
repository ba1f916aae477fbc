/*
 * Finds the chat that a public address stands for and decides where it may be opened. The address
 * names no company, so findChat searches them all, and chatOf turns a miss into a refusal. The
 * result feeds isLinked, while showOnlyOnAllowedSites needs just the widget.
 */
import type { Context } from 'hono';
import { publicNameOf } from '#service/areas/companies/brand.ts';
import { findActiveWidget } from '#service/areas/support/office-chat.ts';
import type { StoredWidget } from '#service/areas/support/setup-records.ts';
import { officeSettingsOf } from '#service/areas/visitors/office-settings.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { notFound } from '#service/frame/refusals.ts';
import type { PublicEnv } from '#service/frame/route.ts';
import { HTTP_HERE } from '#service/web/page-policy.ts';

export function chatOf(c: Context<PublicEnv>) {
  const chat = findChat(c);
  if (!chat) throw notFound();
  return chat;
}

export function findChat(c: Context<PublicEnv>) {
  // The public id may carry a handle after a dot: w1.abc gives widget w1 and hasHandle true, while
  // w1 or w1. gives false.
  const [widgetId = null, handle] = c.req.param('publicId')?.split('.') ?? [];
  // The first company with an active widget of this id wins, and its id goes into the returned
  // context.
  for (const owner of companiesIn(c.var).all()) {
    const company = { ...c.var, organizationId: owner.id };
    const widget = findActiveWidget(company, widgetId);
    if (!widget) continue;
    const { channelId } = widget;
    return { company, name: publicNameOf(owner), widget, channelId, hasHandle: Boolean(handle) };
  }
  return undefined;
}

/** The office's goodbye leads to its widget's page too, with the visitor's handle in the address. */
export function isLinked({ company, widget, hasHandle }: ReturnType<typeof chatOf>): boolean {
  // A handle alone is not enough: the widget must also be the one chosen in the office settings of
  // the same company.
  const isFromOffice = hasHandle && officeSettingsOf(company).supportWidgetId === widget.id;
  return widget.settings.directLinkEnabled || isFromOffice;
}

/** The browser keeps to it: other websites cannot hold the chat in a frame. */
export function showOnlyOnAllowedSites(c: Context<PublicEnv>, { settings }: StoredWidget): void {
  // With no allowed domains, only the service's own addresses may frame the chat.
  const ancestors = [c.var.origin, HTTP_HERE, ...settings.allowedDomains];
  c.header('Content-Security-Policy', `frame-ancestors ${ancestors.join(' ')}`);
}
