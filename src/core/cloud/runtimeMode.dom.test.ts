import { beforeEach, expect, test, vi } from 'vitest';
import * as mode from '@/core/cloud/runtimeMode';

const { demo } = vi.hoisted(() => ({
  demo: { apiKey: 'k', authDomain: 'd', projectId: 'p', storageBucket: 'b', appId: 'a' },
}));
vi.mock('@/core/cloud/buildSettings', () => ({ buildSettings: { firebaseDemo: demo } }));

beforeEach(() => {
  localStorage.clear();
  sessionStorage.clear();
  demo.appId = 'a';
});

test('the demo is used only while its configuration is complete', () => {
  expect(mode.switchRuntimeMode('production')).toBe(false);
  expect(mode.switchRuntimeMode('demo')).toBe(true);
  expect(mode.getRuntimeMode()).toBe('demo');
  localStorage.setItem('app_cached_clientes_v1', '[]');
  expect(mode.switchRuntimeMode('demo')).toBe(false);
  expect(localStorage.getItem('app_cached_clientes_v1')).toBe('[]');

  demo.appId = ' ';
  expect(mode.getRuntimeMode()).toBe('production');
  expect(mode.switchRuntimeMode('demo')).toBe(false);
});

test('a logout clears session and caches, but neither the mode nor what a seller has not sent', () => {
  const kept = [
    'app_runtime_mode_v1',
    'kpi_of_somebody',
    'app_scope:runtime-user:production:ana:vendedor_order_draft_v1:C-1',
    'app_scope:runtime:demo:vendedor_route_cleanup_sync_v1',
    'app_scope:global:vendedor_closed_business_sync_v1',
    'app_scope:runtime-user:production:ana:unsent_writes_v1:a:000001',
  ];
  const removed = [
    'app_session_secure_v1',
    'app_full_data_last_sync_at_v1',
    'app_cached_clientes_v1',
    'app_scope:runtime-user:production:ana:ic_cliente',
    'app_scope:runtime-user:production:vendedor_order_draft_v1:ic_cliente',
  ];
  for (const key of [...kept, ...removed]) localStorage.setItem(key, 'x');
  const sessionKeys = [
    'kpi_1',
    'admin-dashboard:stats-v2',
    'app_assigned_role_v1:ana',
    'app_scope:global:vendedor_order_draft_v1',
  ];
  for (const key of [...sessionKeys, 'other']) sessionStorage.setItem(key, 'x');

  mode.clearAppStorage();

  expect(Object.keys(localStorage).sort()).toEqual(kept.sort());
  expect(Object.keys(sessionStorage)).toEqual(['other']);
});

test.each([
  [
    '{"mode":"DEMO","role":" vendedor ","demoFlow":"true"}',
    { mode: 'production', role: 'vendedor', demoFlow: false },
  ],
  ['{"mode":"demo","demoFlow":true}', { mode: 'demo', role: '', demoFlow: true }],
  ['{damaged', null],
  ['7', null],
])('the pending login selection %s is taken once', (stored, selection) => {
  sessionStorage.setItem('app_pending_login_selection_v1', stored);
  expect(mode.takePendingLoginSelection()).toEqual(selection);
  expect(sessionStorage.length).toBe(0);
});
