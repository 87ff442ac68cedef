/*
 * Checks the id prefixes, item labels and id numbering of master lists, then how a zone takes over
 * tolls and costs. The zone test runs the real estimator, so its amounts also depend on the
 * municipality data and rates behind it.
 */
import { expect, test } from 'vitest';
import {
  masterListIdPrefix,
  masterListLabels,
  nextMasterItemId,
} from '@/settings/lists/masterListRules';
import { applyZoneEstimate } from '@/settings/lists/zoneList';

// Covers titles from the prefix table as well as derived ones: "Bodegas" gives its first three
// letters, "Tipos de Cliente" its initials. Labels lose a final "es" or "s", so "Tipos de Cliente"
// stays whole.
test.each([
  ['Empaques', 'emp', 'Empaque / Unidad de Venta'],
  ['Empaques (Unidad de Venta)', 'emp', 'Empaque / Unidad de Venta'],
  ['Canales', 'canal', 'Canal'],
  ['Categorias', 'cat', 'Categoria'],
  ['Administrar Listas de Precios', 'prc', 'Administrar Listas de Precio'],
  ['Motivos de Visita', 'mv', 'Motivos de Visita'],
  ['ZONA / RUTAS', 'z/r', 'ZONA / RUTAS'],
  ['Bodegas', 'bod', 'Bodega'],
  ['Tipos de Cliente', 'tdc', 'Tipos de Cliente'],
])('the list "%s" has ids from %s and items called %s', (title, prefix, label) => {
  expect(masterListIdPrefix(title)).toBe(prefix);
  expect(masterListLabels(title).item).toBe(label);
});

// With 1 and 3 taken the count stops at 2; an empty list starts at 1.
test('a new id takes the first gap', () => {
  expect(nextMasterItemId('emp', [{ id: 'emp-1' }, { id: 'emp-3' }])).toBe('emp-2');
  expect(nextMasterItemId('emp', [])).toBe('emp-1');
});

test('a zone keeps its manual tolls and the costs of its last known trip', () => {
  const girardot = { nombre: 'GIRARDOT', manualTolls: 2 };
  // The zone made here is the input of the later calls, which work on copies and leave it
  // unchanged.
  const { item: zone } = applyZoneEstimate({ id: 'z/r-1', nombre: '' }, girardot, true);
  const costs = {
    kmTotal: 160,
    gastoGasolinaCOP: 65_244,
    costoPeajesTotalCOP: 58_000,
    costoTotalViajeCOP: 123_244,
  };
  // The total is the sum of fuel and tolls: 65,244 + 58,000 = 123,244.
  expect(zone).toEqual({ id: 'z/r-1', nombre: 'GIRARDOT', peajesIda: 2, ...costs });

  // Null tolls remove the stored count of 2 altogether, hence the check for a missing property.
  const counted = applyZoneEstimate(zone, { nombre: 'GIRARDOT', manualTolls: null }, false);
  expect(counted.item).not.toHaveProperty('peajesIda');

  const elsewhere = { nombre: 'ATLANTIS', manualTolls: 3 };
  expect(applyZoneEstimate(zone, elsewhere, false)).toEqual({
    item: { id: 'z/r-1', nombre: 'ATLANTIS', peajesIda: 3, ...costs },
    estimate: null,
  });
  // Same unknown place, but as a new zone: the 3 tolls are dropped, where the existing zone above
  // kept them.
  const created = applyZoneEstimate({ id: 'z/r-2', nombre: '' }, elsewhere, true);
  expect(created.item).toEqual({ id: 'z/r-2', nombre: 'ATLANTIS' });
});
