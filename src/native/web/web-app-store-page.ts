import { Injectable } from '@angular/core';
import { AppStorePage } from '../app-store-page';

@Injectable()
export class WebAppStorePage extends AppStorePage {
  open(): Promise<void> {
    return Promise.reject(new Error('The web app has no store page'));
  }
}
