// Before each test file with a page: what is waited for may take its time on a busy machine.
import { configure } from '@testing-library/dom';

configure({ asyncUtilTimeout: 10_000 });
