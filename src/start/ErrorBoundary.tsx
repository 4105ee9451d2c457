import { Component, type ReactNode } from 'react';
import type { ErrorReporter } from '@/platform/reports/types';

interface Props {
  readonly reporter: ErrorReporter;
  readonly children: ReactNode;
}

/** Reports a failed drawing. What is left then shows nothing, since no part of it can be trusted. */
export class ErrorBoundary extends Component<Props, { readonly hasFailed: boolean }> {
  override state = { hasFailed: false };

  static getDerivedStateFromError() {
    return { hasFailed: true };
  }

  override componentDidCatch(error: unknown) {
    this.props.reporter.captureException(error);
  }

  override render() {
    return this.state.hasFailed ? null : this.props.children;
  }
}
