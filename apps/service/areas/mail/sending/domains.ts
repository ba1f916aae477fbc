/*
 * Keeps a company's sending domains and moves them through setup. `newDomain` creates the records
 * once, `checkDomain` looks for them and derives the phase, and `acceptDomain` takes the last step
 * to ready. A usual domain finds its proof of ownership on look 1 and the rest on look 2, and can
 * then be accepted.
 */
import { randomUUID } from 'node:crypto';
import type { DnsRecord, SendingDomain, SetupPhase } from '#contracts/mail/sending/sending.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';
import { dmarcValue, recordsFor, zoneOf } from './dns-records.ts';
import { behaviourOf, type DnsBehaviour, lookUp } from './dns-stand-in.ts';

export interface StoredDomain extends SendingDomain {
  createdAt: string;
  behaviour: DnsBehaviour;
  /** How often its records were looked for. */
  looks: number;
}

/** The provider of a slow domain takes this many looks to accept it. */
const SLOW_LOOKS = 3;

export const sendingDomainsOf = companyCollection<StoredDomain>('mail-domains');

export function newDomain(company: CompanyContext, domain: string): StoredDomain {
  // Whoever sends from a part of their domain has the rest in use, and needs its own return path.
  const profile = zoneOf(domain) === domain ? 'simple' : 'advanced';
  // The token is made here and stored within the records, so what the owner must publish stays the
  // same at every check. `acme.com` gets three records, `news.acme.com` five.
  return {
    id: randomUUID(),
    domain,
    profile,
    kind: 'sending',
    setupPhase: 'records_pending',
    status: 'pending',
    records: recordsFor(domain, { token: randomUUID(), profile }),
    dmarc: { present: false, conflict: '', suggestedValue: '' },
    lastCheckedAt: null,
    lastError: null,
    createdAt: timestamp(company.clock),
    behaviour: behaviourOf(domain),
    looks: 0,
  };
}

/**
 * Drops the three fields that only the service needs.
 */
export function domainView({ createdAt, behaviour, looks, ...shown }: StoredDomain): SendingDomain {
  return shown;
}

/** Looks for its records. Only `acceptDomain` makes it ready. */
export function checkDomain(company: CompanyContext, domain: StoredDomain): StoredDomain {
  const looks = domain.looks + 1;
  const { behaviour } = domain;
  const records = domain.records.map((record) => lookUp(record, { behaviour, looks }));
  const dmarc = records.find(({ purpose }) => purpose === 'dmarc');
  const hasConflict = dmarc?.status === 'conflict';
  const setupPhase = phaseOf(records);
  // `phaseOf` never answers `ready`, so without this each check would send an accepted domain back
  // to verifying. If a required record is no longer found or DMARC conflicts, the domain loses its
  // standing and must be accepted again.
  const isReady = domain.setupPhase === 'ready' && setupPhase === 'provider_verifying';
  return sendingDomainsOf(company).save({
    ...domain,
    looks,
    records,
    setupPhase: isReady ? 'ready' : setupPhase,
    status: isReady ? 'verified' : setupPhase === 'failed' ? 'failed' : 'pending',
    dmarc: {
      present: dmarc?.status === 'found' || hasConflict,
      conflict: hasConflict ? 'multiple_records' : '',
      suggestedValue: hasConflict ? dmarcValue('quarantine') : '',
    },
    lastCheckedAt: timestamp(company.clock),
    lastError: setupPhase === 'failed' ? `No name server answers for ${domain.domain}.` : null,
  });
}

export function acceptDomain(company: CompanyContext, domain: StoredDomain): StoredDomain {
  // Looks are counted by `checkDomain`: a slow domain has all its records at look 2, but is
  // accepted from look 3.
  const isWaiting = domain.behaviour === 'slow' && domain.looks < SLOW_LOOKS;
  if (domain.setupPhase !== 'provider_verifying' || isWaiting) return domain;
  return sendingDomainsOf(company).save({ ...domain, setupPhase: 'ready', status: 'verified' });
}

/**
 * The order matters: an unknown answer outweighs a conflict, and a conflict outweighs missing
 * records. A DMARC conflict thus holds the domain back, though a missing DMARC record does not.
 */
function phaseOf(records: readonly DnsRecord[]): SetupPhase {
  if (records.some(({ status }) => status === 'unknown')) return 'failed';
  if (records.some(({ status }) => status === 'conflict')) return 'conflict';
  const isMissing = records.some(({ required, status }) => required && status !== 'found');
  return isMissing ? 'records_propagating' : 'provider_verifying';
}
