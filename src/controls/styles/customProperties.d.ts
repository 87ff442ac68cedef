import 'react';

declare module 'react' {
  /** A `style` may set the variables that style sheets read. */
  interface CSSProperties {
    [variable: `--${string}`]: string | number | undefined;
  }
}
