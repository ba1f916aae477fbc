/*
 * Starts a test service and returns it with helpers for signing tests. `draft` builds an unsent
 * envelope, `step` moves a stored one on, and both run in a store transaction through `change`. A
 * test needs to hold only the envelope's id between steps, because `step` loads the envelope anew.
 */
import type { EnvelopeCalls } from '#contracts/sign/envelope-calls.ts';
import type { RecipientRole } from '#contracts/sign/sign.ts';
import {
  createDraft,
  emptyField,
  newRecipient,
  type Person,
} from '#service/areas/sign/envelope/drafts.ts';
import { envelopesOf, type StoredEnvelope } from '#service/areas/sign/envelopes.ts';
import { paperWithFields } from '#service/areas/sign/sample/sample-papers.ts';
import { takeStep } from '#service/areas/sign/sending/envelope-steps.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';
import { startTestService } from '#service/testing/test-service.ts';

export type TestRecipient = Partial<Person> & {
  name: string;
  role?: RecipientRole;
  routingOrder?: number;
};

/** The service, with short ways to a draft of the owner and through its steps. */
export async function startSignService() {
  const service = await startTestService();
  const change = <Result>(work: () => Result) => service.store.transaction(work);

  /** Recipients write from `name@outside.example`; signers and witnesses get their fields. */
  function draft(people: TestRecipient[], more: Partial<StoredEnvelope> = {}) {
    return change(() => {
      const recipients = people.map((person) =>
        newRecipient(service, {
          role: 'signer',
          routingOrder: 1,
          email: `${person.name}@outside.example`,
          ...person,
        }),
      );
      const signers = recipients.filter(({ role }) => role === 'signer' || role === 'witness');
      const { documents, fields } = paperWithFields(
        service,
        'design',
        signers.map(({ id }) => id),
      );
      return createDraft(service, samplePerson('owner').accountId, {
        title: 'Terms',
        recipients,
        documents,
        fields: fields.map(emptyField),
        ...more,
      });
    });
  }

  return {
    service,
    change,
    draft,
    // Loads the envelope inside the transaction, so the step works on the stored state and not on
    // an older copy that the test holds.
    step: (id: string, step: Parameters<typeof takeStep>[2]) =>
      change(() => takeStep(service, envelopesOf(service).get(id), step)),
    callsAs: async (key: SampleKey) => (await service.signIn(key)).calls<EnvelopeCalls>(),
  };
}
