/*
 * Pins the wording of the list and of the detail where a fallback or a precedence decides it. The
 * cases are minimal plans holding just the fields that matter, so everything else takes the path
 * for missing data.
 */
import { expect, test } from 'vitest';
import { mainActionText } from '@/offers/list/mainActionText';
import { benefitFacts } from '@/offers/list/offerDetailSections';
import { planHeading } from '@/offers/list/planHeading';
import { ruleText } from '@/offers/list/planTermTexts';
import type { BeneficioOferta } from '@/offers/mechanics/beneficioOferta';
import type { ReglaActivacion } from '@/offers/record/activationRules';
import type { Oferta } from '@/offers/record/oferta';
import { aProduct } from '@/testing/sampleRecords';

// Fifty characters stay whole and the fifty-first brings the dots. The customer benefit goes
// before the description. Of the prices 0, 900 and 800 the combo names 800, because 0 counts as no
// price.
test.each<[Partial<Oferta>, string]>([
  [{ beneficios_cliente: 'x'.repeat(50), descripcion: 'otra' }, 'x'.repeat(50)],
  [{ descripcion: 'x'.repeat(51) }, `${'x'.repeat(50)}...`],
  [{ tipo: 'DESCUENTO_PRODUCTO' }, '0% de Descuento.'],
  [{ tipo: 'DESCUENTO_PRODUCTO', beneficio: { descuento_agresivo: 30 } }, '30% de Descuento.'],
  [
    { tipo: 'COMBO', beneficio: { precio_combo: { ibague: 0, tolima: 900, huila: 800 } } },
    'Precio fijo: $800.',
  ],
  [{ tipo: 'COMBO', beneficio: { modo_combo: 'descuento', precio_combo: 900 } }, 'Ver detalle'],
  [{ tipo: 'COMBO_CANDADO' }, 'Ver detalle'],
])('the list says of %j: %s', (plan, text) => {
  expect(mainActionText({ id: 'p', ...plan })).toBe(text);
});

// The amounts hold a no-break space after the peso sign, written as an escape because it looks
// like an ordinary space.
test.each<[BeneficioOferta, string | undefined]>([
  [{ precio_combo: { ibague: 900, tolima: 950 } }, 'IBAGUE $\u00a0900\nTOLIMA $\u00a0950'],
  [{ modo_combo: 'descuento', descuento_combo: 10, precio_combo: 900 }, undefined],
])('the detail of the combo %j names the price that is charged', (beneficio, text) => {
  const facts = benefitFacts({ id: 'p', beneficio }, []);
  // Searched by label, so the order of the facts doesn't matter here.
  expect(facts.find(({ label }) => label === 'Precio Combo')?.text).toBe(text);
});

// The segment is found by the number 7 and by `['7']`, though its id is the text '7'.
test.each<[string, ReglaActivacion['valor'], string]>([
  ['SKU_MIN_QTY', { sku: 'A', cantidad: 2 }, 'Producto: Cantidad Mínima: >= 2 unid. de Arroz'],
  ['CLIENTE_SEGMENTO', 7, 'Segmento: Oro'],
  ['CLIENTE_SEGMENTO', ['7'], 'Segmento: Oro'],
  ['CLIENTE_SEGMENTO', ['7', '8'], 'Segmento: 7,8'],
  ['CLIENTE_CANAL', '7', 'Canal: 7'],
  ['CLIENTE_NUEVO', 30, 'Cliente: Antigüedad: Máx. 30 días'],
  ['PEDIDO_MIN_ITEMS', 3, 'PEDIDO_MIN_ITEMS: >= 3'],
])('the rule %s with %j', (criterio, valor, text) => {
  // `canales` is left out, which is why the channel rule shows its bare code.
  const lists = {
    catalogo: [aProduct({ sku: 'A', nombre: 'Arroz' })],
    segmentos: [{ id: '7', nombre: 'Oro' }],
  };
  expect(ruleText({ criterio, operador: '>=', valor }, lists)).toBe(text);
});

test('the detail is headed by the strategy, and an unknown one does not fall back to the type', () => {
  const plan = { id: 'p', nombre: 'Arroz', tipo: 'DOCENA_13' };
  // The template is found through `tipo`, and its name replaces the plan's own.
  expect(planHeading(plan)).toMatchObject({
    title: 'Docena del 13',
    subtitle: 'Ataque de Liquidez',
  });
  // Same type, but the unknown strategy id blocks the template, so every field takes its fallback.
  expect(planHeading({ ...plan, estrategia_id: 'OTRA' })).toEqual({
    title: 'Arroz',
    subtitle: 'Estrategia Comercial',
    icon: 'target',
    accent: '#6366F1',
  });
});
