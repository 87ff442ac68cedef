import { atMost, imagesSettled } from '@/core/printing/imagesSettled';

export interface PrintOptions {
  /** Called when printing fails after the start. */
  onError?(): void;
}

/** Milliseconds for images and fonts; a page that still lacks some prints without them. */
const LONGEST_WAIT = 3000;
/** Milliseconds that a frame stays after printing, since some browsers still read it then. */
const KEPT_AFTER_PRINTING = 30_000;
/** Milliseconds after which a frame goes although nothing told of the end of printing. */
const KEPT_AT_MOST = 120_000;

/** Prints a page of the application's own; false when printing could not be started. */
export function printHtmlInHiddenFrame(html: string, options: PrintOptions = {}): boolean {
  const frame = document.createElement('iframe');
  frame.title = 'Vista previa de impresión';
  frame.setAttribute('aria-hidden', 'true');
  frame.tabIndex = -1;
  frame.style.cssText =
    'position:fixed;top:0;left:0;width:1px;height:1px;opacity:0;pointer-events:none;border:0';
  document.body.append(frame);

  const view = frame.contentWindow;
  const page = frame.contentDocument;
  if (!view || !page) {
    frame.remove();
    return false;
  }

  let removal: ReturnType<typeof setTimeout> | undefined;
  const removeAfter = (milliseconds: number) => {
    if (!frame.isConnected) return;
    clearTimeout(removal);
    removal = setTimeout(() => frame.remove(), milliseconds);
  };
  const giveUp = (line: string, error: unknown) => {
    console.error(line, error);
    clearTimeout(removal);
    frame.remove();
    options.onError?.();
  };

  try {
    page.open();
    page.write(html);
    page.close();
  } catch (error) {
    giveUp('[Impresion] No fue posible preparar el documento:', error);
    return false;
  }
  // Opening a document takes all listeners off its window, so this one comes after the writing.
  view.addEventListener('afterprint', () => removeAfter(KEPT_AFTER_PRINTING), { once: true });

  print(view, page, () => removeAfter(KEPT_AT_MOST)).catch((error: unknown) =>
    giveUp('[Impresion] No fue posible abrir la vista previa:', error),
  );
  return true;
}

async function print(view: Window, page: Document, beforeDialog: () => void): Promise<void> {
  await atMost(
    LONGEST_WAIT,
    Promise.all([imagesSettled(page.images, LONGEST_WAIT), page.fonts?.ready]),
  );
  if (view.closed) return;
  await nextFrame(view);
  await nextFrame(view);
  view.focus();
  beforeDialog();
  view.print();
}

const nextFrame = (view: Window) =>
  new Promise<void>((resolve) => {
    view.requestAnimationFrame(() => resolve());
  });
