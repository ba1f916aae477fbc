import type { DraftCalls } from '#contracts/sign/draft-calls.ts';
import { useStepKeys } from '#core/async/use-step-keys.ts';
import { useSignAction } from '#sign/kit/use-sign-action.ts';
import { signUploadOf, useSignApi } from '#sign/sign-api.ts';
import { useSignText } from '#sign/texts/sign-texts.ts';

interface NewEnvelope {
  title: string;
  /** An upload, or the id of a company file. */
  document: File | string;
  links?: { type: string; id: string }[];
  signer?: { name: string; email: string };
}

/** Trying again with the same choices goes on with the draft that the first try made. */
export function useEnvelopeCreation(onCreated: (envelopeId: string) => void) {
  const call = useSignApi().calls<DraftCalls>();
  const { language } = useSignText();
  const { run, busy, error } = useSignAction();
  const keys = useStepKeys('new-envelope');

  async function createEnvelope({ title, document, links, signer }: NewEnvelope) {
    const isUpload = typeof document !== 'string';
    const source = isUpload ? fileIdentity(document) : document;
    const choices = [title, source, links, signer, language];
    const once = (step: string) => ({ key: keys.keyFor(step, choices) });
    const draft = {
      title,
      senderLocale: language,
      ...(!isUpload && { fileId: document }),
      ...(!!links?.length && { links }),
    };
    const { id } = (await call('POST sign/envelopes')(draft, once('draft'))).envelope;
    if (isUpload) {
      const upload = await signUploadOf(document);
      await call('POST sign/envelopes/:id/documents/upload')(id, upload, once('upload'));
    }
    if (signer) {
      const recipient = { role: 'signer', name: signer.name, email: signer.email } as const;
      await call('POST sign/envelopes/:id/recipients')(id, recipient, once('signer'));
    }
    return id;
  }

  const create = (wanted: NewEnvelope) =>
    run(
      async () => {
        const id = await createEnvelope(wanted);
        keys.forget();
        return id;
      },
      { onDone: onCreated },
    );
  return { create, busy, error };
}

/** The same for the same file picked again, so that a retry is known as one. */
function fileIdentity({ name, size, lastModified }: File): string {
  return `${name} ${size} ${lastModified}`;
}
