import { build } from 'vite';

/** The application, and the pages on which journeys try single components, built for any local cloud. */
export async function buildForLocalCloud(folder: string, { minify = true } = {}): Promise<void> {
  process.env.LOCAL_CLOUD_BUILD = 'true';
  await build({
    logLevel: 'warn',
    build: {
      outDir: folder,
      emptyOutDir: true,
      minify,
      reportCompressedSize: false,
      rolldownOptions: { input: ['index.html', 'journeys/pages/index.html'] },
    },
  });
}
