import type { ComponentProps } from 'react';
import './frame-message.css';

/** All that a studio or a preview shows when it has nothing to work on. */
export function FrameMessage(props: ComponentProps<'p'>) {
  return <p className="vk-app velkari-frame-message" dir="auto" {...props} />;
}
