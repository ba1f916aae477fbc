/*
 * Declares the calls for sending one template to many people in a batch, and for public links
 * through which people start signing themselves. A batch is created first, and its id then stands
 * in the path of send, remind, cancel and void.
 */
import { gives, takes, type Unread } from '#contracts/calls.ts';
import {
  BulkBatchRequest,
  BulkSendRequest,
  BulkVoidRequest,
  PublicLinkRequest,
  PublicLinkUpdateRequest,
} from './requests/enterprise-requests.ts';
import type { BulkBatch, BulkBatchSummary, PublicSigningLink } from './sign-enterprise.ts';

/**
 * Creation answers with the `batch` part alone; the GET by id gives the whole BulkBatch.
 */
type BatchAnswer = Pick<BulkBatch, 'batch'>;

export const DISTRIBUTION_CALLS = {
  'GET sign/bulk': gives<{ items: BulkBatchSummary[] }>(),
  'POST sign/bulk': takes(BulkBatchRequest).gives<BatchAnswer>(),
  'GET sign/bulk/:id': gives<BulkBatch>(),
  'POST sign/bulk/:id/cancel': gives<Unread>(),
  'POST sign/bulk/:id/send': takes(BulkSendRequest).gives<Unread>(),
  'POST sign/bulk/:id/remind': gives<Unread>(),
  'POST sign/bulk/:id/void': takes(BulkVoidRequest).gives<Unread>(),

  'GET sign/public-links': gives<{ items: PublicSigningLink[] }>(),
  'POST sign/public-links': takes(PublicLinkRequest).gives<Unread>(),
  'PATCH sign/public-links/:id': takes(PublicLinkUpdateRequest).gives<Unread>(),
  'DELETE sign/public-links/:id': gives<Unread>(),
};

export type DistributionCalls = typeof DISTRIBUTION_CALLS;
