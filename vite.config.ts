import { fileURLToPath } from 'node:url';
import react from '@vitejs/plugin-react';
import { defineConfig, loadEnv } from 'vite';
import { CLIENT_SETTING_NAMES } from './src/core/cloud/settingNames.ts';

const root = fileURLToPath(new URL('.', import.meta.url));

/** The settings that the client may see, from the environment and the .env files. */
export function clientSettings(mode: string): Record<string, string> {
  const all = loadEnv(mode, root, '');
  return Object.fromEntries(
    CLIENT_SETTING_NAMES.flatMap((name) => (all[name] === undefined ? [] : [[name, all[name]]])),
  );
}

export default defineConfig(({ mode }) => ({
  root,
  plugins: [react({ compiler: true })],
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  define: { __BUILD_SETTINGS__: JSON.stringify(clientSettings(mode)) },
  server: { host: '127.0.0.1' },
  preview: { host: '127.0.0.1' },
  build: {
    outDir: 'dist/app',
    target: 'es2022',
    chunkSizeWarningLimit: 2000,
    rolldownOptions: {
      output: {
        hashCharacters: 'hex',
        entryFileNames: 'static/js/[name].[hash:10].js',
        chunkFileNames: 'static/js/[name].[hash:10].js',
        assetFileNames: ({ names }) =>
          names.some((name) => name.endsWith('.css'))
            ? 'static/css/[name].[hash:10][extname]'
            : 'static/media/[name].[hash:10][extname]',
      },
    },
  },
}));
