/*
 * Draws a pager: a text on what shows, and two buttons that hand the neighbouring page number to
 * `onPage`. It holds no page of its own, so nothing moves until the caller passes a new `shown`.
 */
import { ChevronLeft, ChevronRight } from 'lucide-react';
import type { Page } from '@/core/lists/pageOf';
import styles from './accounting.module.css';

export interface PageStepsProps {
  shown: Page<unknown>;
  /** What part of the list shows. */
  text: string;
  onPage(page: number): void;
}

/**
 * Pages count from 1. On page 1 of 3 only the second button works; on page 1 of 0 both are
 * disabled.
 */
export function PageSteps({ shown: { page, pages }, text, onPage }: PageStepsProps) {
  return (
    <footer className={`pager ${styles.pager}`}>
      <span className="range">{text}</span>
      <button
        className="btn small"
        type="button"
        disabled={page <= 1}
        onClick={() => onPage(page - 1)}
      >
        <ChevronLeft aria-hidden="true" />
        Anterior
      </button>
      <button
        className="btn small"
        type="button"
        disabled={page >= pages}
        onClick={() => onPage(page + 1)}
      >
        Siguiente
        <ChevronRight aria-hidden="true" />
      </button>
    </footer>
  );
}
