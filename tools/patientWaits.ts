// Before each test file with a page: what is waited for may take its time on a busy machine.
import { configure } from '@testing-library/dom';
import { vi } from 'vitest';

const timeout = 30_000;
configure({ asyncUtilTimeout: timeout });

const { waitFor } = vi;
vi.waitFor = (check, options = { timeout }) => waitFor(check, options);
