import { gives, takes } from '#contracts/calls.ts';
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
import type { EnvelopeAnswer, EnvelopeListPage, SignAreaOverview, SignTemplate } from './sign.ts';
import type { PersonContract } from './sign-enterprise.ts';

export const AGREEMENT_CALLS = {
  'GET sign/overview': gives<SignAreaOverview>(),
  'GET sign/envelopes': takes(EnvelopeListQuery).gives<EnvelopeListPage>(),

  'POST sign/envelopes/:id/resend': takes(ResendRequest).gives<EnvelopeAnswer>(),
  'POST sign/envelopes/:id/correct': takes(CorrectRecipientRequest).gives<EnvelopeAnswer>(),
  'POST sign/envelopes/:id/copy-link': takes(CopyLinkRequest).gives<{ url: string }>(),
  'POST sign/envelopes/:id/void': takes(VoidRequest).gives<EnvelopeAnswer>(),
  'POST sign/envelopes/:id/archive': gives<EnvelopeAnswer>(),
  'POST sign/envelopes/:id/share': takes(ShareRequest).gives<EnvelopeAnswer>(),
  'POST sign/envelopes/:id/links': takes(RecordLink).gives<EnvelopeAnswer>(),
  'POST sign/envelopes/:id/duplicate': gives<EnvelopeAnswer>(),
  'POST sign/envelopes/:id/countersign': gives<EnvelopeAnswer>(),

  'POST sign/templates': takes(TemplateCreateRequest).gives<{ template: SignTemplate }>(),
  'PATCH sign/templates/:id': takes(TemplateUpdateRequest).gives<{ template: SignTemplate }>(),
  'DELETE sign/templates/:id': gives<{ deleted: true }>(),
  'POST sign/templates/:id/use': takes(TemplateUseRequest).gives<EnvelopeAnswer>(),

  'GET sign/people/:userId/contracts': gives<{ canCreate: boolean; items: PersonContract[] }>(),
  'POST sign/people/:userId/contracts': takes(PersonContractRequest).gives<EnvelopeAnswer>(),
};

export type AgreementCalls = typeof AGREEMENT_CALLS;
