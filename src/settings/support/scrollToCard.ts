/*
 * Brings a card's top edge into view, smoothly unless reduced motion is preferred.
 */
import { prefersReducedMotion } from '@/core/viewport/reducedMotion';

export function scrollToCard(card: HTMLElement | null): void {
  card?.scrollIntoView({ behavior: prefersReducedMotion() ? 'auto' : 'smooth', block: 'start' });
}
