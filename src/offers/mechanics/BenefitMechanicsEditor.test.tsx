/*
 * Types into the benefit forms as a user would and compares what ends up in the benefit. The form
 * tests mount Editor, which keeps the benefit in state and prints it as JSON for stored to read
 * back. The last test mounts the modal instead and watches its update callback, because there the
 * question is whether closing stores anything.
 */
import { cleanup, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { useState } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { planStrategies } from '@/offers/strategies/planStrategies';
import { aProduct } from '@/testing/sampleRecords';
import { BenefitMechanicsEditor } from './BenefitMechanicsEditor';
import { BenefitMechanicsModal } from './BenefitMechanicsModal';
import type { BeneficioOferta } from './beneficioOferta';
import { findBenefitFamily } from './benefitFamilies';

// Without unmounting, the next test's label queries could find two matching fields and throw.
afterEach(cleanup);

/**
 * Only S17, S18 and S19 are named Arroz, and they stand last, so a search for them shows that
 * matches are listed ahead of the filling.
 */
const catalogo = Array.from({ length: 20 }, (_, n) =>
  aProduct({ sku: `S${n}`, nombre: n > 16 ? `Arroz ${n}` : `Otro ${n}` }),
);

/**
 * JSON.stringify drops a key set to undefined, so a parameter cleared by the form is missing from
 * the printed benefit, as UpdateBenefit demands.
 */
function Editor({ tipo, start }: { tipo: string; start: BeneficioOferta }) {
  const [benefit, setBenefit] = useState(start);
  return (
    <>
      <BenefitMechanicsEditor
        tipoEstrategia={tipo}
        parametros={benefit}
        catalogo={catalogo}
        onUpdate={(key, value) => setBenefit({ ...benefit, [key]: value })}
      />
      <output>{JSON.stringify(benefit)}</output>
    </>
  );
}

/**
 * An output element has the implicit role "status".
 */
const stored = () => JSON.parse(screen.getByRole('status').textContent);

test('each strategy has a form of its own', () => {
  // A Set compares by identity and a strategy without a family adds nothing, so the sizes agree
  // only if each strategy finds a family and no two share one.
  const families = new Set(planStrategies.flatMap(({ id }) => findBenefitFamily(id) ?? []));
  expect(families.size).toBe(planStrategies.length);
});

test.each<[string, string, BeneficioOferta, string, string, BeneficioOferta]>([
  [
    'one price becomes a price for each list',
    'COMBO_2X1',
    { precio_combo: 2000 },
    'Tolima',
    '10000',
    { precio_combo: { ibague: 2000, tolima: 10_000, huila: 2000 } },
  ],
  [
    'an emptied quantity can be typed anew',
    'COMBO_2X1',
    {},
    'Cant.',
    '3',
    { productos_combo: [{ sku: '', cantidad: 3 }] },
  ],
  [
    'a decimal survives its leading zero',
    'MADRUGON',
    {},
    'Beneficio',
    '0.5',
    { beneficio_porcentaje: 0.5 },
  ],
  [
    'a comma list is cut while it is typed',
    'KIT_PRO',
    {},
    'Productos del Kit / SKUs separados por coma',
    'A,, B ,',
    { skus_kit: ['A', 'B'] },
  ],
  [
    'the first edit stores the levels shown',
    'ESCALERA_VOL',
    {},
    'Nivel 2',
    '18',
    {
      tiers: [
        { cantidad: 6, descuento: 5 },
        { cantidad: 18, descuento: 10 },
        { cantidad: 24, descuento: 15 },
      ],
    },
  ],
])('%s', async (_, tipo, start, label, typed, expected) => {
  render(<Editor tipo={tipo} start={start} />);
  // Clearing leaves the focus in the field, so the keyboard types there. An emptied combo quantity
  // falls back to 1, yet typing 3 must then give 3, not 13.
  await userEvent.clear(screen.getByLabelText(label));
  await userEvent.keyboard(typed);
  expect(stored()).toEqual(expected);
});

test("a dozen's leaders come from a list of eight, and the simple mode is no mode", async () => {
  render(<Editor tipo="DOCENA_13" start={{ modo_aplicacion: 'suma' }} />);
  await userEvent.type(screen.getByLabelText(/Productos Líderes/), 'arroz');
  const listed = screen
    .getAllByRole('checkbox')
    .map((box) => box.parentElement?.textContent.split(' ')[0]);
  // Three matches, then the first five products of the catalogue.
  expect(listed).toEqual(['S17', 'S18', 'S19', 'S0', 'S1', 'S2', 'S3', 'S4']);
  await userEvent.click(screen.getByLabelText(/^S18/));
  await userEvent.selectOptions(screen.getByLabelText('Modo de Aplicación'), 'Simple / 1 producto');
  expect(stored()).toEqual({ skus_lider: ['S18'] });
});

test.each([
  ['Guardar', {}, 3],
  ['Guardar', { tiers: [{ cantidad: 6, descuento: 5 }] }, undefined],
  ['Cancelar', {}, undefined],
])('"%s" on a ladder with %j stores %s levels', async (button, beneficio, levels) => {
  const update = vi.fn();
  render(
    <BenefitMechanicsModal
      editingOffer={{ id: 'p', tipo: 'ESCALERA_VOL', beneficio }}
      tiposOfertas={planStrategies}
      catalogo={catalogo}
      handleUpdateBeneficio={update}
      onClose={vi.fn()}
    />,
  );
  await userEvent.click(screen.getByRole('button', { name: button }));
  // The second argument holds the levels; without a call the chain yields undefined.
  expect(update.mock.calls[0]?.[1]?.length).toBe(levels);
});
