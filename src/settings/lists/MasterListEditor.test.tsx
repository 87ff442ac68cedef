/*
 * Tests the master list editor through what a user sees and what it hands to its save function. A
 * small host component plays the part of the app: it records each save and holds it open until the
 * test ends it, with or without an error. This lets the tests look at the editor while a write is
 * still pending, after it succeeded and after it was refused.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, expect, test } from 'vitest';
import { AlertModal } from '@/core/messages/AlertModal';
import type { MaestroItem } from '@/core/records/maestroItem';
import { MasterListEditor } from '@/settings/lists/MasterListEditor';

// Removes the rendered page after each test; otherwise the next one would find two name fields and
// its queries would fail.
afterEach(cleanup);

/**
 * The async act lets promises started by the click settle, so dialogs and recorded saves are there
 * when it returns.
 */
const press = async (name: string) =>
  act(async () => {
    fireEvent.click(screen.getByRole('button', { name }));
  });
/**
 * Replaces the whole value in one event; it does not append to what the field holds.
 */
const type = (label: string | RegExp, value: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value } });
const nameField = () => screen.getByLabelText<HTMLInputElement>(/^Nombre del/);
/**
 * Gives undefined when no dialog is open.
 */
const dialogText = () => screen.queryByRole('alertdialog')?.textContent;

/**
 * One call of the save function, kept so that the test can inspect its list and choose when it
 * ends.
 */
interface Write {
  list: MaestroItem[];
  end(error?: Error): void;
}

/** Stores lists as the App does: they are on screen once the write has ended. */
function Host({ title, start, writes }: { title: string; start: MaestroItem[]; writes: Write[] }) {
  const [items, setItems] = useState(start);
  const save = async (list: MaestroItem[]) => {
    // Waits here until the test calls end(). A rejection leaves the function at this point, so the
    // items on screen stay as they were.
    await new Promise<void>((resolve, reject) => {
      writes.push({ list, end: (error) => (error ? reject(error) : resolve()) });
    });
    setItems(list);
  };
  return <MasterListEditor title={title} items={items} onSaveItems={save} />;
}

/**
 * AlertModal is rendered next to the editor because the tests read and answer its dialogs.
 */
function openEditor(title: string, start: MaestroItem[]) {
  const writes: Write[] = [];
  render(
    <>
      <AlertModal />
      <Host title={title} start={start} writes={writes} />
    </>,
  );
  return {
    lists: () => writes.map(({ list }) => list),
    // The place counts saves from 0, in the order they were made.
    end: (place: number, error?: Error) => act(async () => writes[place]?.end(error)),
  };
}

/**
 * A function, so each call gives fresh objects. The extra label is there to show that renaming
 * keeps fields the form does not edit.
 */
const packagings = (): MaestroItem[] => [
  { id: 'emp-1', nombre: 'CAJA', label: 'kept' },
  { id: '', nombre: 'SIN ID' },
  { id: 'emp-3', nombre: 'bolsa' },
];

test('names are stored in upper case, once each', async () => {
  const { lists, end } = openEditor('Empaques', packagings());
  expect(document.activeElement).toBe(nameField());
  expect(screen.getByText('Empaques (2)')).toBeTruthy();

  await press('Crear Empaque / Unidad de Venta');
  expect(dialogText()).toContain('El nombre no puede estar vacío.');
  await press('Entendido');
  // The spaces are trimmed and the name put in upper case before the comparison, so this collides
  // with 'CAJA'. The field keeps the text as typed.
  type(/^Nombre/, ' caja ');
  await press('Crear Empaque / Unidad de Venta');
  expect(dialogText()).toContain('"CAJA"');
  expect(nameField().value).toBe(' caja ');
  await press('Entendido');

  type(/^Nombre/, ' Bolsa ');
  await press('Crear Empaque / Unidad de Venta');
  const [caja, sinId, bolsa] = packagings();
  // The new id takes the number left free between emp-1 and emp-3, and the new item comes first.
  expect(lists()).toEqual([[{ id: 'emp-2', nombre: 'BOLSA' }, caja, bolsa, sinId]]);
  await end(0);

  await press('Editar CAJA');
  type(/^Nombre/, 'caja x 12');
  await press('Guardar Cambios');
  expect(lists()[1]?.[1]).toEqual({ ...caja, nombre: 'CAJA X 12' });
  // The second write is still open here, so the form empties without waiting for it.
  expect(nameField().value).toBe('');
});

