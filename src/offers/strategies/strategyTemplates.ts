/**
 * Defines the catalogue of strategy templates from which the wizard makes plans, along with the
 * types that describe it. A chosen template travels through the wizard steps: its id selects the
 * starting values and the configuration panel, and its approval flag controls a notice in the
 * review. The same id is searched for family words by getStrategyFamily, so renaming one can
 * change its panel, its starting values and its guidance text together. The entries stand group by
 * group, in the same order as strategyGroupHeadings, and a new one belongs beside its group.
 */
export type StrategyGroupId = 'LIQUIDEZ' | 'VISIBILIDAD' | 'ROTACION' | 'FIDELIZACION';

/**
 * A closed set, so a template with a misspelt channel does not compile.
 */
export type ExecutionChannel =
  'FACTURACION' | 'DIGITAL' | 'EXHIBICION' | 'EVENTO_BTL' | 'INSTITUCIONAL';

/** Thresholds that describe when a strategy fits. */
export interface StrategyTriggers {
  /**
   * Lower bound on stock; DOCENA_13 asks for 50 and REMATAZO for 20.
   */
  stock_min?: number;
  /**
   * Margin as a fraction, not a percentage: 0.25 means 25 per cent.
   */
  margen_min?: number;
  /**
   * Days without a sale of the product, as opposed to the client's inactivity below; REMATAZO uses
   * 60.
   */
  dias_sin_venta?: number;
  /**
   * The one upper bound among these fields: PLAN_SEMILLA fits tickets up to 50000, so a larger
   * number widens the match.
   */
  ticket_max?: number;
  /**
   * Lower bound on how often a client buys; PLAN_SEMILLA pairs 8 with its ticket limit, which
   * together describe small but frequent orders.
   */
  frecuencia_min?: number;
  /**
   * Days a client has gone without buying: PASAPORTE starts at 60, BARRIDO at 180.
   */
  dias_inactividad_min?: number;
}

/** A commercial strategy template; a constant of the application, not a document. */
export interface EstrategiaComercial {
  /** Upper case with underscores; the `tipo` or `estrategia_id` of the plans made from it. */
  id: string;
  /**
   * Display text. The configuration step branches on the id, so rewording this does not change
   * which panel opens.
   */
  nombre: string;
  /**
   * Has to be one of the four ids, which guarantees a style in strategyGroupStyles.
   */
  grupo: StrategyGroupId;
  descripcion: string;
  canal_ejecucion: ExecutionChannel;
  /** A name that StrategyIcon draws. */
  icon: string;
  /** Background, "#RRGGBB". */
  color: string;
  /** Text and icon on `color`. */
  textColor: string;
  /**
   * Left out where a template sets no thresholds, as in COMBO_CANDADO, so a reader has to allow
   * for undefined as well as for single missing fields.
   */
  triggers?: StrategyTriggers;
  /**
   * When true, ReviewStep shows the management approval notice. It does not hold back the wizard's
   * final button.
   */
  requiere_aprobacion: boolean;
}

