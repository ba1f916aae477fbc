import { Component, type ErrorInfo, type ReactNode } from 'react';
import { logger } from '#core/kit/logger.ts';

export interface Failed {
  failure: unknown;
  retry(): void;
}

interface BoundaryProps {
  fallback(failed: Failed): ReactNode;
  /** What is shown inside. When that changes, a failure of the former is forgotten. */
  subject?: string;
  children: ReactNode;
}

interface BoundaryState {
  caught: { failure: unknown } | null;
  subject?: string;
}

/** Keeps a throw or a failed download from taking down what stands around it. */
export class FailureBoundary extends Component<BoundaryProps, BoundaryState> {
  override state: BoundaryState = { caught: null, subject: this.props.subject };

  static getDerivedStateFromProps({ subject }: BoundaryProps, state: BoundaryState) {
    return subject === state.subject ? null : { caught: null, subject };
  }

  static getDerivedStateFromError(failure: unknown): BoundaryState {
    return { caught: { failure } };
  }

  override componentDidCatch(error: unknown, { componentStack }: ErrorInfo): void {
    logger.error('Interface error', { error, componentStack });
  }

  override render() {
    const { caught } = this.state;
    if (!caught) return this.props.children;
    return this.props.fallback({ ...caught, retry: () => this.setState({ caught: null }) });
  }
}
