/*
 * Runs the hook with a stubbed window.open and a mocked alert, then checks the link and the
 * warnings that one press produces. Each place becomes a client whose code is its index, so the
 * order of the places is the order of the route.
 */
import { renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { showWarningAlert } from '@/core/messages/alertService';
import type { Cliente } from '@/core/records/cliente';
import { useOpenMapsRoute } from '@/routes/services/openMapsRoute';
import { aClient } from '@/testing/sampleRecords';

vi.mock('@/core/messages/alertService');

function press(places: Partial<Cliente>[]) {
  // Both spies outlive a press, so their calls are cleared first; otherwise the second press of a
  // test would read the link of the first.
  const open = vi.spyOn(window, 'open').mockReturnValue(null).mockClear();
  const warn = vi.mocked(showWarningAlert).mockClear();
  const clientes = places.map((place, index) => aClient({ ...place, codigo: `C${index}` }));
  // The stop without an id and the trailing blank in each other id show that unknown stops are
  // skipped and ids are matched trimmed.
  const rutaMostrada = [{}, ...clientes.map(({ codigo }) => ({ cliente_id: `${codigo} ` }))];
  renderHook(() => useOpenMapsRoute({ rutaMostrada, clientes })).result.current();
  return { link: open.mock.calls[0]?.[0], warnings: warn.mock.calls.flat() };
}

test('the link leads through the clients that have a position', () => {
  const places = [
    { lat: 0, lng: -75, gps_lat: 4.1, gps_lon: -75.1 },
    { gps_url: '4.2,-75.2' },
    { gps_url: 'https://x.co/@0,0/!3d4.4!4d-75.2' },
    { gps_url: 'https://x.co/?q=4,-75' },
  ];
  expect(press(places)).toEqual({
    link: 'https://www.google.com/maps/dir/?api=1&destination=4%2C-75&travelmode=driving&waypoints=4.1%2C-75.1%7C4.4%2C-75.2',
    warnings: [],
  });
});

test('a long route ends at its tenth client, and one without positions opens nothing', () => {
  // Latitudes run from 1 to 12, so the cut at ten points makes latitude 10 the destination, while
  // the warning still counts all 12.
  expect(press(Array.from({ length: 12 }, (_, index) => ({ lat: index + 1, lng: -75 })))).toEqual({
    link: expect.stringContaining('destination=10%2C-75'),
    warnings: ['Google Maps abre máximo 10 puntos desde aquí. La ruta tiene 12 clientes con GPS.'],
  });
  expect(press([{}])).toEqual({
    link: undefined,
    warnings: ['No hay clientes con GPS válido para trazar la ruta.'],
  });
});
