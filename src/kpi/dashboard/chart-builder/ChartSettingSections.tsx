/*
 * Draws four groups of the chart builder's settings: title and type, line look, scope and size,
 * and the places where the chart appears. The sections keep no state of their own. They read their
 * values from the `form` they are given and report an edit by calling `change` with the edited
 * field alone. The owner of the form merges that field and renders again, which brings the new
 * value back into the control. The line section reads through `lineLookOf`, so its sliders may
 * show a different number from the one the form holds.
 */
import shared from '@/kpi/dashboard/builder/builder.module.css';
import {
  ButtonChoice,
  type Choice,
  Group,
  SelectField,
  Slider,
  TextField,
  Tick,
} from '@/kpi/dashboard/builder/builderFields';
import { CustomRangeField } from '@/kpi/dashboard/builder/CustomRangeField';
import { type ChartSectionProps, lineLookOf } from '@/kpi/dashboard/chart-builder/kpiChartForm';
import { chartTypeIcons } from '@/kpi/dashboard/definitions/chartTypeIcons';
import type { KpiGridSpan } from '@/kpi/dashboard/definitions/gridSpan';
import {
  KPI_CHART_SIZES,
  KPI_CHART_TYPES,
  KPI_PERIODS,
} from '@/kpi/dashboard/definitions/kpiLooks';

/**
 * A type whose id has no entry in `chartTypeIcons` gets an undefined icon.
 */
const TYPES = KPI_CHART_TYPES.map((type) => ({ ...type, icon: chartTypeIcons[type.id] }));
/**
 * The types whose sketches read the line look; for another type the line section is not drawn.
 */
const LINE_TYPES = ['LINE', 'AREA', 'SPLINE_PRO'];
/**
 * 15 has to stay among them, because `normalizeChartDefinition` falls back to it when a chart has
 * no limit or a limit of 0.
 */
const ITEM_LIMITS = [5, 10, 15, 20, 30, 50, 100, 150].map((id) => ({ id, label: `${id} items` }));

const WIDTHS: readonly Choice<KpiGridSpan>[] = [
  { id: 1, label: '1 Col' },
  { id: 2, label: '2 Cols' },
  { id: 3, label: '3 Cols' },
  { id: 4, label: '4 Cols' },
];

/**
 * `as const` keeps the field names as literals, so that `form[field]` is known to be a boolean.
 * The last entry works the other way round: ticking it hides the chart.
 */
const PLACES = [
  ['showInChartsView', 'Vista Charts'],
  ['showInDashboard', 'Vista Global'],
  ['showInInicio', 'Vista Inicio'],
  ['showInVendedorProfile', 'Mi Desempeño'],
  ['showInClientView', 'Vista Cliente'],
  ['showInProviderView', 'Vista Proveedor'],
  ['showInVentasView', 'Vista Ventas'],
  ['hideOnMobile', 'Ocultar en móvil'],
] as const;

/**
 * Shared by the interactive menu and the detail panel. A chart without a stored mode opens with
 * AUTO.
 */
const SHOWING = [
  { id: 'AUTO', label: 'Auto (solo en KPI Charts)' },
  { id: 'SHOW', label: 'Mostrar siempre' },
  { id: 'HIDE', label: 'Ocultar siempre' },
];

export function ChartTypeSection({ form, change }: ChartSectionProps) {
  return (
    <>
      <TextField
        label="Título del Chart"
        placeholder="Ej: Ventas Mensuales 2024"
        value={form.label}
        onChange={(label) => change({ label })}
      />
      <ButtonChoice
        label="Tipo de Gráfico"
        choices={TYPES}
        value={form.chartDisplayType}
        onChange={(chartDisplayType) => change({ chartDisplayType })}
      />
    </>
  );
}

