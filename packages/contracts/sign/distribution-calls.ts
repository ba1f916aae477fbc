import { gives, takes } from '#contracts/calls.ts';
import {
  BulkBatchRequest,
  BulkSendRequest,
  BulkVoidRequest,
  PublicLinkRequest,
  PublicLinkUpdateRequest,
} from './requests/enterprise-requests.ts';
import type { BulkBatch, BulkBatchSummary, PublicSigningLink } from './sign-enterprise.ts';

type BatchAnswer = Pick<BulkBatch, 'batch'>;

export const DISTRIBUTION_CALLS = {
  'GET sign/bulk': gives<{ items: BulkBatchSummary[] }>(),
  'POST sign/bulk': takes(BulkBatchRequest).gives<BatchAnswer>(),
  'GET sign/bulk/:id': gives<BulkBatch>(),
  'POST sign/bulk/:id/cancel': gives<BatchAnswer>(),
  'POST sign/bulk/:id/send': takes(BulkSendRequest).gives<BatchAnswer>(),
  'POST sign/bulk/:id/remind': gives<BatchAnswer>(),
  'POST sign/bulk/:id/void': takes(BulkVoidRequest).gives<BatchAnswer>(),

  'GET sign/public-links': gives<{ items: PublicSigningLink[] }>(),
  'POST sign/public-links': takes(PublicLinkRequest).gives<PublicSigningLink>(),
  'PATCH sign/public-links/:id': takes(PublicLinkUpdateRequest).gives<PublicSigningLink>(),
  'DELETE sign/public-links/:id': gives<{ deleted: true }>(),
};

export type DistributionCalls = typeof DISTRIBUTION_CALLS;
