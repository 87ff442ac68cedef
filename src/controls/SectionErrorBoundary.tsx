import { RotateCw, TriangleAlert } from 'lucide-react';
import { Component, type ReactNode } from 'react';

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

  static getDerivedStateFromError(error: unknown): SectionErrorBoundaryState {
    // What is thrown may be null itself.
    return { error: error ?? String(error) };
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
          <pre>{errorText(error)}</pre>
          <button className="btn" type="button" onClick={() => this.setState({ error: null })}>
            <RotateCw aria-hidden="true" />
            Reintentar
          </button>
        </div>
      </section>
    );
  }
}

function errorText(error: unknown): string {
  const message =
    typeof error === 'object' && error !== null && 'message' in error ? error.message : '';
  return String(message || error);
}
