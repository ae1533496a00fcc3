/** Phones sign in themselves and lend the client their access token. */
export abstract class TokenService {
  abstract getToken(): Promise<string>;
  abstract baseUrl(): Promise<string>;
}