/** In display order. */
export const commercialStrategyTemplates: readonly EstrategiaComercial[] = [
  {
    id: 'DOCENA_13',
    nombre: 'Docena del 13',
    grupo: 'LIQUIDEZ',
    descripcion: 'Bonificación en producto',
    canal_ejecucion: 'FACTURACION',
    icon: 'gift',
    color: '#10B981',
    textColor: '#FFFFFF',
    triggers: { stock_min: 50, margen_min: 0.25 },
    requiere_aprobacion: false,
  },
  {
    id: 'COMBO_CANDADO',
    nombre: 'Combo Candado',
    grupo: 'LIQUIDEZ',
    descripcion: 'Líder más producto lento',
    canal_ejecucion: 'FACTURACION',
    icon: 'lock',
    color: '#0EA5E9',
    textColor: '#FFFFFF',
    requiere_aprobacion: false,
  },
  {
    id: 'ESCALERA_VOL',
    nombre: 'Escalera Volumen',
    grupo: 'LIQUIDEZ',
    descripcion: 'Precios según cantidad',
    canal_ejecucion: 'FACTURACION',
    icon: 'layers',
    color: '#06B6D4',
    textColor: '#FFFFFF',
    requiere_aprobacion: false,
  },
  {
    id: 'REMATAZO',
    nombre: 'Rematazo Flash',
    grupo: 'LIQUIDEZ',
    descripcion: 'Liquidación urgente',
    canal_ejecucion: 'DIGITAL',
    icon: 'zap',
    color: '#14B8A6',
    textColor: '#FFFFFF',
    triggers: { dias_sin_venta: 60, stock_min: 20 },
    requiere_aprobacion: true,
  },
  {
    id: 'ARRIENDO_ESP',
    nombre: 'Arriendo Espacio',
    grupo: 'VISIBILIDAD',
    descripcion: 'Bonificación por ubicación',
    canal_ejecucion: 'EXHIBICION',
    icon: 'store',
    color: '#8B5CF6',
    textColor: '#FFFFFF',
    requiere_aprobacion: false,
  },
  {
    id: 'PLAN_SEMILLA',
    nombre: 'Plan Semilla',
    grupo: 'VISIBILIDAD',
    descripcion: 'Exhibidores pequeños',
    canal_ejecucion: 'EXHIBICION',
    icon: 'box',
    color: '#A855F7',
    textColor: '#FFFFFF',
    triggers: { ticket_max: 50000, frecuencia_min: 8 },
    requiere_aprobacion: false,
  },
  {
    id: 'OP_FACHADA',
    nombre: 'Operación Fachada',
    grupo: 'VISIBILIDAD',
    descripcion: 'Marca en la fachada',
    canal_ejecucion: 'EXHIBICION',
    icon: 'paint',
    color: '#D946EF',
    textColor: '#FFFFFF',
    requiere_aprobacion: true,
  },
  {
    id: 'TOMA_BARRIO',
    nombre: 'Toma de Barrio',
    grupo: 'ROTACION',
    descripcion: 'Evento en la calle',
    canal_ejecucion: 'EVENTO_BTL',
    icon: 'megaphone',
    color: '#F97316',
    textColor: '#FFFFFF',
    requiere_aprobacion: true,
  },
  {
    id: 'KIT_PRO',
    nombre: 'Kit Profesional',
    grupo: 'ROTACION',
    descripcion: 'Surtido para peluquerías',
    canal_ejecucion: 'INSTITUCIONAL',
    icon: 'scissors',
    color: '#FB923C',
    textColor: '#FFFFFF',
    requiere_aprobacion: false,
  },
  {
    id: 'BILLETE_PREM',
    nombre: 'Billete Premium',
    grupo: 'ROTACION',
    descripcion: 'Incentivo al dependiente',
    canal_ejecucion: 'FACTURACION',
    icon: 'banknote',
    color: '#FBBF24',
    textColor: '#000000',
    requiere_aprobacion: false,
  },
  {
    id: 'TIRA_IMPULSO',
    nombre: 'Tira Impulso',
    grupo: 'ROTACION',
    descripcion: 'Productos en la caja',
    canal_ejecucion: 'EXHIBICION',
    icon: 'shopping-cart',
    color: '#F59E0B',
    textColor: '#FFFFFF',
    requiere_aprobacion: false,
  },
  {
    id: 'PASAPORTE',
    nombre: 'Pasaporte Compras',
    grupo: 'FIDELIZACION',
    descripcion: 'Juego de compras acumuladas',
    canal_ejecucion: 'FACTURACION',
    icon: 'trophy',
    color: '#EC4899',
    textColor: '#FFFFFF',
    triggers: { dias_inactividad_min: 60 },
    requiere_aprobacion: false,
  },
  {
    id: 'MADRUGON',
    nombre: 'El Madrugón',
    grupo: 'FIDELIZACION',
    descripcion: 'Oferta por franja horaria',
    canal_ejecucion: 'FACTURACION',
    icon: 'sunrise',
    color: '#F43F5E',
    textColor: '#FFFFFF',
    requiere_aprobacion: false,
  },
  {
    id: 'BLINDAJE',
    nombre: 'Blindaje',
    grupo: 'FIDELIZACION',
    descripcion: 'Exclusividad de marca',
    canal_ejecucion: 'FACTURACION',
    icon: 'shield-check',
    color: '#EF4444',
    textColor: '#FFFFFF',
    requiere_aprobacion: true,
  },
  {
    id: 'BARRIDO',
    nombre: 'Barrido',
    grupo: 'FIDELIZACION',
    descripcion: 'Recuperar clientes inactivos',
    canal_ejecucion: 'FACTURACION',
    icon: 'target',
    color: '#DC2626',
    textColor: '#FFFFFF',
    triggers: { dias_inactividad_min: 180 },
    requiere_aprobacion: false,
  },
];
