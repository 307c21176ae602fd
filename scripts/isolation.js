// The two headers under which a browser lets a page share memory with its workers. `expo-sqlite` asks for them: some of
// its calls do that.

/** These do not know `credentialless`: Safari, every browser of an iPhone, and Firefox on Android or before 119. */
const needRequireCorp = /AppleWebKit(?!.*Chrom)|Android.*Firefox|Firefox\/(\d\d|10\d|11[0-8])\./;

/** @param {string | undefined} browser what the request calls its `User-Agent` */
const isolation = (browser = '') => ({
  'Cross-Origin-Opener-Policy': 'same-origin',
  // With `require-corp`, pictures of another server are missing unless it allows them.
  'Cross-Origin-Embedder-Policy': needRequireCorp.test(browser) ? 'require-corp' : 'credentialless',
});

module.exports = { isolation };
