/*
 * Tests the readers of fuel prices and tolls with a stubbed `fetch` and a stopped clock. Each test
 * queues its answers in the order in which the requests will come, and the stub notes every
 * address. Counting those addresses shows whether an answer came from the memo or from a new
 * request.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

/**
 * Functions rather than finished responses, so that each body is made only when its request
 * arrives.
 */
const answers: (() => Response)[] = [];
const requests: string[] = [];

/** The memos live as long as the module, so each test gets its own. */
const load = async () => ({
  ...(await import('@/dispatch/travel-cost/officialFuelPrice')),
  ...(await import('@/dispatch/travel-cost/officialTolls')),
});

// The two lists belong to the test module and outlive a test, so they are emptied here; a leftover
// answer would otherwise go to the next test's first request.
beforeEach(() => {
  vi.resetModules();
  // The clock moves only when a test advances it, which makes `fetchedAt` and the end of a memo
  // exact.
  vi.useFakeTimers({ now: new Date('2026-07-01T12:00:00Z') });
  answers.length = 0;
  requests.length = 0;
  vi.stubGlobal('fetch', async (address: string) => {
    requests.push(address);
    const answer = answers.shift();
    // An empty queue acts like a lost connection. Tests use this on purpose, to make a request
    // fail or to show that one was made.
    if (!answer) throw new TypeError('Failed to fetch');
    return answer();
  });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const page = (html: string) => answers.push(() => new Response(html));
const json = (content: unknown) => answers.push(() => Response.json(content));
const HALF_A_DAY = 12 * 60 * 60 * 1000;

const LINK = '</a></span><br><br></div> <div><a href="/x" class="y">';

// One case for each way to the price, in their order. In the first, the $1 before the label must
// be passed over. In the third, "$." matches the price pattern but leaves no digits and so counts
// as 0, which sends the search on to the national average; there the $9.000 of ACPM stands before
// the gasoline label and is skipped.
test.each([
  ['the cell itself', `COP $1 Gasolina Motor <br>\nCorriente${LINK}COP $16.311</a>`, 16_311],
  ['changed markup', 'GASOLINA MOTOR<br>corriente <b>hoy</b>\n<i>cop  $15,950</i>', 15_950],
  [
    'a price without digits, then the national average',
    'Gasolina Motor<br>Corriente COP $. Precios<br>Promedio Nacional ACPM COP $9.000 Gasolina Motor Corriente COP $16.000',
    16_000,
  ],
])('the fuel price is read from %s', async (_, html, pesos) => {
  const { fetchOfficialFuelPrice } = await load();
  page(html);
  expect(await fetchOfficialFuelPrice()).toEqual({
    pricePerGallonCOP: pesos,
    sourceLabel: 'SICOM oficial',
    fetchedAt: '2026-07-01T12:00:00.000Z',
  });
});

test('a fuel price is kept for 12 hours, a failure is not', async () => {
  const { fetchOfficialFuelPrice } = await load();
  answers.push(() => new Response('', { status: 503 }));
  await expect(fetchOfficialFuelPrice()).rejects.toThrow(
    'SICOM devolvio 503 al consultar gasolina oficial.',
  );
  page('mantenimiento');
  await expect(fetchOfficialFuelPrice()).rejects.toThrow('No fue posible identificar el precio');
  page('Gasolina Motor<br>Corriente COP $16.311');
  const quote = await fetchOfficialFuelPrice();
  // The memo ends at exactly 12 hours: one millisecond earlier the same object comes back, and at
  // the full time a new request meets the empty queue and rejects. The 3 requests are the 503, the
  // page without a price and the page with one.
  vi.advanceTimersByTime(HALF_A_DAY - 1);
  expect(await fetchOfficialFuelPrice()).toBe(quote);
  expect(requests).toHaveLength(3);
  vi.advanceTimersByTime(1);
  await expect(fetchOfficialFuelPrice()).rejects.toThrow();
});

test('a page that never gets to a price does not hold the screen up', async () => {
  const { fetchOfficialFuelPrice } = await load();
  // The labels recur 20,000 times and no price follows. A single pattern with open gaps between
  // the texts would try each label against all the later ones, so its time would grow at least
  // with the square of the length.
  page('Precios Promedio Nacional Gasolina Motor<br>Corriente '.repeat(20_000));
  await expect(fetchOfficialFuelPrice()).rejects.toThrow('No fue posible identificar');
});

const row = (peaje: string, valor: unknown, day: string) => ({
  peaje,
  valor,
  ultimofechacambiopeaje: day && `${day}T00:00:00.000`,
});

test('the newest official toll of each station counts, unless the built-in one is newer', async () => {
  const { fetchOfficialTollTariffs } = await load();
  // GUALANDAY gets 15,900: the older 14,000 loses, and so does 99, since on an equal date the
  // first row stays. CHICORAL is dated one day before the built-in tariffs and keeps 16,600, while
  // Nueva falls on that very day and counts. A value of 0 or a missing date drops the row.
  json([
    row(' Gualánday ', '15900', '2026-02-01'),
    row('GUALANDAY', '14000', '2025-02-01'),
    row('GUALANDAY', '99', '2026-02-01'),
    row('CHICORAL', '1', '2026-01-15'),
    row('Nueva', '5000', '2026-01-16'),
    row('NEIVA', 0, '2026-05-01'),
    row('HONDA', '7', ''),
  ]);
  const tariffs = await fetchOfficialTollTariffs();
  expect(tariffs).toMatchObject({
    tariffsByStation: { GUALANDAY: 15_900, CHICORAL: 16_600, NUEVA: 5000, NEIVA: 18_900 },
    sourceLabel: 'ANI oficial',
    effectiveDate: '2026-02-01',
  });
  const { pathname, searchParams } = new URL(String(requests[0]));
  expect(pathname).toMatch(/\/resource\/7gj8-j6i3\.json$/);
  expect(searchParams.get('$where')).toBe("idcategoriatarifa='I'");
});

test('what stands in for the official tolls is kept like them, until somebody asks anew', async () => {
  const { fetchOfficialTollTariffs, fetchOfficialTollStations, FALLBACK_TOLL_TARIFFS } =
    await load();
  // Its only row has the value 0, so none is usable and the built-in tariffs step in although the
  // service answered.
  json([row('NEIVA', 0, '2026-05-01')]);
  const standIn = await fetchOfficialTollTariffs();
  expect(standIn).toMatchObject({
    tariffsByStation: FALLBACK_TOLL_TARIFFS,
    sourceLabel: 'Tarifas 2026 (respaldo oficial)',
    effectiveDate: '2026-01-16',
  });
  expect(await fetchOfficialTollTariffs()).toBe(standIn);
  json([row('NEIVA', 19_000, '2026-05-01')]);
  expect(await fetchOfficialTollTariffs(true)).toMatchObject({ sourceLabel: 'ANI oficial' });

  // The queue is empty, so this read fails and gives an empty list, which is kept as well. That
  // makes 3 requests in all: two for tariffs, one for stations.
  expect(await fetchOfficialTollStations()).toEqual([]);
  expect(await fetchOfficialTollStations()).toEqual([]);
  expect(requests).toHaveLength(3);
  json({
    features: [
      { attributes: { Nombre: ' El Patá ', Municipio: ' ', Latitud: '3.37', Longitud: -75.2 } },
      { attributes: { Nombre: 'Sin posición', Latitud: 0, Longitud: -75 } },
      {},
    ],
  });
  expect(await fetchOfficialTollStations(true)).toEqual([
    { name: 'El Patá', normalizedName: 'EL PATA', lat: 3.37, lng: -75.2 },
  ]);
});
