/*
 * Checks the frames around the screens' content: dialogs, the error boundary, the scroll reset and
 * what lists show while they wait or are empty. The tests work through the rendered page, by role,
 * text and focus. Several replace globals such as the timers, the connection state or `location`,
 * and put them back at their end. The window's width is restored after each test.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { lazy, Suspense } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { type AwaitedLists, AwaitedListsContext, NOTHING_AWAITED } from './app/awaitedLists';
import { EmptyState } from './EmptyState';
import { LoadingRows } from './LoadingRows';
import { Modal } from './Modal';
import { resetScrollContainers } from './resetScrollContainers';
import { SectionErrorBoundary } from './SectionErrorBoundary';

/**
 * Read before any test changes it, so that afterEach can bring it back.
 */
const wide = window.innerWidth;

afterEach(async () => {
  // Unmounted first, so the resize that follows doesn't redraw the test's dialog.
  cleanup();
  await resizeTo(wide);
});

/** The viewport is measured once a frame. */
async function resizeTo(width: number) {
  window.innerWidth = width;
  window.dispatchEvent(new Event('resize'));
  // Frame callbacks run in the order in which they were requested, so this one comes after a
  // measurement that the resize event has just asked for; `act` then applies the state it set.
  await act(() => new Promise<void>((resolve) => requestAnimationFrame(() => resolve())));
}

/**
 * Reads the shared `fault` object on each render, so a test can change the outcome of the next
 * attempt without passing new props.
 */
function Section({ fault }: { fault: { thrown: unknown } }) {
  if (fault.thrown) throw fault.thrown;
  return <p>Cartera al día</p>;
}

test('a dialog closes by a press outside, not by one that began inside, and never reaches the row below', () => {
  const onClose = vi.fn();
  const onRow = vi.fn();
  render(
    // biome-ignore lint/a11y: a row that opens the dialog
    <div onClick={onRow}>
      <Modal open onClose={onClose}>
        <p>Texto</p>
      </Modal>
    </div>,
  );
  const text = screen.getByText('Texto');
  const layer = screen.getByRole('presentation');
  fireEvent.click(text);
  // A press that starts on the text and is released outside, as when selecting text, gives a click
  // on the layer. That must not close the dialog and lose what was typed.
  fireEvent.pointerDown(text);
  fireEvent.click(layer);
  expect(onClose).not.toHaveBeenCalled();
  // Without a title the dialog has no close button.
  expect(screen.queryByRole('button', { name: 'Cerrar' })).toBeNull();
  fireEvent.pointerDown(layer);
  fireEvent.click(layer);
  expect(onClose).toHaveBeenCalledTimes(1);
  // React events rise through the component tree, even out of a portal, so the row would get these
  // clicks if the dialog let them through.
  expect(onRow).not.toHaveBeenCalled();
});

test('a dialog takes the focus, keeps Tab inside and gives the focus back', () => {
  const page = (open: boolean) => (
    <>
      <button type="button">Abrir</button>
      <Modal open={open} onClose={() => {}} title="Nota">
        <input aria-label="Texto" />
        <button type="button" disabled>
          Guardar
        </button>
      </Modal>
    </>
  );
  // A simulated key press doesn't move the focus as a browser would, so each move seen here is the
  // dialog's own doing.
  const tab = (shiftKey = false) => {
    fireEvent.keyDown(document.activeElement ?? document, { key: 'Tab', shiftKey });
    return document.activeElement;
  };
  const { rerender } = render(page(false));
  // The dialog can only give the focus back to something that had it before opening.
  screen.getByText('Abrir').focus();
  rerender(page(true));
  expect(document.activeElement).toBe(screen.getByRole('dialog'));
  expect(tab()).toBe(screen.getByLabelText('Cerrar'));
  // Going back from the first control wraps round to the input, because the disabled button after
  // it can't take the focus.
  expect(tab(true)).toBe(screen.getByLabelText('Texto'));
  expect(tab()).toBe(screen.getByLabelText('Cerrar'));
  rerender(page(false));
  expect(document.activeElement).toBe(screen.getByText('Abrir'));
});

// 768 is the last width that gives a sheet and 769 the first that doesn't. Of the two sheets only
// the one of 450px is compact.
test.each([
  [768, '450px', 'modal modal-sheet-mobile modal-compact'],
  [768, '420px', 'modal modal-sheet-mobile'],
  [769, '450px', null],
])('at %i px a dialog of %s is a sheet: %s', async (width, maxWidth, expected) => {
  render(<Modal open onClose={() => {}} useSheetMobile maxWidth={maxWidth} />);
  // Resized after the first render, so the dialog must follow a change of width while it is open.
  await resizeTo(width);
  const { className } = screen.getByRole('dialog');
  expect(className.includes('modal-sheet-mobile') ? className : null).toBe(expected);
});

