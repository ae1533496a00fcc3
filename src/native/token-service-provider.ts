import { platformServiceSet } from './platform-service-sets';
import { TokenService } from './token-service';

/** For those who need nothing else of the platform. */
export const tokenServiceProvider = platformServiceSet.services.find(
  provider => 'provide' in provider && provider.provide === TokenService,
)!;
