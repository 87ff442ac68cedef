/**
 * Supplies the fixed Spanish help content: questions with answers, starting points for a case and
 * advice on what to report. The questions can be narrowed by a search that runs over this list in
 * memory and keeps its order. A template's request type and module are copied into the form by
 * `applyTemplate`, while its other fields are left for display. All lists are read-only and
 * shared, so a caller that wants another order has to copy them.
 */
export interface SupportFaqEntry {
  id: string;
  category: string;
  title: string;
  answer: string;
}

/** Prefills a support case. */
export interface SupportCaseTemplate {
  title: string;
  description: string;
  /**
   * Goes into the form word for word and becomes the first half of a suggested subject.
   */
  requestType: string;
  /**
   * Also copied as it stands; the second half of a suggested subject.
   */
  module: string;
  badgeColor: string;
}

/**
 * The search looks at category, title and answer but not at `id`: "sync" finds nothing here,
 * although two ids contain it.
 */
export const SUPPORT_FAQ_ENTRIES: readonly SupportFaqEntry[] = [
  {
    id: 'clientes-sync',
    category: 'Clientes',
    title: 'Un cliente muestra datos viejos o incompletos',
    answer:
      'Indica el código del cliente, su vendedor y su zona o ruta. Cuenta qué campo se cambió y si tenías conexión, y adjunta una captura de antes y otra de después.',
  },
  {
    id: 'pedidos-sync',
    category: 'Pedidos',
    title: 'Un pedido no aparece o no se sincroniza',
    answer:
      'Indica número, cliente, fecha y estado del pedido. Describe los pasos exactos, el total que esperabas y el que ves, y si se hizo en celular o en computador.',
  },
  {
    id: 'rutas-mobile',
    category: 'Rutas',
    title: 'La ruta, su orden o sus clientes son distintos en el celular',
    answer:
      'Indica la fecha y el nombre de la ruta, el vendedor o mercaderista y uno o dos clientes que deberían aparecer. Adjunta una captura y di si el celular es Android o iPhone.',
  },
  {
    id: 'inventario-diff',
    category: 'Inventario',
    title: 'Las existencias o los costos no cuadran',
    answer:
      'Indica el SKU, el nombre del producto y la bodega o lista. Anota el valor que esperabas y el que ves, y si hubo un cargue o una factura de compra reciente.',
  },
  {
    id: 'kpi-data',
    category: 'KPI',
    title: 'Un indicador, Pareto o kardex está incompleto',
    answer:
      'Indica el periodo y el cliente, la ruta o la zona. Nombra pedidos o productos concretos que deberían contar y no están.',
  },
  {
    id: 'rendimiento',
    category: 'Rendimiento',
    title: 'La aplicación está lenta',
    answer:
      'Indica el equipo, si usas el navegador o la app instalada, el tipo de red, el módulo exacto y cuándo empieza la lentitud. Copiar el diagnóstico de esta pantalla ayuda a encontrar la causa.',
  },
];

/**
 * Gives a new array, so the caller may sort or change it without touching the shared list.
 */
export function searchFaqEntries(search: string): SupportFaqEntry[] {
  // Capitals and outer blanks do not count, but accents do: " KPI " finds the indicator entry,
  // while "codigo" does not find "código". An empty search gives the whole list, because every
  // text includes "".
  const wanted = search.trim().toLowerCase();
  // The whole search text has to occur within one field; words spread over title and answer do not
  // add up to a match.
  return SUPPORT_FAQ_ENTRIES.filter(({ category, title, answer }) =>
    [category, title, answer].some((text) => text.toLowerCase().includes(wanted)),
  );
}

/**
 * The second one, applied to a form without a subject, suggests "Ajuste funcional en Clientes".
 */
export const SUPPORT_CASE_TEMPLATES: readonly SupportCaseTemplate[] = [
  {
    title: 'Incidente operativo',
    description: 'Para errores funcionales, bloqueos o diferencias de informacion.',
    requestType: 'Incidente',
    module: 'Pedidos',
    badgeColor: '#dc2626',
  },
  {
    title: 'Ajuste funcional',
    description: 'Cuando la lógica existe, pero la salida no coincide con la operación.',
    requestType: 'Ajuste funcional',
    module: 'Clientes',
    badgeColor: '#2563eb',
  },
  {
    title: 'Capacitacion guiada',
    description: 'Para entrenar usuarios, explicar flujos o dejar una ruta de uso.',
    requestType: 'Capacitacion',
    module: 'Rutas',
    badgeColor: '#0f766e',
  },
];

/**
 * Advice for the reader alone: `registerSupportCase` does not hold a case against it.
 */
export const ESCALATION_CHECKLIST: readonly string[] = [
  'Confirma el módulo, fecha, cliente, ruta, pedido o producto exacto involucrado.',
  'Explica que esperabas ver y que esta mostrando hoy la app.',
  'Incluye pasos reproducibles y, si aplica, compara con un ejemplo real que si conoces.',
  'Copia el diagnóstico técnico para que el contexto del dispositivo quede amarrado al caso.',
];
