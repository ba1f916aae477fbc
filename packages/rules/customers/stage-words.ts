export const STAGE_WORDS = {
  stageLead: ['Lead', 'فرصة أولية'],
  stageQualified: ['Qualified', 'مؤهَّلة'],
  stageProposal: ['Proposal', 'تقديم العرض'],
  stageNegotiation: ['Negotiation', 'التفاوض'],
} as const;

/** A stage of another name has no such key. */
export function stageKeyOf(name: string): string {
  return `stage${name}`;
}
