/** A failure whose sentence says it all: it is shown without "Error al guardar…" before it. */
export class PurchaseNotice extends Error {}
