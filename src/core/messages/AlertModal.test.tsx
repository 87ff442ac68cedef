import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AlertModal } from '@/core/messages/AlertModal';
import {
  alertModalRef,
  confirmAction,
  showErrorAlert,
  showSuccessAlert,
  showWarningAlert,
} from '@/core/messages/alertService';

beforeEach(() => {
  vi.useFakeTimers();
  vi.advanceTimersByTime(5000);
  render(<AlertModal />);
});

afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

const wait = (milliseconds: number) => act(() => vi.advanceTimersByTime(milliseconds));
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));
const dialogText = () => screen.queryByRole('alertdialog')?.textContent ?? null;

test.each([
  ['an error', () => showErrorAlert('Falló'), 'Oops!FallóEntendido'],
  ['a warning', () => showWarningAlert('Ojo'), 'AtenciónOjoEntendido'],
  ['a notice', () => alertModalRef.current?.show('Dato', 'info'), 'InfoDatoEntendido'],
  ['a question', () => confirmAction('¿Borrar?', vi.fn()), '¿Seguro?¿Borrar?CancelarConfirmar'],
  [
    'a question with a title',
    () => confirmAction('¿Borrar?', vi.fn(), [], 'Rutas'),
    'Rutas¿Borrar?CancelarConfirmar',
  ],
])('%s', (_, show, expected) => {
  act(show);
  expect(dialogText()).toBe(expected);
});

test('texts are shown as text, with their line breaks', () => {
  act(() => showErrorAlert('<b>uno</b>\n  dos'));
  expect(screen.getByText((text) => text.startsWith('<b>uno</b>')).textContent).toContain(
    '\n  dos',
  );
});

test('a quick second press confirms once and does not close what the action shows', () => {
  const action = vi.fn(() => showErrorAlert('No se pudo'));
  act(() => confirmAction('¿Borrar?', action));
  press('Confirmar');
  expect(dialogText()).toContain('No se pudo');
  wait(200);
  press('Entendido');
  expect(dialogText()).toContain('No se pudo');
  wait(60);
  press('Entendido');
  expect(dialogText()).toBeNull();
  expect(action).toHaveBeenCalledTimes(1);
});

test('"Cancelar", Escape and a newer message drop the action', () => {
  const action = vi.fn();
  const ask = () => act(() => confirmAction('¿Borrar?', action));
  ask();
  press('Cancelar');
  wait(300);
  ask();
  fireEvent.keyDown(document.body, { key: 'Escape' });
  expect(dialogText()).toBeNull();
  wait(300);
  ask();
  act(() => showWarningAlert('Sin conexión'));
  press('Entendido');
  expect(dialogText()).toBeNull();
  expect(action).not.toHaveBeenCalled();
});

test('of success notices within a second only the first shows', () => {
  act(() => showSuccessAlert('uno'));
  wait(400);
  act(() => showSuccessAlert('dos'));
  expect(dialogText()).toContain('uno');
  act(() => showErrorAlert('falló'));
  expect(dialogText()).toContain('falló');
  wait(700);
  act(() => showSuccessAlert('tres'));
  expect(dialogText()).toContain('tres');
});

test('the keyboard stays in the dialog and then returns', () => {
  const field = document.body.appendChild(document.createElement('input'));
  field.focus();
  act(() => confirmAction('¿Borrar?', vi.fn()));
  expect(document.activeElement?.textContent).toBe('Cancelar');
  fireEvent.keyDown(document.body, { key: 'Tab' });
  expect(document.activeElement?.textContent).toBe('Confirmar');
  fireEvent.keyDown(document.body, { key: 'Tab' });
  press('Cancelar');
  expect(document.activeElement).toBe(field);
  field.remove();
});

test('what was pressed may be gone by then: the keyboard goes on from what is open', () => {
  const [title, button, dialog] = ['h1', 'button', 'section'].map((name) =>
    document.body.appendChild(document.createElement(name)),
  );
  button?.focus();
  act(() => showErrorAlert('Falló'));
  button?.toggleAttribute('disabled');
  press('Entendido');
  expect(document.activeElement).toBe(title);

  dialog?.setAttribute('role', 'dialog');
  wait(300);
  act(() => showErrorAlert('Falló'));
  title?.remove();
  press('Entendido');
  expect(document.activeElement).toBe(dialog);
  button?.remove();
  dialog?.remove();
});

test('without the dialog a message is dropped without an error', () => {
  cleanup();
  expect(() => showErrorAlert('Falló')).not.toThrow();
});
