import { type RefObject, useEffect, useState } from 'react';

type Field = RefObject<HTMLInputElement | null>;

/** CSS pixels that the visible area loses when the keyboard opens, and still lacks when it has gone. */
const OPENS = 80;
const CLOSES = 40;

/** Whether the on-screen keyboard is up for one of the two fields. */
export function useOnScreenKeyboard(firstField: Field, secondField: Field): boolean {
  const [isKeyboardOpen, setIsKeyboardOpen] = useState(false);

  useEffect(() => {
    const { visualViewport } = window;
    if (!visualViewport) return;
    let tallest = 0;
    const check = () => {
      tallest = Math.max(tallest, visualViewport.height);
      const missing = tallest - visualViewport.height;
      const focused = document.activeElement;
      const hasFocus =
        !!focused && (focused === firstField.current || focused === secondField.current);
      setIsKeyboardOpen((wasOpen) => hasFocus && missing > (wasOpen ? CLOSES : OPENS));
    };
    check();
    visualViewport.addEventListener('resize', check, { passive: true });
    return () => visualViewport.removeEventListener('resize', check);
  }, [firstField, secondField]);

  return isKeyboardOpen;
}
