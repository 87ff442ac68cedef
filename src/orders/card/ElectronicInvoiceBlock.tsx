import { QRCodeSVG } from 'qrcode.react';
import styles from '@/orders/card/ElectronicInvoiceBlock.module.css';
import { buildVerificationLink, type DocumentoElectronico } from '@/orders/card/electronicInvoice';

export interface ElectronicInvoiceBlockProps {
  invoice: DocumentoElectronico;
  date: string;
  isNarrow: boolean;
}

/** What the tax authority knows the invoice by, and the code that opens it there. */
export function ElectronicInvoiceBlock({ invoice, date, isNarrow }: ElectronicInvoiceBlockProps) {
  const link = buildVerificationLink(invoice.cufe);
  const facts: [string, string | undefined][] = [
    ['Moneda:', invoice.moneda || 'COP'],
    ['Generado:', date],
    ['Tipo de operación:', invoice.tipoOperacion || 'Estándar'],
    ['Forma de pago:', invoice.formaPago || 'Contado'],
    ['Medio de pago:', invoice.medioPago || 'Efectivo'],
    ['Documento origen:', invoice.remision],
    ['Proveedor tecnológico:', invoice.proveedorTecnologico || 'Alegra'],
    ['CUFE:', invoice.cufe],
  ];
  return (
    <section className={styles.block} aria-label="Factura electrónica">
      <a
        href={link}
        target="_blank"
        rel="noopener noreferrer"
        aria-label="Verificar factura electrónica en la DIAN"
        title="Verificar en la DIAN"
      >
        <QRCodeSVG
          value={link}
          level="M"
          size={isNarrow ? 66 : 82}
          fgColor="#0f172a"
          bgColor="#ffffff"
        />
      </a>
      <div>
        <dl>
          {facts.map(([name, value]) => (
            <div key={name}>
              <dt>{name}</dt> <dd>{value}</dd>
            </div>
          ))}
        </dl>
        <a href={link} target="_blank" rel="noopener noreferrer">
          Verificar en la DIAN
        </a>
      </div>
    </section>
  );
}
