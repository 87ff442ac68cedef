/*
 * Draws one card for the phases of an update and reports what somebody does with it. Showing a
 * phase turns an entry of a fixed table into texts, button state and progress; the element is
 * built on first use and kept for later phases. Dismissing respects a busy phase and tells the
 * owner of a refusal, while closing takes the card away regardless. The phase field ties these
 * together, also across the delay of the closing animation, so it has to change along with what is
 * on the screen.
 */
import { enableUpdateSwipeGesture } from '@/shell/boot/bannerSwipe';

export type UpdatePhase =
  'available' | 'checking' | 'activating' | 'reloading' | 'completed' | 'error';

interface PhaseTexts {
  title: string;
  status: string;
  /** Label of the button; without one there is no button. */
  action?: string;
  /**
   * Without it the track is hidden and reset to 0. The percentages are fixed steps per phase, not
   * measured.
   */
  progress?: { percent: number; spoken: string };
  isBusy?: boolean;
}

/**
 * The Record type makes a new phase without texts a compile error.
 */
const PHASES: Record<UpdatePhase, PhaseTexts> = {
  available: {
    title: 'Nueva versión',
    status: 'Solvane One está listo para actualizarse.',
    action: 'Actualizar ahora',
  },
  checking: {
    title: 'Preparando actualización',
    status: 'Verificando la nueva versión…',
    action: 'Preparando…',
    progress: { percent: 28, spoken: 'Verificando la nueva versión' },
    isBusy: true,
  },
  activating: {
    title: 'Actualizando Solvane One',
    status: 'Aplicando la versión ya descargada…',
    action: 'Actualizando…',
    progress: { percent: 76, spoken: 'Activando la nueva versión' },
    isBusy: true,
  },
  reloading: {
    title: 'Versión verificada',
    status: 'Abriendo Solvane One una sola vez…',
    action: 'Abriendo…',
    progress: { percent: 100, spoken: 'Nueva versión activada y verificada' },
    isBusy: true,
  },
  completed: {
    title: 'Actualización completada',
    status: 'Solvane One ya está actualizado.',
    progress: { percent: 100, spoken: 'Solvane One está actualizado' },
  },
  error: {
    title: 'No se completó la actualización',
    status: 'Comprueba la conexión e inténtalo nuevamente.',
    action: 'Reintentar',
  },
};
const NO_PROGRESS = { percent: 0, spoken: 'Sin actualización en curso' };
/**
 * How long the card keeps its dismissing class before it loses its visible one.
 */
const DISMISS_MS = 190;

const MARKUP = `
  <span class="app-update-badge" aria-hidden="true">S</span>
  <div class="app-update-text">
    <div id="app-update-title"></div>
    <div id="app-update-status"></div>
    <div id="app-update-progress" role="progressbar" aria-label="Actualización" aria-valuemin="0" aria-valuemax="100">
      <div id="app-update-progress-bar"></div>
    </div>
  </div>
  <button id="app-update-action" type="button">
    <svg width="18" height="18" viewBox="0 0 24 24" fill="none" stroke="currentColor" stroke-width="2.4" stroke-linecap="round" stroke-linejoin="round" aria-hidden="true">
      <path d="M20 12a8 8 0 1 1-2.6-5.9M20 3v5h-5" />
    </svg>
    <span id="app-update-action-label"></span>
  </button>`;

/** The small card at the top of the screen that tells how an update goes. */
export class UpdateBanner {
  phase: UpdatePhase | 'idle' | 'dismissed' = 'idle';
  #element: HTMLElement | null = null;

  constructor(
    private readonly on: {
      action(): void;
      /** Somebody doesn't want to see the offer or the failure any more. */
      refusal(): void;
    },
  ) {}

  /** A busy banner can't be dismissed, and nothing else starts meanwhile. */
  get isBusy(): boolean {
    // 'idle' and 'dismissed' have no entry in the table, so the lookup is made only for real
    // phases.
    return this.phase in PHASES && PHASES[this.phase as UpdatePhase].isBusy === true;
  }

  show(phase: UpdatePhase, message?: string): void {
    // Kept after closing, so the listeners are attached once and a later phase reuses the same
    // card.
    this.#element ??= this.#create();
    this.phase = phase;
    const banner = this.#element;
    const { title, status, action, progress, isBusy = false } = PHASES[phase];
    const part = <Kind extends HTMLElement>(name: string) =>
      banner.querySelector(`#app-update-${name}`) as Kind;

    // The card may still be leaving or halfway through a swipe; traces of that must not carry over
    // into the new phase.
    banner.classList.remove('is-dismissing', 'is-swiping');
    banner.style.removeProperty('--app-update-swipe-x');
    banner.classList.toggle('is-complete', phase === 'completed');

    part('title').textContent = title;
    // An empty message falls back to the phase's own text as well. Being set as text, markup in a
    // message isn't interpreted.
    part('status').textContent = message || status;
    part('action-label').textContent = action ?? '';

    const button = part<HTMLButtonElement>('action');
    button.disabled = isBusy;
    // 'completed' has no action and so hides the button; a busy phase keeps it in sight, but
    // disabled.
    button.hidden = !action;
    button.classList.toggle('is-busy', isBusy);
    button.classList.toggle('is-progressing', isBusy);

    const { percent, spoken } = progress ?? NO_PROGRESS;
    const track = part('progress');
    track.classList.toggle('is-visible', progress !== undefined);
    // The attributes and the bar's width get the same percentage, so a screen reader hears what is
    // drawn: 76 while activating, for instance.
    track.setAttribute('aria-valuenow', String(percent));
    track.setAttribute('aria-valuetext', spoken);
    part('progress-bar').style.width = `${percent}%`;

    banner.classList.add('is-visible');
  }

  dismiss(): void {
    if (this.isBusy) return;
    // Called before closing, while phase still tells what is being refused. A completed notice
    // goes without a refusal.
    if (this.phase === 'available' || this.phase === 'error') this.on.refusal();
    this.close();
  }

  /** Takes the banner away, also a busy one. */
  close(): void {
    const banner = this.#element;
    // Before the first show there is nothing to close, and the phase stays 'idle'.
    if (!banner) return;
    // Changes at once, not after the animation, so callers see the dismissal immediately.
    this.phase = 'dismissed';
    banner.classList.remove('is-swiping');
    banner.classList.add('is-dismissing');
    setTimeout(() => {
      // A new phase may have been shown within the 190 ms; the late timer must not hide it.
      if (this.phase !== 'dismissed') return;
      banner.classList.remove('is-visible', 'is-dismissing', 'is-complete');
      banner.style.removeProperty('--app-update-swipe-x');
    }, DISMISS_MS);
  }

  #create(): HTMLElement {
    const banner = document.createElement('div');
    banner.id = 'app-update-banner';
    banner.className = 'app-update-banner';
    banner.setAttribute('role', 'status');
    banner.setAttribute('aria-live', 'polite');
    banner.innerHTML = MARKUP;
    // One listener serves the button in each phase and passes nothing on; the owner has to know
    // which phase it is in.
    banner.querySelector('button')?.addEventListener('click', () => this.on.action());
    enableUpdateSwipeGesture(banner, {
      // Asked as a function, because the card outlives a phase and may be busy later.
      isAllowed: () => !this.isBusy,
      dismiss: () => this.dismiss(),
    });
    document.body.append(banner);
    return banner;
  }
}
