import { OWN_BUTTONS } from './useRowSwipe';

/** The frame that a host puts around its overview, its pull handle and the list. */
export const ROUTE_CONTAINER_CLASS = 'vendedor-ruta-container';

const BLOCKS = '[data-route-overview], [data-route-toolbar]';
const HANDLE = '[data-route-pull-handle]';
const CONTROLS = `input, textarea, select, a, label, [contenteditable], [role="button"], ${OWN_BUTTONS}`;
const GLIDE = '280ms cubic-bezier(0.22, 1, 0.36, 1)';
/** Below this much of it, a header that is being pushed away goes at once. */
const LAST_SLIVER = 0.12;

export interface FoldingHeader {
  /** From 0, folded away, to 1. */
  visibility(): number;
  /** Drawn in the next frame; of several requests the last one holds. */
  show(visibility: number, animate: boolean): void;
  /** Takes a share of its height away. False when nothing is left. */
  pushAway(from: number, share: number): boolean;
  /** What the screen shows now, also in the middle of an animation. */
  measure(): number;
  dispose(): void;
}

const clamp = (value: number) => Math.min(1, Math.max(0, value));

/** Moves the header blocks of the container by their styles alone, so that nothing is rendered again. */
export function createFoldingHeader(container: Element | null): FoldingHeader {
  const fullHeights = new WeakMap<HTMLElement, number>();
  const blocks = () => [...(container?.querySelectorAll<HTMLElement>(BLOCKS) ?? [])];
  let visibility = 1;
  let animated = false;
  let frame = 0;
  let release: ReturnType<typeof setTimeout> | undefined;

  function fullHeight(block: HTMLElement): number {
    if (block.scrollHeight > 0) fullHeights.set(block, block.scrollHeight);
    return fullHeights.get(block) ?? 0;
  }

  function freeHeights() {
    for (const { style } of blocks()) Object.assign(style, { transition: 'none', height: '' });
  }

  function draw() {
    frame = 0;
    clearTimeout(release);
    const shown = visibility <= 0.06 ? 0 : visibility;
    for (const [block, height] of blocks().map((each) => [each, fullHeight(each)] as const)) {
      Object.assign(block.style, {
        transition: animated ? `height ${GLIDE}, opacity 220ms ease, transform ${GLIDE}` : 'none',
        height: `${shown * height}px`,
        opacity: shown,
        transform: `translateY(${-10 * (1 - shown)}px)`,
        pointerEvents: shown > 0.02 ? '' : 'none',
      });
    }
    const handle = container?.querySelector<HTMLElement>(HANDLE);
    if (handle) {
      handle.inert = visibility > 0.08;
      Object.assign(handle.style, {
        transition: animated ? `height ${GLIDE}, opacity 180ms ease` : 'none',
        height: `${24 * (1 - shown)}px`,
        opacity: 1 - shown,
      });
    }
    // A header that shows whole follows later changes of its content.
    if (visibility >= 0.999) release = setTimeout(freeHeights, animated ? 300 : 0);
  }

  function show(next: number, animate: boolean) {
    visibility = clamp(next);
    animated = animate;
    frame ||= requestAnimationFrame(draw);
  }

  return {
    visibility: () => visibility,
    show,
    pushAway(from, share) {
      const left = from - share;
      show(left <= LAST_SLIVER ? 0 : left, false);
      return left > LAST_SLIVER;
    },
    measure() {
      const [block] = blocks();
      const height = block ? fullHeight(block) : 0;
      return block && height > 0 ? clamp(block.offsetHeight / height) : visibility;
    },
    dispose() {
      cancelAnimationFrame(frame);
      clearTimeout(release);
    },
  };
}

interface Pull {
  x: number;
  y: number;
  /** The header's visibility when the finger took hold of it. */
  from: number;
  isArmed: boolean;
  /** The finger began where a pull brings the header back however far the list is scrolled. */
  revealsAnywhere: boolean;
  mode?: 'collapse' | 'reveal';
}

/** Lets a finger push the header away and pull it back, until the signal ends it. */
export function listenForPulls(
  container: HTMLElement,
  list: HTMLElement,
  header: FoldingHeader,
  signal: AbortSignal,
): void {
  let pull: Pull | null = null;
  const isAtTop = () => list.scrollTop <= 1;
  const isWithin = ({ target }: Event, selector: string) =>
    target instanceof Element && target.closest(selector) !== null;
  const onlyFinger = ({ touches }: TouchEvent) => (touches.length === 1 ? touches[0] : undefined);

  function onStart(event: TouchEvent) {
    pull = null;
    const finger = onlyFinger(event);
    const onHandle = isWithin(event, HANDLE);
    if (!finger || (!onHandle && isWithin(event, CONTROLS))) return;
    const from = header.measure();
    const inTopZone = from < 0.08 && finger.clientY - container.getBoundingClientRect().top <= 96;
    const revealsAnywhere = onHandle || inTopZone;
    const isArmed = revealsAnywhere || isAtTop() || isWithin(event, BLOCKS);
    pull = { x: finger.clientX, y: finger.clientY, from, isArmed, revealsAnywhere };
  }

  function onMove(event: TouchEvent) {
    const finger = onlyFinger(event);
    if (!pull || !finger) return;
    const { clientX: x, clientY: y } = finger;
    if (!pull.isArmed) {
      if (isAtTop()) pull = { x, y, from: header.measure(), isArmed: true, revealsAnywhere: false };
      return;
    }
    const dy = y - pull.y;
    if (Math.abs(dy) < 4) return;
    if (Math.abs(x - pull.x) > 1.15 * Math.abs(dy)) return onEnd();
    if (dy < 0 && pull.from > 0.001) {
      pull.mode = 'collapse';
      header.pushAway(pull.from, -dy / 120);
    } else if (dy > 0 && pull.from < 0.999 && (pull.revealsAnywhere || isAtTop())) {
      pull.mode = 'reveal';
      header.show(pull.from + dy / 85, false);
    } else return;
    if (event.cancelable) event.preventDefault();
  }

  function onEnd() {
    if (pull?.mode)
      header.show(pull.mode === 'reveal' && header.visibility() >= 0.32 ? 1 : 0, true);
    pull = null;
  }

  const showFrom = (selector: string) => (event: Event) => {
    if (isWithin(event, selector)) header.show(1, true);
  };

  container.addEventListener('touchstart', onStart, { signal, passive: true });
  container.addEventListener('touchmove', onMove, { signal, passive: false });
  container.addEventListener('touchend', onEnd, { signal, passive: true });
  container.addEventListener('touchcancel', onEnd, { signal, passive: true });
  container.addEventListener('click', showFrom(HANDLE), { signal });
  container.addEventListener('focusin', showFrom(BLOCKS), { signal });
}
