/*
 * Draws delivery zones on a map and checks which clients end up in them. Corners and client
 * positions are chosen together, so that one corner or a small move of a pin decides who is
 * inside. The first journey takes one zone through creation, edits by hand, redrawing on a phone
 * and deletion; the second moves a client between overlapping zones. Once the page has confirmed a
 * step, the stored zones and clients are read to see that they agree with it.
 */
import type { Company } from './kit/company';
import { expect, journey } from './kit/journey';
import { near, ShownMap } from './kit/map';
import type { Person } from './kit/person';

journey.use({ startsAt: '2026-03-20 12:00' });

const GOOD_BUYER = { ticket_promedio: 400_000, frecuencia_dias: 30, ultimo_visita: '2026-02-08' };

/**
 * The corners run north-west, south-west, south-east, north-east. Index 3 is therefore the
 * north-east one, which the first journey replaces.
 */
const square = (south: number, west: number, north: number, east: number) => [
  { lat: north, lng: west },
  { lat: south, lng: west },
  { lat: south, lng: east },
  { lat: north, lng: east },
];

function storeClient(company: Company, codigo: string, fields: object = {}) {
  company.store({ [`clientes/${codigo}`]: { codigo, nombre: `Tienda ${codigo}`, ...fields } });
}

function hireAdministrator(company: Company) {
  company.role('administrador', ['admin:full_access']);
  return company.user({ id: 'laura', name: 'Laura Gómez', roleId: 'administrador' });
}

const press = ({ page }: Person, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).first().click();

async function openZones(person: Person) {
  await press(person, 'Crear Ruta');
  await press(person, /^dibujar zonas$/i);
}

async function draw(person: Person, corners: { lat: number; lng: number }[]) {
  await press(person, 'Dibujar polígono');
  for (const corner of corners) await new ShownMap(person.page).press(corner);
  await press(person, 'Terminar');
}

