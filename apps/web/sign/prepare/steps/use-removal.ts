/*
 * Runs a removal at once when no signing field hangs on it, and otherwise asks first, saying how
 * many fields would go too. The caller has to render `dialog`.
 */
import type { Envelope, SignField } from '#contracts/sign/sign.ts';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { useSignText } from '#sign/texts/sign-texts.ts';

/** Asks first only where fields would go with it, which cannot be brought back. */
export function useRemoval({ fields }: Envelope) {
  const { s } = useSignText();
  const { ask, dialog } = useConfirm();
  return {
    dialog,
    ask(name: string, owner: Partial<SignField>, onYes: () => void) {
      // An id that `owner` leaves out is undefined and matches no field that has one: `{
      // recipientId: 'r1' }` finds r1's fields in every document.
      const lost = fields.filter(
        ({ recipientId, documentId }) =>
          recipientId === owner.recipientId || documentId === owner.documentId,
      );
      if (lost.length === 0) return onYes();
      const question = {
        title: `${s('remove')}: ${name}`,
        lead: s('fieldsGoToo', { n: lost.length }),
        confirm: s('remove'),
        cancel: s('back'),
        danger: true,
      };
      ask(question, onYes);
    },
  };
}
