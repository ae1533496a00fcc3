// Stands in the page's head, kept by the browser: runs at once, while the client's own script is being read.
import '../../../public/assets/theme.js';
import { firstRequests } from './first-requests';
import { askEarly } from '~/core/api/early-replies';
import { RememberedSettings } from '~/core/build/remembered-settings';
import { Language, languageKey } from '~/core/texts/language';
import { textFile } from '~/core/texts/text-file';

const settings = RememberedSettings.read();
if (settings) {
  const { serverOrigin, instanceName } = settings;
  askEarly(textFile(localStorage.getItem(languageKey) ?? Language.English, instanceName));
  firstRequests(location.hash).forEach(path => askEarly(`${serverOrigin}/api/${path}`));
}
