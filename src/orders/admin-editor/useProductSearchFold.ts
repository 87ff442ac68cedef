import { useState } from 'react';

export interface ProductSearchFold {
  /** 0: header and controls are folded away; 1: normal layout. */
  reveal: number;
  /** Always the same function: the card starts anew with another one. */
  onMobileProductSearchFocusChange(focused: boolean, progress?: number): void;
}

const clamp = (progress: number) => Math.min(Math.max(progress, 0), 1);

/** How much of the screen around the card is left while its product search fills a phone. */
export function useProductSearchFold(): ProductSearchFold {
  const [reveal, setReveal] = useState(1);
  const [onMobileProductSearchFocusChange] = useState(
    () => (focused: boolean, progress?: number) => setReveal(focused ? clamp(progress ?? 0) : 1),
  );
  return { reveal, onMobileProductSearchFocusChange };
}
