import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ClientEditorForm, type ClientEditorFormProps } from '@/clients/editor/ClientEditorForm';
import { alertModalRef } from '@/core/messages/alertService';
import type { Cliente } from '@/core/records/cliente';

const shop: Cliente = {
  id: 'C-1',
  codigo: 'C-1',
  nombre: 'Ana',
  nombre_negocio: 'Tienda',
  nit: '1',
  celular: '300',
  direccion: 'Carrera 4 # 11-58',
  barrio: 'Centro',
  ciudad: 'Ibagué',
  segmento: 'TIENDA',
  canal: 'POTENCIAL',
  zona: 'Centro',
  lista_precios: 'general',
  vendedor: 'Carlos',
  latitud: '4.1',
};

const onSave = vi.fn<(client: Cliente) => unknown>();
const onClose = vi.fn();
const show = vi.fn();

beforeEach(() => {
  vi.clearAllMocks();
  onSave.mockReset();
  alertModalRef.current = { show, confirm: vi.fn() };
});
afterEach(() => {
  cleanup();
  vi.unstubAllGlobals();
});

const form = (more: Partial<ClientEditorFormProps>) => (
  <ClientEditorForm isEditing onSave={onSave} onClose={onClose} {...more} />
);
const button = (name: string) => screen.getByRole('button', { name });
const type = (label: string, value: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value } });

/** What the geocoding service says of every address. */
function answerAddresses(location_type: string) {
  const geometry = { location_type, location: { lat: 4.44, lng: -75.24 } };
  const answer = { status: 'OK', results: [{ geometry }] };
  vi.stubGlobal('fetch', async () => Response.json(answer));
}

test('an address without a link gets its exact point, and only where it is exact', async () => {
  answerAddresses('ROOFTOP');
  render(form({ cliente: shop }));
  fireEvent.click(button('Guardar'));
  await waitFor(() => expect(onClose).toHaveBeenCalled());
  expect(onSave.mock.lastCall?.[0]).toMatchObject({
    gps_lat: 4.44,
    gps_lon: -75.24,
    gps_url: expect.stringContaining('4.44,-75.24'),
    latitud: '4.1',
  });

  answerAddresses('APPROXIMATE');
  fireEvent.click(button('Guardar'));
  await waitFor(() => expect(onSave).toHaveBeenCalledTimes(2));
  expect(onSave.mock.lastCall?.[0].gps_url).toBe('');
});

test('the point of a pasted link takes the place of the earlier one', async () => {
  render(form({ cliente: { ...shop, lat: 4.1, lng: -75.1, gps_lat: 4.1, gps_lon: -75.1 } }));
  const link = 'https://www.google.com/maps/@4.4389,-75.2322,17z';
  type('Ubicación GPS (URL)', link);
  fireEvent.click(button('Guardar'));
  await waitFor(() => expect(onSave).toHaveBeenCalled());
  expect(onSave.mock.lastCall?.[0]).toMatchObject({
    gps_url: link,
    lat: 4.4389,
    gps_lat: 4.4389,
    longitud: '-75.2322',
  });

  // Deleting a link letter by letter passes through wrong points.
  type('Ubicación GPS (URL)', 'https://www.google.com/maps/@4.4389,-75.2');
  type('Ubicación GPS (URL)', 'https://www.google.com/maps/@4');
  fireEvent.click(button('Guardar'));
  await waitFor(() => expect(onSave).toHaveBeenCalledTimes(2));
  expect(onSave.mock.lastCall?.[0]).toMatchObject({ lat: 4.1, gps_lon: -75.1 });
});

test('a refused or failed save keeps the form and what was typed in it', async () => {
  const cliente = { ...shop, gps_url: 'https://maps.app.goo.gl/abc' };
  render(form({ cliente }));
  type('Celular *', '311');
  onSave.mockResolvedValueOnce(false);
  fireEvent.click(button('Guardar'));
  fireEvent.click(screen.getByRole('button', { name: 'Guardando...' }));
  await waitFor(() => expect(button('Guardar')).toHaveProperty('disabled', false));
  expect(onSave).toHaveBeenCalledTimes(1);

  onSave.mockRejectedValueOnce(new Error('Sin cupo'));
  fireEvent.click(button('Guardar'));
  await waitFor(() => expect(show).toHaveBeenCalledWith('Sin cupo', 'error'));
  expect(onClose).not.toHaveBeenCalled();
  expect(screen.getByLabelText('Celular *')).toHaveProperty('value', '311');
});

test('a client whom a colleague deletes stays in the form with what was typed, and is not created anew', async () => {
  const { rerender } = render(form({ cliente: shop, clientId: 'C-1' }));
  type('Celular *', '311');
  rerender(form({ clientId: 'C-1' }));
  fireEvent.click(button('Guardar'));
  expect(show).toHaveBeenCalledWith(expect.stringContaining('ya no existe'), 'warning');
  expect(screen.getByLabelText('Celular *')).toHaveProperty('value', '311');
  expect(onSave).not.toHaveBeenCalled();

  rerender(form({}));
  expect(button('Crear')).toBeTruthy();
  expect(screen.getByLabelText('Celular *')).toHaveProperty('value', '');
});

test('a new client gets a price list that exists and learns where zones come from, and a stored one keeps its own list', async () => {
  const listasDePrecios = [{ id: 'lp-1', nombre: 'GENERAL' }];
  render(form({ listasDePrecios }));
  fireEvent.click(button('Crear'));
  await waitFor(() =>
    expect(show).toHaveBeenCalledWith(expect.stringContaining('Lista de Precios'), 'warning'),
  );
  expect(screen.getByText(/^Las zonas se dibujan en la oficina/)).toBeTruthy();
  cleanup();
  const cliente = { ...shop, lista_precios: 'General', gps_url: 'https://maps.app.goo.gl/abc' };
  render(form({ cliente, listasDePrecios }));
  fireEvent.click(button('Guardar'));
  await waitFor(() => expect(onSave).toHaveBeenCalled());
  expect(onSave.mock.lastCall?.[0].lista_precios).toBe('General');
});

test('a device that finds no exact position is asked for a rough one, then says why not', async () => {
  const asked: (boolean | undefined)[] = [];
  const getCurrentPosition: Geolocation['getCurrentPosition'] = (_, onError, options) => {
    asked.push(options?.enableHighAccuracy);
    onError?.({ code: 3 } as GeolocationPositionError);
  };
  vi.stubGlobal('navigator', { ...navigator, geolocation: { getCurrentPosition } });
  render(form({ cliente: shop }));
  fireEvent.click(button('GPS'));
  await waitFor(() =>
    expect(show).toHaveBeenCalledWith(expect.stringMatching(/^Tiempo de espera agotado/), 'error'),
  );
  expect(asked).toEqual([true, false]);
});

test('the log of the client opens over the form, which keeps what was typed', async () => {
  const currentUser = { id: 'u-1', username: 'Laura', roleId: 'oficina' };
  const log = { onAddComentario: vi.fn(), currentUser };
  render(form({ cliente: shop, ...log }));
  type('Celular *', '311');
  fireEvent.click(button('Comentarios'));
  fireEvent.click(await screen.findByRole('button', { name: 'Volver' }));
  expect(screen.getByLabelText('Celular *')).toHaveProperty('value', '311');
  cleanup();
  render(form(log));
  expect(screen.queryByRole('button', { name: 'Comentarios' })).toBeNull();
});
