/*
 * Describes the one admin call, which reads the security policy and takes no body.
 */
import type { SecurityPolicy } from './admin.ts';
import { gives } from './calls.ts';

export const ADMIN_CALLS = {
  'GET admin/security': gives<SecurityPolicy>(),
};

export type AdminCalls = typeof ADMIN_CALLS;
