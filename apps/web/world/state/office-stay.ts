import type { LiveOffice } from '#world/engine/people/live-entry.ts';

export interface CompanyOffice extends LiveOffice {
  name: string;
  /** As last loaded, followed or published. Null for a guest, who never publishes. */
  version: number | null;
}

/** Where somebody is who came into a company's office. */
export interface OfficeStay {
  /**
   * "ended": it is still in sight, but the service has ended the session, as a rule because another
   * tab took over. "own-layout": an office from this device is in sight, and nobody else is there.
   */
  in: 'company' | 'ended' | 'own-layout';
  /** The company's, also while it is left behind. */
  office: CompanyOffice;
  /** The end of build mode leads back to the others, who see what was built. */
  returns: boolean;
  /** The layout in sight has become the company's office: what is built next belongs to that. */
  isPublished?: boolean;
}

/** What publishing would put another office in the place of, for everybody. */
export function officeToReplace(stay: OfficeStay | null): CompanyOffice | null {
  const isOther = stay?.in === 'own-layout' && !stay.returns && stay.office.version !== null;
  return isOther ? stay.office : null;
}
