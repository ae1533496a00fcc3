import { PlatformServiceSets } from './platform-service-sets';
import { TokenService } from './token-service';

/** For those who need nothing else of the platform. */
export const tokenServiceProvider = PlatformServiceSets.services.find(
  provider => 'provide' in provider && provider.provide === TokenService,
)!;
