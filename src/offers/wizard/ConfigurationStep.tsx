/*
 * Shows the second wizard step: the name, dates and description that any plan has, plus a panel
 * for the templates with settings of their own. It holds no state; each field reads the draft and
 * reports a change upwards at once. Common fields go straight into the draft, while the mechanics
 * of the offer go through one helper that rebuilds the benefit object.
 */
import { stripUndefinedDeep } from '@/core/documents/cleanPayload';
import type { Producto } from '@/core/records/producto';
import type { BeneficioOferta } from '@/offers/mechanics/beneficioOferta';
import dialog from '@/offers/sections/PlanDialogs.module.css';
import { FigureField, PeriodField, ProductSelect, TextField } from '@/offers/sections/PlanFields';
import type { EstrategiaComercial } from '@/offers/strategies/strategyTemplates';
import styles from './ActionPlanWizard.module.css';
import { DozenPanel } from './DozenPanel';
import { TemplateLine, templateColors } from './StrategyStep';
import type { WizardStepProps } from './wizardDraft';

interface ConfigurationStepProps extends WizardStepProps {
  /**
   * Its id decides which panel appears; the parent renders this step only once a template is
   * chosen.
   */
  template: EstrategiaComercial;
  catalogo: Producto[];
}

export function ConfigurationStep({ draft, onChange, template, catalogo }: ConfigurationStepProps) {
  // Holds the starting values of the template from the first render on, since the wizard merges
  // them in when step 1 is left.
  const benefit = draft.beneficio;
  // Rebuilds the whole benefit, because the wizard replaces beneficio rather than merging it.
  // Removing undefined values lets a panel delete a key: { modo_aplicacion: 'suma', cada_unidades:
  // 24 } changed by { modo_aplicacion: undefined, cada_unidades: 12 } leaves { cada_unidades: 12
  // }. It starts from the benefit of this render, so fields that change together have to be passed
  // in one call; of two calls in a row the second would undo the first.
  const setBenefit = (fields: BeneficioOferta) =>
    onChange({ beneficio: stripUndefinedDeep({ ...benefit, ...fields }) });
  const select = { catalogo, firstOption: 'Seleccionar' };
  // Templates other than the three tested below show just the common fields. The combo price and
  // the discount go through Number before they are stored, so an emptied field whose text is '' is
  // kept as 0. The product chosen for REMATAZO is written to clearedSku on the draft itself, not
  // into the benefit like the products of a combo.
  return (
    <>
      <h3>Configuración del Plan</h3>
      <div className={styles.banner} style={templateColors(template)}>
        <TemplateLine template={template} />
      </div>
      <div className="form-grid">
        <TextField
          label="Nombre del Plan *"
          placeholder="Ej: Promo Navidad 2024"
          value={draft.nombre}
          onChange={(nombre) => onChange({ nombre })}
        />
        <PeriodField
          label="Fecha Inicio"
          start={draft.fecha_inicio}
          end={draft.fecha_fin}
          onChangeStart={(fecha_inicio) => onChange({ fecha_inicio })}
          onChangeEnd={(fecha_fin) => onChange({ fecha_fin })}
        />
      </div>
      <TextField
        label="Descripción"
        rows={3}
        placeholder="Detalla el objetivo y alcance de esta acción"
        value={draft.descripcion}
        onChange={(descripcion) => onChange({ descripcion })}
      />
      {template.id === 'DOCENA_13' && (
        <DozenPanel benefit={benefit} onChange={setBenefit} catalogo={catalogo} />
      )}
      {template.id === 'COMBO_CANDADO' && (
        <section className={dialog.box}>
          <h4>Configuración de Combo</h4>
          <div className={dialog.columns}>
            <ProductSelect
              {...select}
              label="Producto Líder"
              value={benefit.sku_lider}
              onChange={(sku_lider) => setBenefit({ sku_lider })}
            />
            <ProductSelect
              {...select}
              label="Producto Hueso"
              value={benefit.sku_hueso}
              onChange={(sku_hueso) => setBenefit({ sku_hueso })}
            />
            <FigureField
              label="Precio Combo"
              placeholder="Precio"
              value={Number(benefit.precio_combo ?? 0)}
              onChange={(pesos) => setBenefit({ precio_combo: Number(pesos) })}
            />
          </div>
        </section>
      )}
      {template.id === 'REMATAZO' && (
        <section className={dialog.box}>
          <h4>Configuración de Descuento</h4>
          <div className={dialog.columns}>
            <FigureField
              label="Descuento Agresivo (%)"
              kind="percent"
              value={benefit.descuento_agresivo}
              onChange={(percent) => setBenefit({ descuento_agresivo: Number(percent) })}
            />
            <ProductSelect
              catalogo={catalogo}
              label="Productos Aplicables"
              firstOption="Todos los productos"
              value={draft.clearedSku}
              onChange={(clearedSku) => onChange({ clearedSku })}
            />
          </div>
        </section>
      )}
    </>
  );
}
