// Values of an installation whose configuration documents are missing or not read yet.

import type { EstadoPedido } from '@/core/records/estadoPedido';
import type { TipoOferta } from '@/core/records/offerTypes';
import type { RemuneracionRule } from '@/core/records/remuneracionRule';
import type { AjustesApp, FormatoImpresion } from '@/core/records/settingsRecord';
import logoUrl from '@/shell/app/appLogo.svg';

const LETTER: FormatoImpresion = {
  showLogo: true,
  showCompanyName: true,
  showCompanyNit: true,
  showCompanyAddress: true,
  showCompanyPhone: true,
  showOrderId: true,
  showDateTime: true,
  showClientName: true,
  showClientId: true,
  showClientAddress: true,
  showClientPhone: true,
  showSku: true,
  showTags: true,
  showUnitPrice: true,
  showPresentation: true,
  showEmpaque: true,
  fontHeader: 'medium',
  fontBody: 'small',
  fontFooter: 'small',
  alignHeader: 'right',
  alignFooter: 'center',
};

/** 80 mm of paper leave no room for what the customer knows already. */
const RECEIPT: FormatoImpresion = {
  ...LETTER,
  showLogo: false,
  showCompanyAddress: false,
  showCompanyPhone: false,
  showClientId: false,
  showSku: false,
  alignHeader: 'center',
};

export const DEFAULT_APP_SETTINGS: AjustesApp = {
  logoUrl,
  companyName: 'Quorvel App',
  companyNit: '900.000.000-0',
  companyAddress: 'Dirección Principal',
  companyPhone: '300 000 0000',
  defaultPrintFormat: '80mm',
  printSettings: {
    title: 'Factura de Venta',
    footerText: 'Gracias por su compra',
    showSeller: true,
    showComments: true,
    receipt: RECEIPT,
    letter: LETTER,
  },
};

export const DEFAULT_ORDER_STATUSES: readonly EstadoPedido[] = [
  { id: 's-fact', nombre: 'FACTURADO', action: 'SUBTRACT' },
  { id: 's-anul', nombre: 'ANULADO', action: 'ADD' },
  { id: 's-esp', nombre: 'EN ESPERA', action: 'NONE' },
  { id: 's-env', nombre: 'ENVIADO', action: 'NONE' },
  { id: 's-trans', nombre: 'EN TRÁNSITO', action: 'NONE' },
  { id: 's-rev', nombre: 'REVISIÓN', action: 'NONE' },
];

export const DEFAULT_OFFER_TYPES: readonly TipoOferta[] = [
  {
    id: 'DESC_PROD',
    nombre: 'Descuento en Producto',
    descripcion: 'Desc. directo en SKU',
    requiere_sku: true,
    limite_uso_cliente: 1,
    combinable_con: 'NINGUNA',
    minimo_pedido: 0,
    regla_avanzada_texto: '{}',
  },
  {
    id: 'COMBO_2X1',
    nombre: 'Combo 2x1',
    descripcion: 'Combos de promoción',
    requiere_sku: true,
    limite_uso_cliente: 0,
    combinable_con: 'TODAS',
    minimo_pedido: 0,
    regla_avanzada_texto: '{}',
  },
  {
    id: 'GIFTS',
    nombre: 'Regalo',
    descripcion: 'Artículo gratuito',
    requiere_sku: false,
    limite_uso_cliente: 1,
    combinable_con: 'TODAS',
    minimo_pedido: 0,
    regla_avanzada_texto: '{}',
  },
];

const PAY_RULE = { salesCommissionRate: 0, visitBonus: 0, salesQuota: 0, commissionTiers: [] };

export const DEFAULT_REMUNERATION_RULES: readonly RemuneracionRule[] = [
  { ...PAY_RULE, roleId: 'vendedor', baseSalary: 2_500_000, salesCommissionRate: 0.05 },
  { ...PAY_RULE, roleId: 'mercaderista', baseSalary: 2_000_000, visitBonus: 10_000 },
  { ...PAY_RULE, roleId: 'administrador', baseSalary: 3_000_000 },
];
