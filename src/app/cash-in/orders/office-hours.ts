import { FormObject } from '@core/config/configuration-document';
import { nowIn } from '@core/format/dates';

/** The configured name and what holds without it. Hours are those of the clock, in the operator's zone. */
const usual = {
  sunday_number_day: 0,
  saturday_number_day: 6,
  start_day_to_work_weekday: 7,
  finish_day_to_work_weekday: 17,
  start_day_to_work_weekend: 7,
  finish_day_to_work_weekend: 12,
};

/** Whether somebody checks deposits now. The office opens when its first hour is over: 7 means from 08:00 on. */
export function isOfficeOpen(schedule: FormObject | undefined, timeZone: string | undefined): boolean {
  const read = (name: keyof typeof usual) =>
    Number(schedule?.characteristics?.find(({ key }) => key === name)?.value ?? usual[name]);
  const now = nowIn(timeZone);
  const [day, hour] = [now.day(), now.hour()];
  if (day === read('sunday_number_day')) return false;
  return day === read('saturday_number_day')
    ? hour > read('start_day_to_work_weekend') && hour < read('finish_day_to_work_weekend')
    : hour > read('start_day_to_work_weekday') && hour < read('finish_day_to_work_weekday');
}
