// The part of the page that the on-screen keyboard leaves free.

export interface VisibleArea {
  /** CSS pixels from the top of the window. */
  top: number;
  height: number;
}

export function getVisibleArea(): VisibleArea {
  const { visualViewport, innerHeight } = window;
  if (!visualViewport) return { top: 0, height: innerHeight };
  const top = Math.round(visualViewport.offsetTop);
  return { top, height: Math.round(visualViewport.offsetTop + visualViewport.height) - top };
}

/** Tells of every change of the visible area; gives what ends it. */
export function followVisibleArea(tell: () => void): () => void {
  const { visualViewport } = window;
  visualViewport?.addEventListener('resize', tell, { passive: true });
  visualViewport?.addEventListener('scroll', tell, { passive: true });
  return () => {
    visualViewport?.removeEventListener('resize', tell);
    visualViewport?.removeEventListener('scroll', tell);
  };
}