test('a change made before the last one is stored undoes nothing', async () => {
  const { lists, end } = openEditor('Canales', []);
  type(/^Nombre/, 'uno');
  await press('Crear Canal');
  type(/^Nombre/, 'dos');
  await press('Crear Canal');
  // Neither write has ended and the host still shows an empty list, yet the second save holds both
  // names and a new id. The editor has to build on its own last list, not on the items it was
  // given.
  expect(lists()[1]?.map(({ id, nombre }) => `${id} ${nombre}`)).toEqual([
    'canal-2 DOS',
    'canal-1 UNO',
  ]);
  await end(0);
  await end(1);

  type(/^Nombre/, 'tres');
  await press('Crear Canal');
  await end(2, new Error('refused'));
  // After a refusal the typed name is in the field again for another try, and the count stays at
  // 2.
  expect(nameField().value).toBe('tres');
  expect(screen.getByText('Canales (2)')).toBeTruthy();
});

test('deleting asks first and empties the form of that item', async () => {
  const { lists } = openEditor('Empaques', packagings());
  await press('Editar CAJA');
  await press('Eliminar CAJA');
  // Nothing is saved until the dialog is confirmed.
  expect(lists()).toEqual([]);
  await press('Confirmar');
  expect(lists()).toEqual([[{ id: 'emp-3', nombre: 'bolsa' }]]);
  expect(nameField().value).toBe('');
});

test('a visit reason takes what its form leaves empty from the rule of its name', async () => {
  const { lists, end } = openEditor('Motivos de Visita', []);
  const colors = { kpiBgColor: '#D1FAE5', kpiTextColor: '#065F46' };
  type(/^Nombre/, 'urgente');
  await press('Crear Motivos de Visita');
  // Just the name was typed; the priority, the limits and the colours come from the rule for
  // 'URGENTE'.
  const urgent = {
    id: 'mv-1',
    nombre: 'URGENTE',
    kpiPrioridad: 2,
    diasSinCompraMin: 90,
    compras12MesesMin: 3,
    usarFrecuenciaCliente: false,
    ...colors,
  };
  expect(lists()[0]).toEqual([urgent]);
  await end(0);

  type(/^Nombre/, 'cortesía');
  type('Días sin compra máx.', '15');
  await press('Crear Motivos de Visita');
  // This name brings no priority or purchase limits, so the 15 typed by the user is the one number
  // stored.
  const courtesy = { id: 'mv-2', nombre: 'CORTESÍA', usarFrecuenciaCliente: false, ...colors };
  expect(lists()[1]).toEqual([{ ...courtesy, diasSinCompraMax: 15 }, urgent]);
  await end(1);

  await press('Editar CORTESÍA');
  type('Días sin compra máx.', '');
  await press('Guardar Cambios');
  // Emptying the field removes the limit instead of storing 0. toEqual treats an undefined
  // property as absent, so either form passes.
  expect(lists()[2]).toEqual([courtesy, urgent]);
});

test('a no-sale reason with an unknown look opens with the one that sellers see', async () => {
  const { lists } = openEditor('Motivos No Venta', [
    { id: 'mnv-1', nombre: 'CERRADO', noVentaIcon: 'gone', noVentaButtonColor: 'red' },
  ]);
  // Opening the form already swaps the unknown icon and colour for the resolved ones, so saving
  // without an edit stores those.
  await press('Editar CERRADO');
  await press('Guardar Cambios');
  expect(lists()).toEqual([
    [{ id: 'mnv-1', nombre: 'CERRADO', noVentaIcon: 'store', noVentaButtonColor: '#D9FF00' }],
  ]);
});

// Rendered without Host, which always passes a save function. The notice comes straight after the
// press, in place of the question.
test('without a save function nothing is promised', async () => {
  render(
    <>
      <AlertModal />
      <MasterListEditor title="Canales" items={[{ id: 'canal-1', nombre: 'TIENDA' }]} />
    </>,
  );
  await press('Eliminar TIENDA');
  expect(dialogText()).toContain('La función de eliminación no está disponible.');
});
