import type { ComponentProps } from 'react';
import { readAddress } from '#rules/reading/addresses.ts';
import { TextInput } from './text-inputs.tsx';

/** For where a link leads. What is pasted replaces what stood there, and is put right on leaving. */
export function LinkInput(input: ComponentProps<typeof TextInput>) {
  const { value, onChange } = input;
  return (
    <TextInput
      dir="ltr"
      {...input}
      onFocus={(event) => event.target.select()}
      // A click lets go of the selection, and in Arabic it puts the caret before the "https://".
      onClick={({ currentTarget }) => {
        if (value === 'https://') currentTarget.select();
      }}
      onBlur={() => {
        const address = readAddress(value);
        if (address !== value) onChange(address);
      }}
    />
  );
}
