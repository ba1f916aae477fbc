/*
 * Catches what is thrown while React renders the tree below and puts a recovery screen in its
 * place. The static method stores the error for the next render, and `componentDidCatch` logs it
 * with the component stack. Errors from event handlers and from promises do not reach a boundary.
 */
import { Component, type ErrorInfo, type ReactNode } from 'react';
import { logger } from '#core/kit/logger.ts';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import './interface-error-boundary.css';

interface BoundaryState {
  /**
   * The error sits in an object of its own, so that even a thrown `null` or `undefined` counts as
   * caught.
   */
  caught: { error: unknown } | null;
}

/** Replaces an interface that crashed. Only a reload leads back. */
export class InterfaceErrorBoundary extends Component<{ children: ReactNode }, BoundaryState> {
  override state: BoundaryState = { caught: null };

  static getDerivedStateFromError(error: unknown): BoundaryState {
    return { caught: { error } };
  }

  override componentDidCatch(error: unknown, { componentStack }: ErrorInfo): void {
    logger.error('Interface error', { error, componentStack });
  }

  override render() {
    const { caught } = this.state;
    return caught ? <RecoveryScreen failure={caught.error} /> : this.props.children;
  }
}

/** English in either language: it must not depend on anything that may be what failed. */
export function RecoveryScreen({ failure }: { failure: unknown }) {
  return (
    <main className="error-screen" lang="en" dir="ltr">
      <img src="/kari.svg" alt="KARI" />
      <h1>We couldn’t open this workplace</h1>
      <p>{failure instanceof Error ? failure.message : String(failure)}</p>
      <PrimaryButton size="lg" onClick={() => location.reload()}>
        Try again
      </PrimaryButton>
    </main>
  );
}
