/*
 * Lists the calls that follow an envelope once it exists, those that keep and use templates, and
 * those for the contracts of one person. Each key pairs a method and path with a request schema,
 * where there is one, and an answer type. Calls without `takes` declare no request schema, such as
 * archive and countersign.
 */
import { z } from 'zod';
import { gives, seeing, takes, type Unread } from '#contracts/calls.ts';
import { PersonContractRequest } from './requests/enterprise-requests.ts';
import {
  CopyLinkRequest,
  CorrectRecipientRequest,
  EnvelopeListQuery,
  RecordLink,
  ResendRequest,
  ShareRequest,
  TemplateCreateRequest,
  TemplateUpdateRequest,
  TemplateUseRequest,
  VoidRequest,
} from './requests/envelope-requests.ts';
import type { EnvelopeAnswer, EnvelopeListPage, SignAreaOverview } from './sign.ts';
import type { PersonContract } from './sign-enterprise.ts';

/**
 * Four calls answer with an EnvelopeAnswer: duplicate, countersign, the use of a template and a
 * new contract for a person. Correcting a recipient is the one entry wrapped in `seeing`, with a
 * schema for `email` beside its request.
 */
export const AGREEMENT_CALLS = {
  'GET sign/overview': gives<SignAreaOverview>(),
  'GET sign/envelopes': takes(EnvelopeListQuery).gives<EnvelopeListPage>(),

  'POST sign/envelopes/:id/resend': takes(ResendRequest).gives<Unread>(),
  'POST sign/envelopes/:id/correct': seeing(
    { email: z.string() },
    takes(CorrectRecipientRequest).gives<Unread>(),
  ),
  'POST sign/envelopes/:id/copy-link': takes(CopyLinkRequest).gives<{ url: string }>(),
  'POST sign/envelopes/:id/void': takes(VoidRequest).gives<Unread>(),
  'POST sign/envelopes/:id/archive': gives<Unread>(),
  'POST sign/envelopes/:id/share': takes(ShareRequest).gives<Unread>(),
  'POST sign/envelopes/:id/links': takes(RecordLink).gives<Unread>(),
  'POST sign/envelopes/:id/duplicate': gives<EnvelopeAnswer>(),
  'POST sign/envelopes/:id/countersign': gives<EnvelopeAnswer>(),

  'POST sign/templates': takes(TemplateCreateRequest).gives<Unread>(),
  'PATCH sign/templates/:id': takes(TemplateUpdateRequest).gives<Unread>(),
  'DELETE sign/templates/:id': gives<Unread>(),
  'POST sign/templates/:id/use': takes(TemplateUseRequest).gives<EnvelopeAnswer>(),

  'GET sign/people/:userId/contracts': gives<{ canCreate: boolean; items: PersonContract[] }>(),
  'POST sign/people/:userId/contracts': takes(PersonContractRequest).gives<EnvelopeAnswer>(),
};

export type AgreementCalls = typeof AGREEMENT_CALLS;
