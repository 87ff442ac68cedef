/*
 * Frames one delivery manifest as a card with its title, order count, declared value and the
 * deliverer's pay. The caller fills the rest: a badge beside the title, an optional place line
 * above the figures and its own content below them.
 */
import type { ReactNode } from 'react';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import shared from '@/deliverer/home/DelivererHome.module.css';
import { Figures } from '@/deliverer/home/Figures';
import {
  formatDeviceAmount,
  manifestOrderCount,
  manifestTitle,
} from '@/deliverer/home/manifestFigures';
import { manifestPayTotal } from '@/dispatch/pay-schemes/payRules';

export interface ManifestCardProps {
  manifest: ManifiestoEntrega;
  badge: ReactNode;
  /** Where the run goes. */
  place?: ReactNode;
  /**
   * Added after the card's own classes; the empty default keeps the word "undefined" out of the
   * attribute.
   */
  className?: string;
  children: ReactNode;
}

export function ManifestCard({
  manifest,
  badge,
  place,
  className = '',
  children,
}: ManifestCardProps) {
  // Used twice, as the visible heading and as the accessible name of the article, so the two
  // cannot drift apart.
  const title = manifestTitle(manifest);
  return (
    <article className={`card ${shared.panel} ${className}`} aria-label={title}>
      <div className={shared.spread}>
        <div>
          <span className={shared.caption}>Manifiesto</span>
          <h2 className={shared.figure}>{title}</h2>
        </div>
        {badge}
      </div>
      {place}
      <Figures
        values={{
          PEDIDOS: manifestOrderCount(manifest),
          VALOR: formatDeviceAmount(manifest.totalValorDeclarado),
          'TU PAGO': formatDeviceAmount(manifestPayTotal(manifest)),
        }}
      />
      {children}
    </article>
  );
}
