import { Check, Download, ListChecks, Upload } from 'lucide-react';
import { type ChangeEvent, useRef } from 'react';
import { NumberField } from '@/controls/NumberField';
import type { ListaPrecios } from '@/core/records/maestroItem';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { marginOfList, type TypedMargins } from '@/products/margins/repricing';
import type { MarginRights } from '@/products/margins/useMarginRights';
import styles from './ProfitabilityView.module.css';

interface MarginSettingsProps {
  priceLists: ListaPrecios[];
  rights: MarginRights;
  margins: TypedMargins;
  onMargin(list: ListaPrecios, margin: number): void;
  keepsPrices: boolean;
  onKeepsPrices(keepsPrices: boolean): void;
  /** Products that would be repriced now. */
  targets: number;
  isBusy: boolean;
  onReprice(): void;
  onExport(): void;
  onImport(file: File): void;
  onConfigureLists(): void;
}

export function MarginSettings(props: MarginSettingsProps) {
  const { priceLists, rights, margins, targets, isBusy } = props;
  const isMobile = useIsMobile();
  return (
    <section className="card" aria-label="Configuración de Márgenes">
      <header className={`card-header ${styles.tools}`}>
        <h2 className="card-title">Configuración de Márgenes</h2>
        <WorkbookTools {...props} isMobile={isMobile} />
      </header>
      {rights.canEditPrices ? (
        <div className={`card-content ${styles.settings}`}>
          <div className={styles.margins}>
            {priceLists.map((list) => (
              <label key={list.id} className="field">
                <span>{`${list.nombre.toUpperCase()} (%)`}</span>
                <NumberField
                  kind="percent"
                  value={marginOfList(margins, list) || ''}
                  disabled={isBusy}
                  onChange={(percent) => props.onMargin(list, Number(percent))}
                />
              </label>
            ))}
          </div>
          <SmartModeSwitch
            isOn={props.keepsPrices}
            isMobile={isMobile}
            onChange={props.onKeepsPrices}
          />
          <button
            className="btn primary"
            type="button"
            disabled={isBusy}
            onClick={() => props.onReprice()}
          >
            {isMobile ? <Check aria-hidden="true" /> : null}
            {isBusy ? (
              'Procesando...'
            ) : (
              <>
                APLICAR MARGEN A <span className={styles.count}>{targets}</span>
              </>
            )}
          </button>
        </div>
      ) : null}
    </section>
  );
}

function WorkbookTools(props: MarginSettingsProps & { isMobile: boolean }) {
  const { rights, isBusy, isMobile } = props;
  const fileField = useRef<HTMLInputElement>(null);

  const takeFile = ({ target }: ChangeEvent<HTMLInputElement>) => {
    const file = target.files?.[0];
    // The same file can be chosen again.
    target.value = '';
    if (file) props.onImport(file);
  };

  return (
    <>
      {rights.canExport ? (
        <button className="btn small" type="button" disabled={isBusy} onClick={props.onExport}>
          <Download aria-hidden="true" />
          {isMobile ? 'Exportar' : 'Exportar Excel'}
        </button>
      ) : null}
      {rights.canImportPrices || rights.canImportCosts ? (
        <>
          <button
            className="btn small"
            type="button"
            title="Subir el mismo Excel exportado para actualizar costos y precios"
            disabled={isBusy}
            onClick={() => fileField.current?.click()}
          >
            <Upload aria-hidden="true" />
            {isMobile ? 'Importar' : 'Importar Excel'}
          </button>
          <input ref={fileField} type="file" accept=".xlsx,.xls" hidden onChange={takeFile} />
        </>
      ) : null}
      {rights.canConfigureLists ? (
        <button className="btn small" type="button" onClick={props.onConfigureLists}>
          <ListChecks aria-hidden="true" />
          {isMobile ? 'Listas' : 'Configurar Listas'}
        </button>
      ) : null}
    </>
  );
}

interface SmartModeSwitchProps {
  isOn: boolean;
  isMobile: boolean;
  onChange(isOn: boolean): void;
}

function SmartModeSwitch({ isOn, isMobile, onChange }: SmartModeSwitchProps) {
  const effect = isMobile
    ? ['Recalcula precio exacto', 'Conserva el precio publicado']
    : ['Recalcula el precio', 'Conserva el precio actual'];
  return (
    <button
      className={styles.smartMode}
      type="button"
      role="switch"
      aria-checked={isOn}
      onClick={() => onChange(!isOn)}
    >
      <span className={styles.slider} aria-hidden="true" />
      <b>{isMobile ? 'MODO INTELIGENTE' : 'Modo Inteligente'}</b>
      <small>
        {isMobile ? `${isOn ? 'Activo' : 'Inactivo'} · ` : ''}
        {effect[Number(isOn)]}
      </small>
    </button>
  );
}
