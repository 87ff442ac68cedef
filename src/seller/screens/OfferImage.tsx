import { useDialogFocus } from '@/controls/useDialogFocus';
import styles from './SellerScreens.module.css';

/** Over the whole page; a tap beside the picture closes it. */
export function OfferImage({ source, onClose }: { source: string; onClose(): void }) {
  const layer = useDialogFocus<HTMLDivElement>();
  return (
    <div
      ref={layer}
      className={styles.picture}
      role="dialog"
      aria-modal="true"
      aria-label="Imagen de la oferta"
      tabIndex={-1}
    >
      <button type="button" aria-label="Cerrar" onClick={onClose} />
      <img src={source} alt="Imagen de la oferta" />
    </div>
  );
}
