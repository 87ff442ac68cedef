// Apart from the other services, so that its code comes with the first screen that uploads.
import { connectStorageEmulator, getStorage } from 'firebase/storage';
import { firebaseApp } from '@/core/cloud/cloudClient';
import { toLocalServices } from '@/core/cloud/localCloud';

export const storage = getStorage(firebaseApp);
// Left alone, an upload without a connection keeps its screen waiting for ten minutes.
storage.maxUploadRetryTime = 20_000;
toLocalServices((host, port) => connectStorageEmulator(storage, host, port));
