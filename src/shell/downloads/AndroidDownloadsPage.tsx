/*
 * Shows a download page with one card for each entry of a table of Android editions. The web
 * version is fetched on the side and joins the footer when it arrives; the rest does not wait for
 * it. When the page mounts, it sets the title and has the splash screen taken away.
 */
import { useEffect, useLayoutEffect, useState } from 'react';
import { fetchPublishedVersion } from '@/shell/boot/publishedVersion';
import '@/shell/boot/windowHooks';
import { LineDrawing } from '@/controls/LineDrawing';
import styles from './AndroidDownloadsPage.module.css';

/** The Android editions of the client, each for one role. */
const EDITIONS = [
  {
    id: 'vendedor',
    name: 'Solvane Vendedor',
    description: 'Ventas, rutas, facturación, pedidos y gestión comercial.',
    colors: { '--color': '#4f46e5', '--icon-ground': '#eef2ff', '--on-color': '#ffffff' },
    file: '/downloads/solvane-vendedor.apk',
    glyph: 'M3 8h18v12H3zM8 8V4h8v4M3 13h18M12 12v2',
  },
  {
    id: 'entregador',
    name: 'Solvane Entregador',
    description: 'Entregas, manifiestos, recaudos y seguimiento de pedidos.',
    colors: { '--color': '#f59e0b', '--icon-ground': '#fffbeb', '--on-color': '#1e1b4b' },
    file: '/downloads/solvane-entregador.apk',
    glyph:
      'M5 17H2V5h12v12H9M14 9h4l4 4v4h-2M16 17h-2M5 17a2 2 0 1 0 4 0a2 2 0 1 0-4 0M16 17a2 2 0 1 0 4 0a2 2 0 1 0-4 0',
  },
];
/**
 * Path data for the `d` attribute, drawn in the download link of both cards.
 */
const ARROW_DOWN = 'M12 4v12M6 11l6 6 6-6M5 21h14';

function usePublishedVersion(): string {
  // Empty means not known: the footer tests it for truth and then leaves out the version and its
  // separator.
  const [version, setVersion] = useState('');
  useEffect(() => {
    // The second handler takes the rejection, so a failed fetch leaves the version empty and
    // raises no unhandled error.
    fetchPublishedVersion().then(setVersion, () => {
      // The page is complete without it.
    });
  }, []);
  return version;
}

/** The public page "/descargar-apps"; it needs neither a session nor the cloud. */
export function AndroidDownloadsPage() {
  const version = usePublishedVersion();

  useLayoutEffect(() => {
    document.title = 'Descargar aplicaciones Android | Solvane One';
    // Waits for the next animation frame, when React has already put the page into the document.
    // The optional call allows for a window on which hideSplash is not defined.
    const frame = requestAnimationFrame(() => window.hideSplash?.());
    // If the page goes away before that frame, the call is dropped.
    return () => cancelAnimationFrame(frame);
  }, []);

  // The cards come wholly from EDITIONS. `id` is the React key and must be unique, `glyph` is the
  // drawing's path, and `colors` are custom properties set on the card, where its styles can read
  // them.
  return (
    <main className={styles.page}>
      <div className={styles.column}>
        <header className={styles.brand}>
          <img src="/LOGO-NORMAL.png" alt="Quorvel Company" width="780" height="290" />
        </header>

        <section className={styles.hero}>
          <h1>Aplicaciones Android</h1>
          <p>
            Selecciona la aplicación correspondiente a tu función. Cada instalación conserva su
            sesión y datos de manera independiente.
          </p>
        </section>

        <section className={styles.editions} aria-label="Aplicaciones disponibles">
          {EDITIONS.map(({ id, name, description, colors, file, glyph }) => (
            <article key={id} className={styles.edition} style={colors}>
              <span className={styles.icon}>
                <LineDrawing size={34} strokeWidth={1.8}>
                  <path d={glyph} />
                </LineDrawing>
              </span>
              <h2>{name}</h2>
              <p>{description}</p>
              <a href={file} download>
                <LineDrawing size={20} strokeWidth={1.8}>
                  <path d={ARROW_DOWN} />
                </LineDrawing>
                Descargar APK
              </a>
            </article>
          ))}
        </section>

        <section className={styles.help}>
          <h2>Cómo instalar</h2>
          <ol>
            <li>Descarga el APK correspondiente.</li>
            <li>Autoriza la instalación desde el navegador cuando Android lo solicite.</li>
            <li>Abre Solvane e inicia sesión con el rol indicado.</li>
          </ol>
        </section>

        <footer>
          {version && `Versión web ${version} · `}Distribución oficial Quorvel Company
        </footer>
      </div>
    </main>
  );
}
