import { type ChangeEvent, useCallback, useRef } from 'react';

interface FilePickerOptions {
  /** Never called without a file. */
  onFiles(files: [File, ...File[]]): void;
  accept?: string;
  multiple?: boolean;
  label?: string;
}

/** The system's file chooser behind any button: render `input` somewhere, and call `open`. */
export function useFilePicker({ onFiles, accept, multiple, label }: FilePickerOptions) {
  const field = useRef<HTMLInputElement>(null);
  const open = useCallback(() => field.current?.click(), []);

  function take({ currentTarget }: ChangeEvent<HTMLInputElement>) {
    const [first, ...others] = currentTarget.files ?? [];
    // Else choosing the same file again would be no change.
    currentTarget.value = '';
    if (first) onFiles([first, ...others]);
  }

  const input = (
    <input
      ref={field}
      type="file"
      hidden
      aria-label={label}
      accept={accept}
      multiple={multiple}
      onChange={take}
    />
  );
  return { input, open };
}
