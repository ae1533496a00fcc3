import { Pipe, type PipeTransform } from '@angular/core';
import { GroupByPipe } from '~/core/pipes/group-by.pipe';

@Pipe({ name: 'group' })
export class GroupPipe extends GroupByPipe implements PipeTransform {}