export function ChartLineSection({ form, change }: ChartSectionProps) {
  // Leaving the section out does not clear its fields: they are still saved, and come back when a
  // line type is chosen again.
  if (!LINE_TYPES.includes(form.chartDisplayType)) return null;
  // The sliders show limited values, but a move writes to the form itself. A stored width of 20
  // stands at 10 and remains 20 in the form until that slider is moved. The ranges below repeat
  // the limits in `lineLookOf` (1 to 10, 0.8 to 6, 10 to 100), so both have to change together.
  const line = lineLookOf(form);
  return (
    <Group label="Estilo de Línea y Fondo">
      <div className={shared.pair}>
        <Tick
          label="Puntos"
          value={line.points}
          onChange={(showLinePoints) => change({ showLinePoints })}
        />
        <Tick
          label="Fondo"
          value={line.fill}
          onChange={(showLineFill) => change({ showLineFill })}
        />
      </div>
      <Slider
        label={`Grosor Línea: ${line.width.toFixed(1)}`}
        min={1}
        max={10}
        step={0.2}
        value={line.width}
        onChange={(lineStrokeWidth) => change({ lineStrokeWidth })}
      />
      <Slider
        label={`Borde Puntos: ${line.pointBorder.toFixed(1)}`}
        min={0.8}
        max={6}
        step={0.2}
        disabled={!line.points}
        value={line.pointBorder}
        onChange={(pointStrokeWidth) => change({ pointStrokeWidth })}
      />
      <Slider
        label={`Tamaño Fondo: ${Math.round(line.fillSize)}%`}
        min={10}
        max={100}
        step={5}
        disabled={!line.fill}
        value={line.fillSize}
        onChange={(lineFillSize) => change({ lineFillSize })}
      />
    </Group>
  );
}

/** How much the chart shows, and how large. */
export function ChartScopeSection({
  form,
  change,
  listsItems,
}: ChartSectionProps & { listsItems: boolean }) {
  // `listsItems` follows the category picked in the builder. Hiding the choice does not reset
  // `chartItemsLimit`, and picking another period changes `period` alone, without touching the
  // custom dates.
  return (
    <>
      {listsItems && (
        <SelectField
          label="Cantidad Inicial de Items"
          hint="El usuario puede ajustar con filtros Top/Bot en el view"
          choices={ITEM_LIMITS}
          value={form.chartItemsLimit}
          onChange={(chartItemsLimit) => change({ chartItemsLimit })}
        />
      )}
      <SelectField
        label="Periodo de Datos"
        choices={KPI_PERIODS}
        value={form.period}
        onChange={(period) => change({ period })}
      />
      {form.period === 'CUSTOM' && <CustomRangeField form={form} change={change} />}
      <ButtonChoice
        label="Ancho del Chart"
        choices={WIDTHS}
        value={form.gridSpan}
        onChange={(gridSpan) => change({ gridSpan })}
      />
      <ButtonChoice
        label="Tamaño de Gráfico"
        hint="Escala visual del gráfico y textos dentro de la tarjeta."
        choices={KPI_CHART_SIZES}
        value={form.chartSize}
        onChange={(chartSize) => change({ chartSize })}
      />
    </>
  );
}

/**
 * Each tick sends one flag under its computed key, so a chart can appear in several places or in
 * none.
 */
export function ChartPlacesSection({ form, change }: ChartSectionProps) {
  return (
    <>
      <Group label="¿Dónde mostrar?">
        <div className={shared.pair}>
          {PLACES.map(([field, label]) => (
            <Tick
              key={field}
              label={label}
              value={form[field]}
              onChange={(on) => change({ [field]: on })}
            />
          ))}
        </div>
      </Group>
      <SelectField
        label="Menú Interactivo"
        hint="Controla el gráfico: Barras, Horizontal, Línea, Área, Donut, Spline, Pareto, Mosaico, Lollipop y Treemap para cualquier métrica."
        choices={SHOWING}
        value={form.chartControlsMode}
        onChange={(chartControlsMode) => change({ chartControlsMode })}
      />
      <SelectField
        label="Panel de Detalle"
        hint="Controla el panel inferior de detalle al seleccionar barras/productos."
        choices={SHOWING}
        value={form.chartDetailMode}
        onChange={(chartDetailMode) => change({ chartDetailMode })}
      />
    </>
  );
}
