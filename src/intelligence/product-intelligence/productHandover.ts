/** Scoped storage key of the SKU on which the product intelligence opens; other screens write it before they open it. */
export const PRODUCT_INTELLIGENCE_KEY = 'ip_sku';
