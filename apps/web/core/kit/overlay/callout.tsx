/*
 * Draws a toned message box, which is an alert to screen readers only when its tone is `error`.
 */
import type { ReactNode } from 'react';
import type { Tone } from '#core/kit/styles/tone.ts';
import './callout.css';

export function Callout({ tone = 'info', children }: { tone?: Tone; children: ReactNode }) {
  return (
    <div className="vk-callout" data-tone={tone} role={tone === 'error' ? 'alert' : undefined}>
      {children}
    </div>
  );
}
