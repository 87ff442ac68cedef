import { Camera, X } from 'lucide-react';
import { isPhoto } from '@/core/files/photoUpload';
import styles from '@/seller/visits/MerchandiserVisitEditor.module.css';
import { PhotoPreview } from '@/seller/visits/VisitPhotos';

interface EvidencePhotoProps {
  photo: File | null;
  onChange(photo: File | null): void;
}

export function EvidencePhoto({ photo, onChange }: EvidencePhotoProps) {
  return (
    <fieldset className="field">
      <legend>Evidencia Fotográfica (Opcional)</legend>
      <div className={styles.photos}>
        {photo ? (
          <div className={styles.photo}>
            <PhotoPreview photo={photo} label="Foto elegida" />
            <button
              className={`reach ${styles.remove}`}
              type="button"
              aria-label="Quitar foto"
              onClick={() => onChange(null)}
            >
              <X aria-hidden="true" />
            </button>
          </div>
        ) : (
          <label className={`${styles.photo} ${styles.capture}`}>
            <Camera aria-hidden="true" />
            Capturar
            <input
              className="visually-hidden"
              type="file"
              accept="image/*"
              capture="environment"
              onChange={({ target }) => onChange([...(target.files ?? [])].find(isPhoto) ?? null)}
            />
          </label>
        )}
      </div>
    </fieldset>
  );
}
