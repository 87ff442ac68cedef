/** Menu entry that leaves the application for the Android download page. */
export const APK_DOWNLOAD_ENTRY = {
  view: 'APK_ANDROID_DOWNLOAD',
  label: 'APP APK',
  color: '#16a34a',
  permissions: [],
} as const;

export function openApkDownloads(): void {
  window.location.assign('/descargar-apps');
}
