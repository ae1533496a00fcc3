import { Injectable, inject } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import type { CleanHtml } from './clean-html';
import { schemeOf } from './open-link';

/** The only place that lets content past the framework's own sanitising; HTML only once ours has cleaned it. */
@Injectable({ providedIn: 'root' })
export class TrustedContentService {
  private readonly sanitizer = inject(DomSanitizer);

  html(html: CleanHtml) {
    return this.sanitizer.bypassSecurityTrustHtml(html);
  }

  style(style: string) {
    return this.sanitizer.bypassSecurityTrustStyle(style);
  }

  script(script: string) {
    return this.sanitizer.bypassSecurityTrustScript(script);
  }

  url(address: string) {
    return this.sanitizer.bypassSecurityTrustUrl(withoutScript(address));
  }

  resourceUrl(address: string) {
    return this.sanitizer.bypassSecurityTrustResourceUrl(withoutScript(address));
  }
}

function withoutScript(address: string) {
  return schemeOf(address) === 'javascript:' ? '' : address;
}
