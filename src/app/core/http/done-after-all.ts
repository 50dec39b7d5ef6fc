import { inTime } from './no-answer';

const QUESTION_LIMIT_MS = 10_000;

/**
 * For a change that is no order. Its answer may get lost, and the browser then sends the call again, which is refused
 * because the first one was carried out. So after a failure `isDone` asks how things stand now; only what isn't done
 * has failed. Answers nothing when the answer was lost.
 */
export async function unlessDone<T>(call: () => Promise<T>, isDone: () => Promise<boolean>): Promise<T | undefined> {
  try {
    return await inTime(call());
  } catch (failure) {
    if (await inTime(isDone(), QUESTION_LIMIT_MS).catch(() => false)) return undefined;
    throw failure;
  }
}
