// Runs before the first paint, so that a page in the dark theme never flashes white.
document.documentElement.className = localStorage.getItem('zel_theme') === '2' ? 'dark-theme' : 'light-theme';
