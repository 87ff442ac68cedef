import { type RefObject, useEffect, useRef } from 'react';

/** Whether the screen is still there when something that it began has ended. */
export function useIsOpen(): RefObject<boolean> {
  const isOpen = useRef(false);
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);
  return isOpen;
}
