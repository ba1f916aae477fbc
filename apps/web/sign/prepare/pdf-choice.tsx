/*
 * Offers a PDF to be chosen in two ways, by a file dialog or by dropping it on a large button.
 * Both hand one file to the caller's onFile; the size check is separate and is left to the caller.
 */
import { FileUp } from 'lucide-react';
import { SIGN_LIMITS } from '#contracts/sign/sign-limits.ts';
import { useFileDrop } from '#core/kit/files/use-file-drop.ts';
import { useFilePicker } from '#core/kit/files/use-file-picker.tsx';
import { SteadyButton } from '#core/kit/overlay/buttons.tsx';
import { useSignText } from '#sign/texts/sign-texts.ts';
import './prepare-parts.css';

export function isTooLarge(file: File): boolean {
  // A file of exactly the limit still passes.
  return file.size > SIGN_LIMITS.maxPdfBytes;
}

export function usePdfPicker(onFile: (file: File) => void) {
  return useFilePicker({ accept: 'application/pdf,.pdf', onFiles: ([file]) => onFile(file) });
}

interface PdfDropZoneProps {
  disabled: boolean;
  onOpen(): void;
  onFile(file: File): void;
}

export function PdfDropZone({ disabled, onOpen, onFile }: PdfDropZoneProps) {
  const { s } = useSignText();
  // Only the first of several dropped files is taken, and a drop without a file is ignored.
  const { isOver, dropTarget } = useFileDrop(([file]) => file && onFile(file), {
    enabled: !disabled,
  });
  return (
    <SteadyButton
      className="sign-drop-zone"
      data-over={isOver}
      disabled={disabled}
      onClick={onOpen}
      {...dropTarget}
    >
      <FileUp />
      <b>{s('dropPdf')}</b>
      <small className="app-note">{s('pdfHint')}</small>
    </SteadyButton>
  );
}