journey('A zone is drawn, filled up and drawn again on a phone', async ({ company, arrive }) => {
  // P0 to P2 lie in the south at 4.434 and P3 to P6 in the north at 4.444, so that a lower outline
  // can part them later.
  for (let n = 0; n < 7; n++) {
    storeClient(company, `P${n}`, {
      ...GOOD_BUYER,
      lat: n < 3 ? 4.434 : 4.444,
      lng: -75.248 + n / 1000,
    });
  }
  // NE fits only into the full corner of the zone, X has a position outside it, and Y has none.
  storeClient(company, 'NE', { ...GOOD_BUYER, lat: 4.448, lng: -75.232 });
  storeClient(company, 'X', { lat: 4.46, lng: -75.24 });
  storeClient(company, 'Y');
  const laura = hireAdministrator(company);
  const desk = await arrive();
  await desk.enterAs(laura);
  await press(desk, /^visitas$/i);
  await openZones(desk);

  // With this corner NE at 4.448, -75.232 is outside. Dragging the corner out to 4.45, -75.23
  // takes it in: seven P clients and NE make the eight confirmed below.
  const tooFarIn = { lat: 4.446, lng: -75.236 };
  await draw(desk, square(4.43, -75.25, 4.45, -75.23).with(3, tooFarIn));
  await new ShownMap(desk.page).drag(tooFarIn, { lat: 4.45, lng: -75.23 });
  await desk.page.getByLabel('Nombre de la zona').fill('Zona Norte');
  await desk.picture('drawn');
  await press(desk, 'CREAR ZONA');
  await desk.confirm('Zona creada: 8 clientes');
  // X is about 1.1 km from the northern edge but 1.57 km from the nearest corner; the 1.5 expected
  // here fits the corner.
  expect(company.list('zonas_distribucion')[0]?.clientes_excluidos).toEqual([
    { cliente_id: 'X', razon: expect.stringMatching(/^GPS fuera de zona \(1\.5/) },
    { cliente_id: 'Y', razon: 'Sin GPS válido' },
  ]);

  const figures = desk.page.getByRole('definition');
  await press(desk, 'Editar zona');
  // 2,992,000 over 8 clients is 374,000 on average. Adding Y brings 11,250 more, and 3,003,250
  // over 9 gives the 333,694 below.
  await expect(figures).toHaveText(['8', /2\.992\.000/, /374\.000/, 'REVISAR']);
  await press(desk, 'Agregar externos');
  await desk.picture('left out');
  await desk.page
    .getByRole('row', { name: /Tienda Y/ })
    .getByRole('button')
    .click();
  await desk.confirm('Cliente agregado manualmente a la zona');
  await press(desk, 'Cerrar');
  await expect(figures).toHaveText(['9', /3\.003\.250/, /333\.694/, 'ACTIVA']);
  await desk.picture('details');
  await press(desk, 'Guardar zona');
  await desk.confirm('Zona actualizada correctamente');

  // Who was added and removed by hand stays so when the zone is opened and saved once more.
  await press(desk, 'Editar zona');
  await expect(figures.first()).toHaveText('9');
  await desk.page
    .getByRole('row', { name: /Tienda NE/ })
    .getByTitle('Eliminar de zona')
    .click();
  await desk.confirm('Cliente eliminado de la zona');
  for (let times = 0; times < 2; times++) {
    await press(desk, 'Guardar zona');
    await desk.confirm('Zona actualizada correctamente');
    await press(desk, 'Editar zona');
    await expect(figures.first()).toHaveText('8');
  }
  // The count of eight would be the same with NE in and Y out, so both clients are looked at by
  // name.
  expect(company.read('clientes/Y')).toMatchObject({ zona: 'Zona Norte' });
  expect(company.read('clientes/NE')).toMatchObject({ zona: 'SIN ZONA' });

  const phone = await arrive('phone');
  await phone.enterAs(laura);
  await phone.chooseInSideMenu('VISITAS');
  await openZones(phone);
  await expect(phone.page.getByText('Zona Norte')).toBeVisible();
  // The new outline ends at 4.439, which leaves P3 to P6 outside. The name typed next differs in
  // case alone and must lead to the same zone.
  await draw(phone, square(4.428, -75.254, 4.439, -75.24));
  await phone.page.getByLabel('Nombre de la zona').fill('zona norte');
  await phone.picture('drawn');
  await press(phone, 'CREAR ZONA');
  await phone.confirm('Zona zona norte actualizada sin crear duplicados');
  expect(company.list('zonas_distribucion')).toHaveLength(1);
  expect(company.list('clientes').filter(({ zona }) => zona === 'SIN ZONA')).toHaveLength(6);
  await press(phone, 'Editar zona');
  await phone.picture('details');
  await press(phone, 'Cerrar detalles');
  await press(phone, 'Eliminar zona');
  await press(phone, 'Confirmar y Eliminar');
  await phone.confirm('Zona eliminada correctamente');
  expect(company.list('zonas_distribucion')).toEqual([]);
});

journey(
  'A pin that is moved takes its client to the smallest zone',
  async ({ company, arrive }) => {
    // The start lies in A and B. The small move to the north-west enters C as well, the smallest
    // of the three.
    const start = { lat: 4.44, lng: -75.24 };
    const moved = { lat: 4.4405, lng: -75.2405 };
    storeClient(company, 'M', { ...start, zona: 'A' });
    const zone = (nombre: string, coordenadas: object[], clientes_incluidos: string[]) => ({
      nombre,
      coordenadas,
      clientes_incluidos,
    });
    company.store({
      'zonas_distribucion/a': zone('A', square(4.43, -75.25, 4.45, -75.23), ['M']),
      'zonas_distribucion/b': zone('B', square(4.42, -75.26, 4.46, -75.22), ['M']),
      'zonas_distribucion/c': zone('C', square(4.4402, -75.242, 4.442, -75.2402), []),
    });
    const desk = await arrive();
    await desk.enterAs(hireAdministrator(company));
    await press(desk, /^visitas$/i);
    await openZones(desk);
    await press(desk, 'Editar zona');
    await press(desk, 'Editar GPS');
    const map = new ShownMap(desk.page);
    await expect.poll(() => map.markers()).toMatchObject([near(start, 4)]);
    await map.drag(start, moved, 24);
    await press(desk, 'Guardar');
    await desk.confirm('GPS actualizado correctamente');

    // M was listed in both A and B and must be gone from both, not just from the zone opened for
    // editing.
    expect(company.list('zonas_distribucion').map((stored) => stored.clientes_incluidos)).toEqual([
      [],
      [],
      ['M'],
    ]);
    // The position is kept in several fields, latitud even as text, and they have to move
    // together.
    const { lat } = near(moved);
    expect(company.read('clientes/M')).toMatchObject({
      zona: 'C',
      lat,
      gps_lat: lat,
      latitud: expect.stringMatching(/^4\.440/),
    });
  },
);
