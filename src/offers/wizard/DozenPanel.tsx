/*
 * Edits the parameters of a buy-some-get-some-free offer in one of three modes. The mode is not
 * kept as state but read from the benefit, where a missing modo_aplicacion means the simple one,
 * so the form follows the stored data. Changing the mode sends a prepared set of fields upwards in
 * one call, and the parent merges them. Depending on the mode, the panel shows rows per product, a
 * tick list of leaders or a single leader.
 */
import { useListWindow } from '@/controls/useListWindow';
import type { Producto } from '@/core/records/producto';
import type { BeneficioOferta } from '@/offers/mechanics/beneficioOferta';
import type { DozenMode } from '@/offers/mechanics/DozenForm';
import { DozenRows } from '@/offers/mechanics/DozenRows';
import dialog from '@/offers/sections/PlanDialogs.module.css';
import {
  type Choice,
  FigureField,
  OptionField,
  ProductSelect,
  toggled,
} from '@/offers/sections/PlanFields';

interface DozenPanelProps {
  benefit: BeneficioOferta;
  /** An undefined value removes its key. */
  onChange(fields: BeneficioOferta): void;
  catalogo: Producto[];
}

/**
 * The empty id stands for a benefit without modo_aplicacion.
 */
const MODES: Choice<DozenMode>[] = [
  ['', 'Simple (1 producto)'],
  ['independiente', 'Independiente (cada producto su bonificación)'],
  ['suma', 'Suma (varios productos suman para 1 bonificación)'],
];

/**
 * Fields written on a change of mode; those not named keep their value. Going from "suma" with 24
 * units back to simple removes the mode and sets 12 and 1, whereas "independiente" changes the
 * mode alone.
 */
const MODE_STARTS: Record<DozenMode, BeneficioOferta> = {
  '': { modo_aplicacion: undefined, cada_unidades: 12, bonificacion_cantidad: 1 },
  independiente: { modo_aplicacion: 'independiente' },
  suma: { modo_aplicacion: 'suma', cada_unidades: 24, bonificacion_cantidad: 1 },
};

const ROW_TEXTS = {
  firstOption: 'Seleccionar',
  step: 'Cada (Unidades)',
  bonus: 'Bonificación (Unidades)',
};

export function DozenPanel(props: DozenPanelProps) {
  // The props are also kept whole, to be passed on to LeaderTicks.
  const { benefit, onChange, catalogo } = props;
  const mode = benefit.modo_aplicacion;
  const select = { catalogo, firstOption: 'Seleccionar producto' };
  // Both modes outside "independiente" share the gift product and the two quantities, and differ
  // in how leaders are chosen: sku_lider holds one, skus_lider a list. Number turns the entered
  // quantities into numbers before they reach the benefit.
  return (
    <section className={dialog.box}>
      <h4>Parámetros de Bonificación</h4>
      <OptionField
        label="Modo de Aplicación"
        options={MODES}
        value={mode}
        onChange={(chosen) => onChange(MODE_STARTS[chosen])}
      />
      {mode === 'independiente' ? (
        <DozenRows
          parametros={benefit}
          onUpdate={(key, value) => onChange({ [key]: value })}
          catalogo={catalogo}
          texts={ROW_TEXTS}
        />
      ) : (
        <div className="form-grid">
          {mode === 'suma' ? (
            <LeaderTicks {...props} />
          ) : (
            <ProductSelect
              {...select}
              label="Producto Principal (a comprar)"
              value={benefit.sku_lider}
              onChange={(sku_lider) => onChange({ sku_lider })}
            />
          )}
          <ProductSelect
            {...select}
            label="Producto Bonificado (regalo)"
            value={benefit.sku_bonificado}
            onChange={(sku_bonificado) => onChange({ sku_bonificado })}
          />
          <FigureField
            kind="units"
            label={mode === 'suma' ? 'Por cada (Unidades totales)' : 'Por cada (Unidades)'}
            value={benefit.cada_unidades}
            onChange={(units) => onChange({ cada_unidades: Number(units) })}
          />
          <FigureField
            kind="units"
            label="Se bonifican (Unidades)"
            value={benefit.bonificacion_cantidad}
            onChange={(units) => onChange({ bonificacion_cantidad: Number(units) })}
          />
        </div>
      )}
    </section>
  );
}

/**
 * Has to agree with the height that the style sheet gives a row, or the padding and the visible
 * slice drift apart while scrolling. Kept outside the component so that each render passes the
 * same object.
 */
const TICK_ROW = { height: 40 };

/**
 * Renders just the part of the catalogue near the visible area, with padding in place of the rows
 * left out: ten rows skipped at the top take up 400. A row that scrolls away is removed from the
 * page, so ticks have to live in skus_lider and not in the checkboxes.
 */
function LeaderTicks({ benefit, onChange, catalogo }: DozenPanelProps) {
  // Absent until a first product is ticked. The total shown below counts this list, so it includes
  // ticked products that are out of view.
  const skus = benefit.skus_lider ?? [];
  const { listRef, first, end, spaceBefore, spaceAfter } = useListWindow(catalogo.length, TICK_ROW);
  return (
    <fieldset className="field">
      <legend>Productos Líderes (marcar múltiples)</legend>
      <div ref={listRef} className={`${dialog.ticks} ${dialog.windowed}`}>
        <div style={{ paddingTop: spaceBefore, paddingBottom: spaceAfter }}>
          {catalogo.slice(first, end).map(({ sku, nombre }) => (
            <label key={sku} className="tick">
              <input
                type="checkbox"
                checked={skus.includes(sku)}
                onChange={() => onChange({ skus_lider: toggled(skus, sku) })}
              />
              <span className="cut">{nombre}</span>
            </label>
          ))}
        </div>
      </div>
      <small>Seleccionados: {skus.length} productos</small>
    </fieldset>
  );
}
