import { build, type ResolvedConfig, type Rolldown } from 'vite';

/** A script in one piece with its styles, for places that load nothing else. `constants` join those of the build. */
export async function bundleAlone(
  config: ResolvedConfig,
  input: string,
  constants: Record<string, string> = {},
): Promise<{ script: string; styles: string }> {
  const { root, mode, define, resolve, logLevel = 'warn', build: options } = config;
  const result = await build({
    configFile: false,
    root,
    mode,
    logLevel: logLevel === 'info' ? 'warn' : logLevel,
    define: { ...define, ...constants },
    resolve: { alias: resolve.alias },
    build: {
      write: false,
      copyPublicDir: false,
      cssCodeSplit: false,
      target: options.target,
      minify: config.command === 'build' && options.minify,
      rolldownOptions: { input, output: { format: 'iife' } },
    },
  });
  const { output } = result as Rolldown.RolldownOutput;
  const styles = output.flatMap((file) => (file.type === 'asset' ? [String(file.source)] : []));
  return { script: output[0].code, styles: styles.join('') };
}

/** For a script inside a page: an end tag inside one of its texts would end it. */
export const toInlineScript = (script: string): string => script.replace(/<\/(?=script)/gi, '<\\/');
