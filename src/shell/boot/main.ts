// Runs in the page itself, before the application's script and without it.
import '@/shell/boot/page.css';
import '@/shell/boot/updateBanner.css';
import { startBootWatchdog } from '@/shell/boot/bootWatchdog';
import { startNativeVersionChecks } from '@/shell/boot/nativeVersion';
import { recordOpenedRelease, removeRetryParameters } from '@/shell/boot/openedRelease';
import { installResumeSurface } from '@/shell/boot/resumeSurface';
import { offerRetry } from '@/shell/boot/startRetry';
import { startUpdates } from '@/shell/boot/updateChecks';

// Runs first, so the address is already clean when the later steps and the application read it.
removeRetryParameters();
// May leave the completed marker in session storage. The registration that startUpdates begins
// consumes it later to show the completed notice, so it has to be written by then.
recordOpenedRelease();
installResumeSurface();
startNativeVersionChecks();
startUpdates();
offerRetry();
startBootWatchdog();
