/*
 * Shows the dialog in which a signer draws, types or uploads a signature or initials. The canvas
 * holds the picture for all three methods: strokes reach it through pointer handlers, text through
 * `write` and a file through `show`. usePad owns the canvas and knows whether it is filled, while
 * the component keeps the chosen method and the typed text. On confirmation `take` reads the
 * canvas, and the PNG goes to onAdopt with the method that made it.
 */
import { Eraser, Image, PenLine, Type } from 'lucide-react';
import { useState } from 'react';
import { useFilePicker } from '#core/kit/files/use-file-picker.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Button, PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import type { SignatureAdoption } from '#sign/public/public-sign-api.ts';
import { useSignText } from '#sign/texts/sign-texts.ts';
import { initialsOf, PAD, PICTURE_TYPES } from './signature-drawing.ts';
import { usePad } from './use-pad.ts';
import './signature-pad.css';

type Method = SignatureAdoption['method'];

interface SignaturePadProps {
  kind: SignatureAdoption['kind'];
  defaultName: string;
  /** To sign another place with, or to try again. */
  earlier?: SignatureAdoption | undefined;
  busy: boolean;
  /**
   * Called only when there is a picture. Closing the dialog afterwards is left to the parent.
   */
  onAdopt(adoption: SignatureAdoption): void;
  onClose(): void;
}

const MAX_TYPED_LENGTH = 120;

export function SignaturePad(props: SignaturePadProps) {
  const { kind, defaultName, earlier, busy, onAdopt, onClose } = props;
  const { s } = useSignText();
  // The earlier picture is put back whatever its method, so it can be adopted again without being
  // redrawn.
  const pad = usePad(earlier?.pngBase64);
  const [method, setMethod] = useState<Method>(earlier?.method ?? 'draw');
  // The name is cut here because the maxLength of an input limits typing, not a value set from
  // code.
  const usualText =
    kind === 'initials' ? initialsOf(defaultName) : defaultName.slice(0, MAX_TYPED_LENGTH);
  const [text, setText] = useState(earlier?.typedText ?? usualText);

  // A change of method discards the picture: `write` clears before it draws, and the other two
  // methods start from an empty pad. Choosing the current method again must do nothing, or a
  // finished drawing would be lost.
  function choose(chosen: Method) {
    if (chosen === method) return;
    setMethod(chosen);
    if (chosen === 'type') void pad.write(text);
    else pad.clear();
  }

  // Redraws on each change so that the picture follows the field. Blank text leaves the pad empty,
  // which disables the confirm button.
  function type(typed: string) {
    setText(typed);
    void pad.write(typed);
  }

  // `take` gives null for a picture that is too large and marks the pad as refused, so the dialog
  // stays open with a message. The typed text goes along only if it made the picture.
  function adopt() {
    const pngBase64 = pad.take();
    const typedText = method === 'type' ? text.trim() : undefined;
    if (pngBase64) onAdopt({ kind, method, typedText, pngBase64 });
  }

  // Clearing is off for typed text, as the canvas would go empty while the field still showed the
  // text.
  const footer = (
    <>
      <Button icon={<Eraser />} disabled={method === 'type'} onClick={pad.clear}>
        {s('c_clear')}
      </Button>
      <PrimaryButton disabled={pad.content !== 'filled' || busy} onClick={adopt}>
        {s('c_adopt')}
      </PrimaryButton>
    </>
  );
  const title = s(kind === 'initials' ? 'c_initialsTitle' : 'c_signatureTitle');
  return (
    <Dialog {...{ title, footer, onClose }} closeLabel={s('back')}>
      <div className="app-form">
        <MethodChoice value={method} onChange={choose} />
        {method === 'type' && (
          <Field label={s('name')} hint={s('c_typeHint')}>
            <TextInput value={text} onChange={type} maxLength={MAX_TYPED_LENGTH} dir="auto" />
          </Field>
        )}
        {method === 'upload' && <PictureChoice onFile={pad.show} />}
        <canvas
          ref={pad.canvas}
          className="sign-pad"
          dir="ltr"
          role="img"
          aria-label={s(method === 'draw' ? 'c_drawHint' : 'c_signatureTitle')}
          data-method={method}
          {...PAD}
          {...(method === 'draw' && pad.drawing)}
        />
        {method === 'draw' && <small className="app-note">{s('c_drawHint')}</small>}
        {pad.content === 'refused' && <InlineError error={{ message: s('c_uploadHint') }} />}
      </div>
    </Dialog>
  );
}

function MethodChoice(choice: { value: Method; onChange(method: Method): void }) {
  const { s } = useSignText();
  return (
    <SegmentedControl<Method>
      {...choice}
      label={s('c_signatureTitle')}
      items={[
        { value: 'draw', label: s('c_draw'), icon: <PenLine /> },
        { value: 'type', label: s('c_type'), icon: <Type /> },
        { value: 'upload', label: s('c_upload'), icon: <Image /> },
      ]}
    />
  );
}

function PictureChoice({ onFile }: { onFile(file: File): void }) {
  const { s } = useSignText();
  // The accept list only guides the choice of a file; decodePicture checks the type again.
  const picker = useFilePicker({ accept: PICTURE_TYPES.join(), onFiles: ([file]) => onFile(file) });
  return (
    <>
      <Field label={s('c_upload')} hint={s('c_uploadHint')}>
        <SecondaryButton icon={<Image />} onClick={picker.open}>
          {s('c_choose')}
        </SecondaryButton>
      </Field>
      {picker.input}
    </>
  );
}
