import { RotateCw, TriangleAlert } from 'lucide-react';
import { Component, type ReactNode } from 'react';
import { getErrorText } from '@/core/messages/errorText';

export interface SectionErrorBoundaryProps {
  /** Shown in the title of the error card. */
  name: string;
  children: ReactNode;
}

export interface SectionErrorBoundaryState {
  /** null as long as nothing was thrown. */
  error: unknown;
}

/** Shows a card with a retry button in place of children whose rendering failed. */
export class SectionErrorBoundary extends Component<
  SectionErrorBoundaryProps,
  SectionErrorBoundaryState
> {
  override state: SectionErrorBoundaryState = { error: null };
  private retried: unknown = null;

  static getDerivedStateFromError(error: unknown): SectionErrorBoundaryState {
    // What is thrown may be null itself.
    return { error: error ?? String(error) };
  }

  /** Code that couldn't be fetched stays missing for as long as the page lives: the retry meets the very same error. */
  override componentDidCatch(error: unknown): void {
    if (error instanceof Error && error === this.retried && navigator.onLine) location.reload();
  }

  private retry(): void {
    this.retried = this.state.error;
    this.setState({ error: null });
  }

  override render(): ReactNode {
    const { error } = this.state;
    if (error === null) return this.props.children;
    return (
      <section className="card failure" role="alert">
        <header className="card-header">
          <TriangleAlert aria-hidden="true" />
          <h2 className="card-title">Error Sección: {this.props.name}</h2>
        </header>
        <div className="card-content">
          <p className="muted">Error aquí.</p>
          <pre>{getErrorText(error, String(error))}</pre>
          <button className="btn" type="button" onClick={() => this.retry()}>
            <RotateCw aria-hidden="true" />
            Reintentar
          </button>
        </div>
      </section>
    );
  }
}