test('a section that fails shows what was thrown and can be tried again', () => {
  // React logs errors that a boundary catches; this keeps the expected ones out of the test's
  // output.
  vi.spyOn(console, 'error').mockImplementation(() => {});
  // A bare string first, then an Error: the boundary has to find the text in both.
  const fault: { thrown: unknown } = { thrown: 'sin conexión' };
  render(
    <SectionErrorBoundary name="Cartera">
      <Section fault={fault} />
    </SectionErrorBoundary>,
  );
  expect(screen.getByText('Error Sección: Cartera')).toBeTruthy();
  expect(screen.getByText('sin conexión')).toBeTruthy();
  // The second attempt fails differently, which proves that the section was really drawn again and
  // the old message isn't just left standing.
  fault.thrown = new Error('la lista está vacía');
  fireEvent.click(screen.getByText('Reintentar'));
  expect(screen.getByText('la lista está vacía')).toBeTruthy();
  fault.thrown = undefined;
  fireEvent.click(screen.getByText('Reintentar'));
  expect(screen.getByText('Cartera al día')).toBeTruthy();
  vi.restoreAllMocks();
});

test('everything that scrolls goes back to the top, and no field keeps the focus', () => {
  // Replaced so that the call for the window itself can be checked; the container's offsets are
  // read directly.
  const scrollTo = vi.spyOn(window, 'scrollTo').mockImplementation(() => {});
  render(
    <div className="vendedor-screen-scroll" data-testid="screen">
      <input aria-label="Nombre" />
    </div>,
  );
  const container = screen.getByTestId('screen');
  container.scrollTop = 120;
  container.scrollLeft = 30;
  screen.getByLabelText('Nombre').focus();
  resetScrollContainers();
  expect([container.scrollTop, container.scrollLeft]).toEqual([0, 0]);
  expect(document.activeElement).toBe(document.body);
  expect(scrollTo).toHaveBeenCalledWith({ top: 0, left: 0, behavior: 'instant' });
  scrollTo.mockRestore();
});

test('a list that waits for a connection says so, until there is one', async () => {
  // Set before rendering, so that the timers the rows start are the fake ones.
  vi.useFakeTimers();
  const online = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  render(<LoadingRows />);
  expect(screen.getByRole('status').textContent).toBe('Cargando...');
  act(() => void vi.advanceTimersByTime(3000));
  expect(screen.getByText('Sin conexión a internet.')).toBeTruthy();
  // Changed before the event, so that whoever reads navigator.onLine in response finds the new
  // state.
  online.mockReturnValue(true);
  act(() => void window.dispatchEvent(new Event('online')));
  expect(screen.getByRole('status').textContent).toBe('Cargando...');
  online.mockRestore();
  vi.useRealTimers();
});

test('an empty list says nothing while it is on its way; from the device it comes without a connection', () => {
  vi.useFakeTimers();
  const online = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  const withLists = (lists: Partial<AwaitedLists>) => (
    <AwaitedListsContext value={{ ...NOTHING_AWAITED, ...lists }}>
      <EmptyState list={['clients', 'orders']} message="No hay clientes." />
    </AwaitedListsContext>
  );
  // One awaited list of the two is enough to hold back the empty message.
  const { rerender } = render(withLists({ orders: true, source: 'device' }));
  act(() => void vi.advanceTimersByTime(3000));
  // The same three seconds offline bring up the notice in the test above; with the device as
  // source they don't.
  expect(screen.getByRole('status').textContent).toBe('Cargando...');
  // The source falls back to "server" from NOTHING_AWAITED, and the notice appears without more
  // time passing.
  rerender(withLists({ orders: true }));
  expect(screen.getByText('Sin conexión a internet.')).toBeTruthy();
  // Products are awaited, but this list doesn't depend on them, so it may say that it is empty.
  rerender(withLists({ products: true }));
  expect(screen.getByText('No hay clientes.')).toBeTruthy();
  online.mockRestore();
  vi.useRealTimers();
});

test('a part of the application that could not be fetched comes with a new start of the page', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const reload = vi.fn();
  // Stands in for the page's location, so that a reload is counted and doesn't take place.
  vi.stubGlobal('location', { reload });
  // Worded like Vite's error for a stylesheet that can't be loaded. `lazy` keeps a rejected
  // import, so drawing the section again couldn't help.
  const Section = lazy(() => Promise.reject(new Error('Unable to preload CSS for /map.css')));
  render(
    <SectionErrorBoundary name="Mapa">
      <Suspense>
        <Section />
      </Suspense>
    </SectionErrorBoundary>,
  );
  const retry = await screen.findByRole('button', { name: 'Reintentar' });
  expect(screen.getByText(/No hay conexión con el servidor/)).toBeTruthy();
  // The page must not start anew by itself; that waits for the button.
  expect(reload).not.toHaveBeenCalled();
  fireEvent.click(retry);
  // Polled, since the reload needn't happen within the click itself.
  await vi.waitFor(() => expect(reload).toHaveBeenCalledTimes(1));
  vi.unstubAllGlobals();
});
