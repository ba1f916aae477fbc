/*
 * Describes reading templates, as a list by pages or one by its id.
 */
import { z } from 'zod';
import { gives, takes } from '#contracts/calls.ts';
import type { MailList } from './mail-list.ts';
import type { MailTemplate } from './templates.ts';

/**
 * The limit remains text after parsing, so "20" is not yet a number.
 */
const TemplateQuery = z.object({ limit: z.string().optional(), cursor: z.string().optional() });

export const TEMPLATE_CALLS = {
  'GET mail/templates': takes(TemplateQuery).gives<MailList<MailTemplate>>(),
  'GET mail/templates/:id': gives<MailTemplate>(),
};

export type TemplateCalls = typeof TEMPLATE_CALLS;
