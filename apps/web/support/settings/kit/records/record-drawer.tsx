/*
 * Frames a record's form in a drawer, with its fields as children and Cancel and Save in the
 * footer. Saving runs the form's own `submit`, then scrolls to the first alert among the fields. A
 * failure that comes back later from the service is scrolled to by an effect instead.
 */
import { type ReactNode, useEffect, useId, useRef } from 'react';
import { flushSync } from 'react-dom';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { Form } from '#core/kit/forms/form.tsx';
import { AsideNote } from '#core/kit/forms/form-problem.tsx';
import { SaveButton } from '#core/kit/forms/save-button.tsx';
import type { Aside } from '#core/kit/forms/use-edits.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import type { LayerSize } from '#core/kit/overlay/sheet.tsx';
import { Drawer } from '#core/kit/panels/dialog.tsx';
import { SettingsErrorLine } from '#support/settings/kit/lines.tsx';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';

interface RecordDrawerProps {
  title: string;
  lead?: string;
  size?: LayerSize;
  form: {
    busy: boolean;
    error: DisplayableError | null;
    isDirty: boolean;
    aside?: Aside;
    submit(): void;
    onClose(): void;
  };
  children: ReactNode;
}

/** The frame of a `useRecordForm`. */
export function RecordDrawer({ form, children, ...drawer }: RecordDrawerProps) {
  const { sa } = useSupportAdminText();
  // The footer is handed to the drawer apart from the form, so the save button finds its form by
  // this id.
  const formId = useId();
  const fields = useRef<HTMLFormElement>(null);
  const failure = form.error?.message;

  // Keyed by the message, so a rerender with the same failure does not scroll again while somebody
  // is typing.
  useEffect(() => {
    if (failure) showFirstProblem(fields.current);
  }, [failure]);

  function submit() {
    // The problems of a first attempt are state that `submit` sets. Without the flush they would
    // not be in the document yet when the next line looks for them.
    flushSync(form.submit);
    showFirstProblem(fields.current);
  }

  const footer = (
    <>
      <SecondaryButton onClick={form.onClose}>{sa('cancel')}</SecondaryButton>
      <SaveButton form={formId} busy={form.busy} />
    </>
  );
  return (
    <Drawer
      isForm
      isBegun={form.isDirty}
      {...drawer}
      footer={footer}
      closeLabel={sa('ibClose')}
      onClose={form.onClose}
    >
      <Form
        id={formId}
        ref={fields}
        className="app-form"
        busy={form.busy}
        noValidate
        onSend={submit}
      >
        <AsideNote aside={form.aside} />
        {children}
        <SettingsErrorLine error={form.error} />
      </Form>
    </Drawer>
  );
}

/** In a long form it may lie out of sight, and saving would seem to do nothing. */
function showFirstProblem(form: HTMLElement | null): void {
  // The first in document order; without any alert nothing moves.
  form?.querySelector('[role=alert]')?.scrollIntoView({ block: 'center' });
}
