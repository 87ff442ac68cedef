/*
 * Draws dated steps as an ordered list and leaves the content of each card to the caller through
 * drawCard. The order of the steps is taken as given: the last one is marked as current, and the
 * track opens scrolled to its end. With jump, each marker becomes a button that hands its step
 * back.
 */
import { type ReactNode, useLayoutEffect, useRef } from 'react';
import { formatAuditDay, formatAuditTime } from '@/products/cost-audit/auditDates';
import styles from './Timeline.module.css';

interface TimelineProps<Step> {
  title: string;
  /** Oldest first. */
  steps: readonly Step[];
  drawCard(step: Step): ReactNode;
  /** Makes the markers buttons. */
  jump?: { title: string; to(step: Step): void };
}

/** Steps side by side on a track; where they don't fit, it opens at the newest. */
export function Timeline<Step extends { id: string; timestamp: unknown }>({
  title,
  steps,
  drawCard,
  jump,
}: TimelineProps<Step>) {
  const trackRef = useRef<HTMLOListElement>(null);
  // Runs before the first paint, so the track is not seen moving. The empty list limits it to
  // mounting, and steps that arrive later leave the reader's scroll position alone.
  useLayoutEffect(() => {
    const track = trackRef.current;
    // The browser limits this to the furthest possible position, which is 0 where all steps fit.
    if (track) track.scrollLeft = track.scrollWidth;
  }, []);

  return (
    <section className={styles.timeline} aria-label={title}>
      <h3>{title}</h3>
      <ol ref={trackRef} className="no-edge-back">
        {steps.map((step, place) => (
          <li key={step.id} aria-current={place === steps.length - 1 ? 'step' : undefined}>
            <small>
              {formatAuditDay(step.timestamp)} · {formatAuditTime(step.timestamp)}
            </small>
            <div className={styles.track}>
              {jump ? (
                <button
                  className="reach"
                  type="button"
                  title={jump.title}
                  aria-label={jump.title}
                  onClick={() => jump.to(step)}
                >
                  ✓
                </button>
              ) : (
                <span aria-hidden="true">✓</span>
              )}
            </div>
            <div className={styles.card}>{drawCard(step)}</div>
          </li>
        ))}
      </ol>
    </section>
  );
}
