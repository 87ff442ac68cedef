/** Prices in whole pesos under the lower-case names "ibague", "tolima" and "huila"; some may be missing. */
export type PriceByList = Record<string, number>;

export interface DozenProduct {
  sku_lider: string;
  sku_bonificado: string;
  cada_unidades: number;
  bonificacion_cantidad: number;
}

export interface ComboProduct {
  sku: string;
  /** Units in one combo, at least 1. */
  cantidad: number;
}

export interface VolumeTier {
  /** Units from which the discount holds; levels are stored unsorted. */
  cantidad: number;
  /** Percent. */
  descuento: number;
}

/**
 * Parameters of a plan's mechanics, map `beneficio` of a document of `ofertas`.
 * The plan's mechanics family decides which keys count; keys of other families may stand beside them.
 */
export interface BeneficioOferta {
  // Bonus dozen. Without `modo_aplicacion`: one lead product.
  modo_aplicacion?: 'independiente' | 'suma';
  sku_lider?: string;
  sku_bonificado?: string;
  cada_unidades?: number;
  bonificacion_cantidad?: number;
  /** Mode "independiente". */
  productos_config?: DozenProduct[];
  /** Mode "suma". */
  skus_lider?: string[];

  // Combo.
  /** Absent = "precio_fijo". */
  modo_combo?: 'precio_fijo' | 'descuento';
  productos_combo?: ComboProduct[];
  /** A single number is the price for every list. */
  precio_combo?: number | PriceByList;
  /** Percent. */
  descuento_combo?: number;
  /** Companion of `sku_lider` in a "COMBO_CANDADO" plan. */
  sku_hueso?: string;

  // Volume ladder.
  tiers?: VolumeTier[];

  // Clearance.
  motivo_remate?: string;
  /** Percent. */
  descuento_agresivo?: number;
  skus_remate?: string[];

  // Exhibition.
  tipo_exhibicion?: string;
  metros_cuadrados?: number;
  /** Units of product. */
  bonificacion_exhibicion?: number;

  // Micro display.
  tipo_display?: string;
  /** Pesos. */
  inversion_maxima?: number;

  // Shelf space.
  ubicacion_requerida?: string;
  /** Units a month. */
  bonificacion_mensual?: number;
  periodo_exclusividad_meses?: number;

  // Shop front.
  /** Pesos. */
  inversion_branding?: number;
  periodo_contrato_meses?: number;

  // In-store activation.
  tipo_activacion?: string;
  recursos_necesarios?: string;

  // Seasonal kit.
  temporada?: string;
  precio_kit?: number | PriceByList;
  skus_kit?: string[];

  // Shop assistant's incentive.
  /** Pesos. */
  monto_incentivo?: number;
  meta_unidades?: number;

  // Impulse sale.
  /** Pesos. */
  precio_maximo_producto?: number;

  // Loyalty.
  compras_requeridas?: number;
  /** Pesos. */
  monto_minimo_compra?: number;
  beneficio_acumulado?: string;

  // Early bird.
  /** "HH:mm". */
  hora_limite?: string;
  /** Percent. */
  beneficio_porcentaje?: number;

  // Portfolio shield.
  marcas_concentrar?: string[];
  /** Percent. */
  porcentaje_objetivo?: number;

  // Recovery of clients.
  dias_sin_compra?: number;
  /** Percent. */
  descuento_reactivacion?: number;
  oferta_reactivacion?: string;
}

/** Sets one parameter of the benefit being edited; undefined removes the key. */
export type UpdateBenefit = <K extends keyof BeneficioOferta>(
  key: K,
  value: BeneficioOferta[K] | undefined,
) => void;
