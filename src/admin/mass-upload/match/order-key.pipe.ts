import { Pipe, type PipeTransform } from '@angular/core';
import { OrderByPipe } from '~/core/pipes/order-by.pipe';

@Pipe({ name: 'orderKey' })
export class OrderKeyPipe extends OrderByPipe implements PipeTransform {}
