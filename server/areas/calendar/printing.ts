import { filled, flag, list, optional, read, record, text, whole } from '../../input';
import { sendPdf } from '../../documents';
import type { Area } from '../../service';

const dateOf = (moment: number) =>
  new Intl.DateTimeFormat('en-GB', {
    timeZone: 'UTC',
    weekday: 'short',
    day: 'numeric',
    month: 'long',
    year: 'numeric',
  }).format(moment * 1000);

const timeOf = (moment: number) => new Date(moment * 1000).toISOString().slice(11, 16);

export const printing: Area = api => {
  /** The client sends the dates themselves, and how many minutes its clock is ahead of UTC. */
  api.post('/CalendarEvent/Print', ({ body }, reply) => {
    const { localTime, calendarEvents } = read(body, { localTime: whole, calendarEvents: list(record) });
    const rows = calendarEvents
      .map(event => ({
        ...read(event, { name: filled, startTime: whole, endTime: whole }),
        ...read(event, { isAllDay: optional(flag), location: optional(text) }),
      }))
      .sort((one, other) => one.startTime - other.startTime)
      .map(({ name, startTime, endTime, isAllDay, location }) => {
        const [start, end] = [startTime, endTime].map(time => time + localTime * 60);
        const lastDay = dateOf(end) === dateOf(start) ? '' : ` – ${dateOf(end)}`;
        return [dateOf(start) + lastDay, isAllDay ? 'All day' : `${timeOf(start)} – ${timeOf(end)}`, name, location];
      });
    return sendPdf(reply, { title: 'Key events', columns: ['Date', 'Time', 'Event', 'Place'], rows });
  });
};
