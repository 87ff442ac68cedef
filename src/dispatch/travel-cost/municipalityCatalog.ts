/** A road out of the base city with its tolls. */
export type TollCorridor = 'NORTE' | 'ORIENTE' | 'SUR';

/** Toll stations in the order in which they are passed. */
export const TOLL_CORRIDORS: Readonly<Record<TollCorridor, readonly string[]>> = {
  NORTE: ['ALVARADO', 'ARMERO', 'HONDA', 'CAMBAO'],
  ORIENTE: ['GUALANDAY', 'CHICORAL', 'CHINAUTA'],
  SUR: ['GUALANDAY', 'EL PATA', 'NEIVA', 'LOS CAUCHOS', 'ALTAMIRA'],
};

/** A municipality with its distance and tolls from the base city, one way. */
export interface MunicipalityCatalogEntry {
  /** Upper case, with accents. */
  municipio: string;
  /**
   * Whole kilometres; 0 stands at the base city itself, IBAGUÉ, so code that divides by the
   * distance must allow for zero.
   */
  kilometrajeIda: number;
  /** Number of tolls. */
  peajesIda: number;
  /** The road on which it lies; its first `peajesIda` stations are passed. */
  corredor?: TollCorridor;
  /** Replaces the stations of the road on which the municipality lies. */
  officialTollStationsOneWay?: string[];
  /** Pesos. */
  costoPeajesIdaCOP?: number;
}

/**
 * The road is left out in two cases: when no toll is passed, as for CAJAMARCA, and when the count
 * is known but tied to no listed road, as for ATACO with 1 toll. In the second case the row alone
 * can't tell which stations are meant.
 */
type CatalogRow = [municipio: string, km: number, tolls: number, corridor?: TollCorridor];

/**
 * With a road, the toll count picks stations from the front of its list: GIRARDOT with 2 on
 * ORIENTE passes GUALANDAY and CHICORAL, not CHINAUTA. The count must therefore not exceed the
 * length of that list, which is 4 for NORTE, 3 for ORIENTE and 5 for SUR. Reordering a road's
 * stations changes the meaning of its rows here. Nothing sorts the rows, so callers receive them
 * in this order.
 */
