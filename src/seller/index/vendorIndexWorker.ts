// Builds, stores and restores the seller's index beside the page. Nothing that it imports may touch React, Firebase or
// `window`.
import { answerIndexCommands } from '@/seller/index/answerIndexCommands';
import type { IndexCommand } from '@/seller/index/indexMessages';

const answer = answerIndexCommands((reply) => postMessage(reply));

addEventListener('message', ({ data }: MessageEvent<IndexCommand>) => answer(data));
