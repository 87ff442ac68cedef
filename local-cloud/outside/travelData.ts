/*
 * Answers for three public sources with fixed data: a page of fuel prices, the tariffs of toll
 * stations, and where the stations lie. The page goes out as it stands, while the two lists are
 * put into their field names and nesting at each request. No answer looks at the request, so
 * filters in a query change nothing.
 */
import type { OutsideService } from '../contract';

/** Page of fuel prices, as much of it as the client looks for. */
const FUEL_PAGE = `<!doctype html>
<html lang="es"><body>
<div><span><a href="/combustibles/1">Gasolina Motor<br>Corriente</a></span><br><br></div>
<div><a href="/combustibles/1">COP $16.311</a></div>
</body></html>`;

/** Pesos of a car, from the day on which they hold. */
const TARIFFS: readonly (readonly [station: string, pesos: number, day: string])[] = [
  ['ALVARADO', 16500, '2026-01-16'],
  ['ARMERO', 16500, '2026-01-16'],
  ['CHICORAL', 16600, '2026-01-16'],
  ['CHINAUTA', 15300, '2026-01-16'],
  ['EL PATÁ', 18900, '2026-01-16'],
  ['GUALANDAY', 15300, '2026-01-16'],
  ['HONDA', 16500, '2026-01-16'],
  ['NEIVA', 18900, '2026-01-16'],
];

/**
 * Each of these also has a tariff above, where its name is in capitals; some tariffs have no
 * station here.
 */
const STATIONS = [
  { Nombre: 'Gualanday', Municipio: 'Coello', Latitud: 4.2898, Longitud: -75.0386 },
  { Nombre: 'Chicoral', Municipio: 'El Espinal', Latitud: 4.2167, Longitud: -74.9797 },
  { Nombre: 'Alvarado', Municipio: 'Alvarado', Latitud: 4.5669, Longitud: -74.9536 },
  { Nombre: 'El Patá', Municipio: 'Aipe', Latitud: 3.3692, Longitud: -75.2078 },
];

export const outsideServices: readonly OutsideService[] = [
  {
    path: '/precios/1',
    answer: () => ({ contentType: 'text/html; charset=utf-8', body: FUEL_PAGE }),
  },
  {
    path: '/resource/7gj8-j6i3.json',
    // The pesos go out as text, 16500 as '16500', and the day as a timestamp at midnight.
    answer: () => ({
      body: JSON.stringify(
        TARIFFS.map(([peaje, valor, day]) => ({
          peaje,
          valor: String(valor),
          ultimofechacambiopeaje: `${day}T00:00:00.000`,
        })),
      ),
    }),
  },
  {
    path: '/arcgisserver/rest/services/OpenData/DatosAbiertos/FeatureServer/4/query',
    // Each station is wrapped in attributes, and the Departamento that they share is added here.
    answer: () => ({
      body: JSON.stringify({
        features: STATIONS.map((attributes) => ({
          attributes: { ...attributes, Departamento: 'Tolima' },
        })),
      }),
    }),
  },
];
