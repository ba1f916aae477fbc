import type { ComponentProps } from 'react';
import { useIntegrationText } from '#business/integrations/integration-texts.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Dialog } from '#core/kit/panels/dialog.tsx';

type Props = Omit<ComponentProps<typeof Dialog>, 'closeLabel' | 'footer'>;

/** For choosing from a list whose rows act at once: there is nothing to confirm. */
export function ClosableDialog({ children, ...dialog }: Props) {
  const { ti } = useIntegrationText();
  const close = <SecondaryButton onClick={() => dialog.onClose()}>{ti('close')}</SecondaryButton>;
  return (
    <Dialog {...dialog} closeLabel={ti('close')} footer={close}>
      <div className="ig-stack">{children}</div>
    </Dialog>
  );
}
