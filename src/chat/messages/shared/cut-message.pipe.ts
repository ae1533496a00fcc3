import { Pipe, type PipeTransform } from '@angular/core';

const maxLength = 100_000;
const maxTags = 5000;
/** Matches accents that are stacked on one letter. The group contains those that are shown. */
const stackedAccents = /(\p{M}{20})\p{M}+/gu;
/** Matches a tag, entity or emoji that was cut in the middle. */
const brokenEnd = /(?:<[^<>]*|&[^<>&;]*|[\uD800-\uDBFF])$/;

/**
 * Cuts off a huge message. Otherwise a single message could freeze the conversation for all members. Must be the first
 * pipe, because `linky` fails with huge texts.
 */
@Pipe({ name: 'cutMessage' })
export class CutMessagePipe implements PipeTransform {
  transform(html: string | null | undefined) {
    if (!html) return html;
    // Ends before the tag with the number `maxTags`
    const beginning = html.slice(0, maxLength).split('<', maxTags).join('<');
    const isComplete = beginning.length === html.length;
    return (isComplete ? html : `${beginning.replace(brokenEnd, '')}…`).replace(stackedAccents, '$1');
  }
}
