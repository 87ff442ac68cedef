/** The client's build settings, by name; written in by the bundler. */
declare const __BUILD_SETTINGS__: Readonly<Record<string, string | undefined>>;
