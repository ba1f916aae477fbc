/*
 * Describes the calls that manage chat widgets: their settings, draft, published versions,
 * pictures and preview. Saving a widget and saving its draft build on the same settings schema, so
 * a rule changed there holds for both. Where a version is asked for, it stands in the body or, for
 * calls without one, in seeing.
 */
import { z } from 'zod';
import { gives, seeing, takes, type Unread } from '#contracts/calls.ts';
import { PictureBody } from './support-calls.ts';
import { type SupportWidget, type WidgetVersion, widgetSettingsSchema } from './widget.ts';

/**
 * Required where it is used directly, as in the full PUT and the status call.
 */
const version = z.int();
/**
 * For calls that also work without a version: the draft, tracking and publish. It is a bare shape,
 * so it can be spread into an object or handed to extend.
 */
const ifSeen = { version: version.optional() };

/**
 * Both PUT calls for settings take the whole set and not a patch. A field left out is filled with
 * its default: without accent, the body is read as having '#0f7a52', whatever the widget had
 * before.
 */
export const WIDGET_CALLS = {
  'GET support/widgets': gives<SupportWidget[]>(),
  'POST support/widgets': takes(widgetSettingsSchema).gives<SupportWidget>(),
  'PUT support/widgets/:id': takes(widgetSettingsSchema.extend({ version })).gives<SupportWidget>(),
  'POST support/widgets/:id/archive': gives<Unread>(),
  'POST support/widgets/:id/status': takes(
    z.object({ status: z.enum(['active', 'disabled']), version }),
  ).gives<SupportWidget>(),
  'POST support/widgets/:id/tracking': takes(
    z.object({ enabled: z.boolean(), ...ifSeen }),
  ).gives<Unread>(),
  'PUT support/widgets/:id/draft': takes(
    widgetSettingsSchema.extend(ifSeen),
  ).gives<SupportWidget>(),
  'DELETE support/widgets/:id/draft': seeing({ version }, gives<SupportWidget>()),
  'POST support/widgets/:id/publish': takes(z.object(ifSeen)).gives<SupportWidget>(),
  'GET support/widgets/:id/versions': gives<WidgetVersion[]>(),
  'POST support/widgets/:id/versions/:number/restore': seeing({ version }, gives<SupportWidget>()),
  'PUT support/widgets/:id/assets/:kind': takes(PictureBody).gives<SupportWidget>(),
  'DELETE support/widgets/:id/assets/:kind': gives<SupportWidget>(),
  'GET support/widget-preview': gives<{ url: string; origin: string }>(),
};

export type WidgetCalls = typeof WIDGET_CALLS;