const ROWS: readonly CatalogRow[] = [
  ['GIRARDOT', 75, 2, 'ORIENTE'],
  ['FUSAGASUGA', 135, 3, 'ORIENTE'],
  ['LA DORADA', 170, 3, 'NORTE'],
  ['PUERTO BOYACA', 235, 4, 'NORTE'],
  ['IBAGUÉ', 0, 0],
  ['ALPUJARRA', 160, 2, 'SUR'],
  ['ALVARADO', 30, 1, 'NORTE'],
  ['AMBALEMA', 75, 1, 'NORTE'],
  ['ANZOÁTEGUI', 55, 0],
  ['ATACO', 155, 1],
  ['CAJAMARCA', 35, 0],
  ['CARMEN DE APICALÁ', 95, 2, 'ORIENTE'],
  ['CASABIANCA', 135, 2],
  ['CHAPARRAL', 140, 1],
  ['COELLO', 60, 1, 'SUR'],
  ['COYAIMA', 105, 1, 'SUR'],
  ['CUNDAY', 120, 1, 'ORIENTE'],
  ['DOLORES', 165, 2, 'SUR'],
  ['EL ESPINAL', 80, 1, 'SUR'],
  ['FALAN', 145, 1, 'NORTE'],
  ['FLANDES', 89, 1, 'SUR'],
  ['FRESNO', 145, 1, 'NORTE'],
  ['GUAMO', 90, 1, 'SUR'],
  ['GUAYABAL', 95, 1, 'NORTE'],
  ['HERVEO', 155, 1, 'NORTE'],
  ['HONDA', 140, 2, 'NORTE'],
  ['ICONONZO', 110, 1, 'ORIENTE'],
  ['LÉRIDA', 71, 1, 'NORTE'],
  ['LÍBANO', 105, 2],
  ['MARIQUITA', 130, 1, 'NORTE'],
  ['MELGAR', 92, 2, 'ORIENTE'],
  ['MURILLO', 115, 2],
  ['NATAGAIMA', 115, 1, 'SUR'],
  ['ORTEGA', 125, 1],
  ['PALOCABILDO', 165, 1, 'NORTE'],
  ['PAYANDÉ', 32, 0],
  ['PIEDRAS', 50, 1, 'SUR'],
  ['PLANADAS', 215, 1],
  ['PRADO', 135, 1, 'SUR'],
  ['PURIFICACIÓN', 115, 1, 'SUR'],
  ['RIOBLANCO', 185, 1],
  ['RONCESVALLES', 85, 0],
  ['ROVIRA', 35, 0],
  ['SALDAÑA', 75, 1, 'SUR'],
  ['SAN ANTONIO', 95, 0],
  ['SAN LUIS', 55, 0],
  ['SANTA ISABEL', 70, 0],
  ['SUÁREZ', 125, 1, 'SUR'],
  ['VALLE DE SAN JUAN', 45, 0],
  ['VENADILLO', 60, 1, 'NORTE'],
  ['VILLAHERMOSA', 135, 2],
  ['VILLARRICA', 120, 1, 'ORIENTE'],
  ['NEIVA', 202, 3, 'SUR'],
  ['ACEVEDO', 335, 5, 'SUR'],
  ['AGRADO', 245, 4, 'SUR'],
  ['AIPE', 145, 3, 'SUR'],
  ['ALGECIRAS', 245, 3, 'SUR'],
  ['ALTAMIRA', 275, 4, 'SUR'],
  ['BARAYA', 235, 3, 'SUR'],
  ['CAMPOALEGRE', 220, 3, 'SUR'],
  ['COLOMBIA', 205, 2, 'SUR'],
  ['ELÍAS', 290, 4, 'SUR'],
  ['GARZÓN', 290, 4, 'SUR'],
  ['GIGANTE', 285, 4, 'SUR'],
  ['GUADALUPE', 300, 4, 'SUR'],
  ['HOBO', 225, 3, 'SUR'],
  ['ÍQUIRA', 195, 3, 'SUR'],
  ['ISNOS', 375, 5, 'SUR'],
  ['LA ARGENTINA', 320, 5, 'SUR'],
  ['LA PLATA', 335, 5, 'SUR'],
  ['NÁTAGA', 320, 5, 'SUR'],
  ['OPORAPA', 305, 5, 'SUR'],
  ['PAICOL', 265, 4, 'SUR'],
  ['PALERMO', 210, 3, 'SUR'],
  ['PALESTINA', 370, 5, 'SUR'],
  ['PITAL', 290, 4, 'SUR'],
  ['PITALITO', 360, 5, 'SUR'],
  ['RIVERA', 220, 3, 'SUR'],
  ['SALADOBLANCO', 345, 5, 'SUR'],
  ['SAN AGUSTÍN', 385, 5, 'SUR'],
  ['SANTA MARÍA', 215, 3, 'SUR'],
  ['SUAZA', 300, 4, 'SUR'],
  ['TARQUI', 280, 4, 'SUR'],
  ['TELLO', 215, 3, 'SUR'],
  ['TERUEL', 205, 3, 'SUR'],
  ['TESALIA', 255, 4, 'SUR'],
  ['TIMANÁ', 315, 4, 'SUR'],
  ['VILLAVIEJA', 155, 3, 'SUR'],
  ['YAGUARÁ', 235, 3, 'SUR'],
];

/**
 * Built once, when the module loads. Spreading an undefined road adds nothing, so CAJAMARCA
 * becomes an entry with 35 km and 0 tolls and has no `corredor` key at all, rather than one that
 * holds undefined.
 */
const CATALOG: readonly MunicipalityCatalogEntry[] = ROWS.map(
  ([municipio, kilometrajeIda, peajesIda, corredor]) => ({
    municipio,
    kilometrajeIda,
    peajesIda,
    ...(corredor && { corredor }),
  }),
);

/** The same list every time. */
export function getMunicipalityCatalog(): readonly MunicipalityCatalogEntry[] {
  // Callers share this array and its entries, as no copy is made. `readonly` is checked by the
  // compiler alone, so a caller that wants to sort or change something must copy it first.
  return CATALOG;
}
