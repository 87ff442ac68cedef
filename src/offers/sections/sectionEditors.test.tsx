/*
 * Checks the section editors through what a user sees and presses, plus the check on picture
 * files. Each editor test renders one dialog with sample data, works it by label and button name,
 * and then looks at what the save callback received. The callbacks are mocks, so nothing is
 * stored. Labels and button texts are part of the checks: rewording them in an editor breaks these
 * tests.
 */
import { cleanup, render, screen, within } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, expect, test, vi } from 'vitest';
import { aProduct } from '@/testing/sampleRecords';
import { ActivationRulesEditor } from './ActivationRulesEditor';
import { PlanCombinabilityEditor } from './PlanCombinabilityEditor';
import { PlanDatesEditor } from './PlanDatesEditor';
import { refusePlanPicture } from './uploadPlanPicture';

// Queries search the whole document, so a dialog left from the previous test would make "Guardar"
// ambiguous.
afterEach(cleanup);

/**
 * `getByRole` throws if no button or more than one has this name, so a press can't silently miss.
 */
const press = (name: string) => userEvent.click(screen.getByRole('button', { name }));

test('rules are added by keyboard, and stored ones keep what the editor does not know', async () => {
  const onSave = vi.fn();
  // Neither the criterion nor the extra `id` is known to the editor; both must come out of the
  // save unchanged.
  const kept = { criterio: 'FUTURO', operador: '=' as const, valor: 'x', id: 'r-1' };
  const lists = { segmentos: [], canales: [], rutas: [], listasPrecios: [] };
  render(
    <ActivationRulesEditor
      {...lists}
      catalogo={[aProduct({ sku: 'A', nombre: 'Arroz' })]}
      gruposInicial={[kept]}
      operadorInicial="AND"
      onSave={onSave}
      onClose={() => {}}
    />,
  );
  // Enter picks the first match here and must not submit the half-filled rule; the Enter after the
  // quantity does submit it.
  await userEvent.type(screen.getByLabelText('Producto Requerido'), 'arr{Enter}');
  await userEvent.type(screen.getByLabelText('Cantidad'), '6{Enter}');
  await userEvent.selectOptions(screen.getByLabelText('Tipo de Regla'), 'CLIENTE_NUEVO');
  // Zero is a real value: a check on the number instead of the text would refuse this rule.
  await userEvent.type(screen.getByLabelText('Valor (Días/Monto)'), '0{Enter}');
  await press('CUALQUIERA (OR)');
  await press('Guardar');
  // The stored rule stays in front and new ones follow in the order they were added; the
  // combination is passed as the second argument.
  expect(onSave).toHaveBeenCalledWith(
    [
      kept,
      { criterio: 'SKU_MIN_QTY', operador: '>=', valor: { sku: 'A', cantidad: 6 } },
      { criterio: 'CLIENTE_NUEVO', operador: '>=', valor: 0 },
    ],
    'OR',
  );
});

test('a segment that an older list names too is offered once, and rules with its older id keep its name', async () => {
  render(
    <ActivationRulesEditor
      catalogo={[]}
      segmentos={[
        { id: 'seg-1', nombre: 'TIENDA' },
        { id: 'older', nombre: 'Tienda' },
      ]}
      canales={[]}
      rutas={[]}
      listasPrecios={[]}
      gruposInicial={[{ criterio: 'CLIENTE_SEGMENTO', operador: '=', valor: 'older' }]}
      operadorInicial="AND"
      onSave={() => {}}
      onClose={() => {}}
    />,
  );
  // The comparison is case-sensitive, so "Tienda" shows that the rule took its name from its own
  // item and not from the offered "TIENDA".
  expect(screen.getByRole('listitem').textContent).toContain('Tienda');
  await userEvent.selectOptions(screen.getByLabelText('Tipo de Regla'), 'CLIENTE_SEGMENTO');
  const choices = within(screen.getByLabelText('Valor de la Condición')).getAllByRole('option');
  // Two items differ just in case, so one choice remains besides the placeholder.
  expect(choices.map(({ textContent }) => textContent)).toEqual(['Seleccionar...', 'TIENDA']);
});

// The last column is the number of saves and closings expected. Days are the difference of the
// dates, so 1 to 31 July gives 30, and equal dates have their own wording instead of 0.
test.each([
  ['2026-07-01', '2026-07-31', 'Duracion: 30 dia(s)', 1],
  ['2026-07-01', '2026-07-01', 'Duracion: Un solo dia', 1],
  ['2026-07-01', '', 'Oferta permanente', 1],
  ['2026-07-11', '2026-07-01', 'Duracion: Fechas invalida', 0],
])('the period from %s to "%s" reads "%s"', async (fecha_inicio, fecha_fin, summary, times) => {
  // Silences any alert that the dialog raises during the test.
  vi.spyOn(window, 'alert').mockImplementation(() => {});
  const [handOver, onClose] = [vi.fn(), vi.fn()];
  render(
    <PlanDatesEditor
      currentOferta={{ id: 'p', fecha_inicio, fecha_fin }}
      setCurrentOferta={handOver}
      onClose={onClose}
    />,
  );
  // This is the check of the summary: `getByText` throws when the text is missing.
  screen.getByText(summary);
  await press('Guardar');
  // A refused save must do neither: closing without handing over would lose the input.
  expect([handOver.mock.calls.length, onClose.mock.calls.length]).toEqual([times, times]);
});

test('an exclusive plan keeps no incompatible ones', async () => {
  const handOver = vi.fn();
  // The plan has no `combinable` field. One click has to end in false, so a missing field must be
  // shown as ticked.
  const plan = { id: 'p', ofertasIncompatibles: ['q'] };
  render(
    <PlanCombinabilityEditor
      currentOferta={plan}
      ofertas={[plan]}
      setCurrentOferta={handOver}
      onClose={() => {}}
    />,
  );
  await userEvent.click(screen.getByLabelText('Permitir combinar con otras ofertas'));
  await press('Guardar');
  // The stored "q" has to go, since a list of exceptions means nothing for a plan that combines
  // with none.
  expect(handOver).toHaveBeenCalledWith({ id: 'p', combinable: false, ofertasIncompatibles: [] });
});

// Covers both sides of the size limit: 10 × 1024 × 1024 = 10,485,760 bytes pass and one more is
// refused. The first file has no type, so its upper-case extension alone must be enough.
test.each([
  ['foto.JPG', '', 10_485_760, null],
  ['foto.png', 'image/png', 10_485_761, 'La imagen es muy pesada (Max 10MB).'],
  ['lista.pdf', 'application/pdf', 1, 'Formato no soportado. Debe ser una imagen.'],
])('the picture %s', (name, type, size, refusal) => {
  // The array just gives the file its exact size; its zero bytes are no real picture, so the check
  // can't depend on the content.
  expect(refusePlanPicture(new File([new Uint8Array(size)], name, { type }))).toBe(refusal);
});
