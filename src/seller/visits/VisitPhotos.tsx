/*
 * Lets a seller take or choose photos for a visit, see them and remove them. The list belongs to
 * the parent: additions and removals both hand a new array to onChange and leave the old one as it
 * was. Each preview holds a temporary object address for its file and gives it back when the file
 * changes or the preview goes.
 */
import { ImagePlus, X } from 'lucide-react';
import { useEffect, useRef } from 'react';
import { isPhoto } from '@/core/files/photoUpload';
import { showWarningAlert } from '@/core/messages/alertService';
import styles from '@/seller/visits/MerchandiserVisitEditor.module.css';
import { MOST_PHOTOS } from '@/seller/visits/visitRequest';

export interface VisitPhotosProps {
  photos: readonly File[];
  onChange(photos: readonly File[]): void;
}

export function VisitPhotos({ photos, onChange }: VisitPhotosProps) {
  const take = (picker: HTMLInputElement) => {
    // Copies the chosen files before the picker is emptied, which empties its file list too.
    const all = [...photos, ...[...(picker.files ?? [])].filter(isPhoto)];
    // Or a photo that was removed couldn't be chosen again.
    picker.value = '';
    // With 2 photos held and 3 chosen, all has 5: the warning names the limit, and the first 3
    // stay, which are the 2 held and 1 new.
    if (all.length > MOST_PHOTOS) showWarningAlert('VISITA_FOTOS_LIMITE', [String(MOST_PHOTOS)]);
    onChange(all.slice(0, MOST_PHOTOS));
  };

  return (
    <fieldset className="field">
      <legend>
        Evidencia Fotográfica ({photos.length}/{MOST_PHOTOS})
      </legend>
      <div className={styles.photos}>
        {photos.map((photo, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a camera gives all its photos one name
          <div className={styles.photo} key={place}>
            <PhotoPreview photo={photo} label={`Foto ${place + 1}`} />
            <button
              className={`reach ${styles.remove}`}
              type="button"
              aria-label={`Quitar foto ${place + 1}`}
              onClick={() => onChange(photos.filter((_, other) => other !== place))}
            >
              <X aria-hidden="true" />
            </button>
          </div>
        ))}
        {photos.length < MOST_PHOTOS && (
          <label className={`${styles.photo} ${styles.capture}`}>
            <ImagePlus aria-hidden="true" />
            Capturar
            <input
              className="visually-hidden"
              type="file"
              accept="image/*"
              capture="environment"
              multiple
              onChange={(event) => take(event.target)}
            />
          </label>
        )}
      </div>
    </fieldset>
  );
}

export function PhotoPreview({ photo, label }: { photo: File; label: string }) {
  const image = useRef<HTMLImageElement>(null);
  // The list uses places as keys, so removing the first of three photos gives its image element
  // the second file. The dependency on photo makes the effect run again then; without it the
  // removed picture would stay in view.
  useEffect(() => {
    const address = URL.createObjectURL(photo);
    image.current?.setAttribute('src', address);
    // An object address keeps its file in memory until it is revoked or the page goes.
    return () => URL.revokeObjectURL(address);
  }, [photo]);
  return <img ref={image} alt={label} />;
}
