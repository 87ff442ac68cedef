/*
 * Shows one tab per kind of document and picks what goes under it: an editable list of ranges for
 * orders and manifests, or the fiscal resolutions panel for the two electronic documents. Order
 * ranges come in as props with their own save function, while manifest ranges are read and saved
 * here. Both range tabs pass through the same `RangeList` and share one draft for the new range,
 * which lives in this component.
 */
import { useState } from 'react';
import { getAlegraIntegration } from '@/accounting/electronic-invoicing/alegraServices';
import { FiscalResolutionsPanel } from '@/accounting/electronic-invoicing/FiscalResolutionsPanel';
import type { SaveShared } from '@/controls/app/handlerTypes';
import { LoadFailure } from '@/controls/LoadFailure';
import { LoadingRows } from '@/controls/LoadingRows';
import { TabMenu } from '@/controls/TabMenu';
import { useRead } from '@/controls/useRead';
import type { Numeracion } from '@/core/records/numeracion';
import { useIsMobile } from '@/core/viewport/viewportStore';
import {
  getManifestNumberings,
  saveManifestNumberings,
} from '@/dispatch/manifests/manifestNumberings';
import { alertAfter } from '@/settings/alertAfter';
import { BLANK_RANGE } from '@/settings/numbering/numberingRules';
import { RangeList } from '@/settings/numbering/RangeList';

export interface NumberingViewProps {
  numeraciones: Numeracion[];
  setNumeraciones: SaveShared<Numeracion[]>;
  /** "" when the company's NIT isn't valid. */
  companyId: string;
  /** Shows the two tabs with the fiscal resolutions. */
  puedeConfigurarAlegra: boolean;
}

/**
 * A `focus` of null marks a tab whose ranges are edited here. A text sends the tab to the fiscal
 * panel, which gets it as `enfoque`, and hides the tab from users who can't configure that
 * integration.
 */
const TABS = [
  { id: 'REMISIONES', label: 'Remisiones', title: 'Numeración de remisiones', focus: null },
  {
    id: 'FACTURA_ELECTRONICA',
    label: 'Factura electrónica',
    title: 'Factura electrónica',
    focus: 'FACTURA',
  },
  {
    id: 'DOCUMENTO_SOPORTE',
    label: 'Documento soporte',
    title: 'Documento soporte',
    focus: 'SOPORTE',
  },
  { id: 'MANIFIESTOS', label: 'Manifiestos', title: 'Numeración de Manifiestos', focus: null },
] as const;

/** Numbering ranges of orders and of delivery manifests. */
export function NumberingView(props: NumberingViewProps) {
  const { numeraciones, setNumeraciones, companyId, puedeConfigurarAlegra } = props;
  const [tabId, setTabId] = useState<(typeof TABS)[number]['id']>('REMISIONES');
  // Kept here and not in `RangeList`, which is mounted anew when the tab changes.
  const [draft, setDraft] = useState(BLANK_RANGE);
  const isPhone = useIsMobile(768);
  const manifests = useRead('manifests', getManifestNumberings);
  // The key is null when the company id is empty or the user can't configure the integration;
  // otherwise it is the company id.
  const link = useRead(
    companyId && puedeConfigurarAlegra ? companyId : null,
    () => getAlegraIntegration(companyId),
    {
      onFailure: alertAfter('No fue posible consultar las resoluciones fiscales'),
    },
  );
  const tabs = TABS.filter(({ focus }) => puedeConfigurarAlegra || !focus);
  // If the permission goes away while a fiscal tab is open, that tab is no longer in `tabs` and
  // the view falls back to the orders tab.
  const tab = tabs.find(({ id }) => id === tabId) ?? TABS[0];

  const saveManifests = async (ranges: Numeracion[]) => {
    // The list on screen becomes what the service returned, not what was sent. A rejection skips
    // the change and reaches `RangeList`, which shows the alert.
    const stored = await saveManifestNumberings(ranges);
    manifests.change(() => stored);
  };

  const content = () => {
    if (tab.focus) {
      // Placeholder rows appear only while there is no data yet, so a later reload leaves the
      // panel and anything typed in it in place.
      if (link.isLoading && link.data === undefined) return <LoadingRows rows={2} />;
      // After an update the panel's new configuration replaces the one read. With nothing read so
      // far there is nothing to replace, so the read is tried again.
      return (
        <FiscalResolutionsPanel
          companyId={companyId}
          configuracion={link.data}
          puedeConfigurar={puedeConfigurarAlegra}
          onConfiguracionActualizada={(next) =>
            link.data === undefined ? link.retry() : link.change(() => next)
          }
          enfoque={tab.focus}
        />
      );
    }
    const forManifests = tab.id === 'MANIFIESTOS';
    const ranges = forManifests ? manifests.data : numeraciones;
    // `numeraciones` is a required list, so a missing one means the manifests haven't arrived or
    // have failed. An empty list passes this check and is shown as such.
    if (!ranges) {
      return manifests.failure ? (
        <LoadFailure
          message="No se pudieron cargar las numeraciones de manifiestos."
          onRetry={manifests.retry}
        />
      ) : (
        <LoadingRows />
      );
    }
    // The `key` gives each tab its own `RangeList`, so a range being edited under one tab doesn't
    // stay open under the other.
    return (
      <RangeList
        key={tab.id}
        ranges={ranges}
        saveRanges={forManifests ? saveManifests : setNumeraciones}
        forManifests={forManifests}
        draft={draft}
        setDraft={setDraft}
      />
    );
  };

  return (
    <div className="layout-section">
      {isPhone ? null : (
        <div className="layout-stack-sm">
          <h2 className="card-title">{tab.title}</h2>
          <p className="muted">
            Administra consecutivos activos y rangos disponibles para cada tipo de documento.
          </p>
        </div>
      )}
      <TabMenu
        label="Tipo de documento"
        tabs={tabs}
        active={tab.id}
        onSelect={(id) => {
          setTabId(id);
          // Both range tabs write to the same draft. Blanking it on entry keeps a prefix typed for
          // orders from turning up in the manifests form.
          if (id === 'REMISIONES' || id === 'MANIFIESTOS') setDraft(BLANK_RANGE);
        }}
      />
      {content()}
    </div>
  );
}
