/*
 * Checks that loadScript() gives up at its time limit: with append mocked, neither onload nor
 * onerror ever fires.
 */
import { DinamicScript } from './dinamic-script';

it('a script that never comes keeps nobody waiting', async () => {
  vi.useFakeTimers();
  const service = new DinamicScript();
  vi.spyOn(document.head, 'append').mockReturnValue();
  const loaded = service.loadScript('outside', 'https://example.com/late.js', 'late');
  await vi.runAllTimersAsync();
  expect(await loaded).toMatchObject({ loaded: false });
  vi.useRealTimers();
  vi.restoreAllMocks();
});
