/** Quick choices for the label on the invoice line. */
export const INVOICE_LABEL_PRESETS = [
  'OFERTA ESPECIAL',
  '2X1',
  'LIQUIDACION',
  'NUEVO',
  'HOT SALE',
] as const;
