/*
 * Describes the sample envelopes as plain data: who sends which paper to whom, how long ago, and
 * how far it has come. Nothing runs here. What a story leaves out carries meaning too, because its
 * state follows from `finished` and `end` taken together.
 */
import type { RecipientRole } from '#contracts/sign/sign.ts';
import type { Person } from '#service/areas/sign/envelope/drafts.ts';
import type { StoredEnvelope } from '#service/areas/sign/envelopes.ts';
import type { SampleKey } from '#service/sample/people.ts';
import type { Paper } from './sample-papers.ts';

/**
 * The optional settings are picked from the stored envelope, so their types follow it when it
 * changes.
 */
export interface Story
  extends Partial<
    Pick<StoredEnvelope, 'message' | 'locale' | 'authMethod' | 'classification' | 'expiresInDays'>
  > {
  title: string;
  paper: Paper;
  /**
   * Takes only the key of a sample person, while `people` also accepts somebody spelled out in
   * place.
   */
  by: SampleKey;
  /**
   * Fractions are allowed: 0.2 is a little under five hours.
   */
  daysAgo: number;
  customer?: string;
  /** The company file that stands for its document. */
  file?: string;
  /** In their routing order; a signer unless said otherwise. */
  people: [who: SampleKey | Person, role?: RecipientRole][];
  /** How many of them have done their part. */
  finished?: number;
  /** Without one it is still open, or completed when all have finished. */
  end?: 'draft' | 'declined' | 'voided' | 'expired' | 'unsealed';
  /**
   * Given below where a story ends as declined or voided.
   */
  reason?: string;
}

const JAMES = { name: 'James Whitfield', email: 'james@marina.example' };
/**
 * `as const` keeps 'ar' a literal; as a plain string it would no longer count as one particular
 * language.
 */
const KHALED = { name: 'خالد المنصوري', email: 'khaled@oasis.example', locale: 'ar' } as const;

/**
 * In `marina` both signers have finished and the third person is only a cc, so without an `end` it
 * counts as completed. In `oasis` one of two signers has finished, so it is still open.
 * `northlight` went out 9 days ago with 14 to run, which leaves 5, and its address begins with
 * "bounce", which `deliveryTo` answers with a failed delivery. `joinery` needs its `end`, or its
 * one finished signer would make it completed.
 */
export const STORIES: Record<string, Story> = {
  marina: {
    title: 'Marina Bay lobby: design agreement',
    paper: 'design',
    by: 'owner',
    daysAgo: 58,
    customer: 'marina',
    file: 'agreement',
    people: [[JAMES], ['owner'], ['finance', 'cc']],
    finished: 2,
  },
  stone: {
    title: 'Confidentiality agreement: Gulf Stone',
    paper: 'confidentiality',
    by: 'manager',
    daysAgo: 45,
    people: [[{ name: 'Marco Bellini', email: 'marco@gulfstone.example' }]],
    end: 'expired',
  },
  ufuq: {
    title: 'مدارس الأفق: أمر تغيير المكتبة',
    paper: 'change',
    by: 'sales',
    daysAgo: 19,
    locale: 'ar',
    customer: 'ufuq',
    people: [[{ name: 'هدى المنصور', email: 'huda@ufuq.example', locale: 'ar' }], ['owner']],
    end: 'declined',
    reason: 'الموعد الجديد يتعارض مع بداية الفصل الدراسي.',
  },
  saffronFirst: {
    title: 'Saffron Café: first offer',
    paper: 'design',
    by: 'owner',
    daysAgo: 14,
    customer: 'saffron',
    people: [[{ name: 'Anika Rao', email: 'anika@saffron.example' }]],
    end: 'voided',
    reason: 'Replaced by a new agreement that includes the terrace.',
  },
  hana: {
    title: 'Employment agreement: Hana Saleh',
    paper: 'employment',
    by: 'hr',
    daysAgo: 8,
    classification: 'restricted',
    people: [['newcomer'], ['owner']],
    finished: 2,
  },
  northlight: {
    title: 'Northlight Clinics: reception redesign',
    paper: 'design',
    by: 'owner',
    daysAgo: 9,
    expiresInDays: 14,
    customer: 'northlight',
    people: [[{ name: 'Dr Amelia Grant', email: 'bounce@northlight.example' }], ['owner']],
  },
  oasis: {
    title: 'مجموعة الواحة: اتفاقية تصميم المقر',
    paper: 'design',
    by: 'sales',
    daysAgo: 4,
    locale: 'ar',
    customer: 'oasis',
    message: 'نرجو مراجعة الاتفاقية وتوقيعها قبل زيارة الموقع يوم الخميس.',
    people: [[KHALED], ['owner'], ['manager', 'cc']],
    finished: 1,
  },
  lighting: {
    title: 'Marina Bay: change order for the lighting',
    paper: 'change',
    by: 'owner',
    daysAgo: 2,
    customer: 'marina',
    authMethod: 'email_otp',
    message: 'As agreed on site. The new date is in point 3.',
    people: [['manager', 'approver'], [JAMES]],
  },
  drawings: {
    title: 'Confidentiality agreement: Oasis drawings',
    paper: 'confidentiality',
    by: 'manager',
    daysAgo: 1.5,
    people: [['employee']],
  },
  joinery: {
    title: 'Confidentiality agreement: Noble Joinery',
    paper: 'confidentiality',
    by: 'admin',
    daysAgo: 1,
    people: [[{ name: 'Peter Novak', email: 'peter@noblejoinery.example' }]],
    finished: 1,
    end: 'unsealed',
  },
  saffron: {
    title: 'Saffron Café: second branch',
    paper: 'design',
    by: 'owner',
    daysAgo: 0.2,
    customer: 'saffron',
    people: [[{ name: 'Anika Rao', email: 'anika@saffron.example' }], ['owner']],
    end: 'draft',
  },
};
