// Draws the pictures of src/assets/Image/ anew: `node scripts/draw-images.mjs`. The signs come from the
// icon font that the project already has (Material Design Icons, Apache License 2.0); logo and landscape are
// our own.
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';

import { chromium } from 'playwright-core';

import { ensureBrowser } from './ground.mjs';

const root = join(dirname(fileURLToPath(import.meta.url)), '..');
const icons = 'node_modules/@expo/vector-icons/build/vendor/react-native-vector-icons';
const signs = createRequire(import.meta.url)(join(root, icons, 'glyphmaps/MaterialCommunityIcons.json'));
const font = readFileSync(join(root, icons, 'Fonts/MaterialCommunityIcons.ttf')).toString('base64');

const INK = '#14783A';
// What a tile is about shows in its colour before its title is read.
const HOME = ['#E4F4EA', '#14783A'];
const MOTHER = ['#FCE7EF', '#B61E4C'];
const CHILD = ['#E3EEFB', '#1F5FA8'];
const MEETING = ['#FFF0DA', '#A35200'];
const REPORT = ['#ECE8F8', '#5B46A8'];
const LOSS = ['#E9ECF0', '#47566B'];

const tiles = {
  'family.png': ['home-account', HOME],
  'businessmen-1.png': ['human-male-female', MOTHER],
  'pregnant.png': ['human-pregnant', MOTHER],
  'ANC_Details.png': ['stethoscope', MOTHER],
  'Delivery_Details.png': ['hospital-building', MOTHER],
  'baby-1-1.png': ['baby-face-outline', CHILD],
  'Child_Vaccination.png': ['needle', CHILD],
  'death.png': ['candle', LOSS],
  'Home_visit_and_Korvel_servay.png': ['home-heart', HOME],
  'Wellness_Activity.png': ['meditation', HOME],
  'Grievance.png': ['comment-alert-outline', MEETING],
  'HBNC.png': ['baby-carriage', CHILD],
  'HBYC.png': ['human-child', CHILD],
  'korvel_type.png': ['badge-account-horizontal-outline', HOME],
  'Incentive.jpg': ['hand-coin-outline', REPORT],
  'Weekly_activity_Calander.png': ['calendar-week', REPORT],
  'Weekly_Report_Diary.jpg': ['notebook-outline', REPORT],
  'Korvel_Diary_Meeting.png': ['book-account-outline', MEETING],
  'Health_Program_Servay.png': ['clipboard-pulse-outline', REPORT],
  'IEC_Content_Managment.png': ['bullhorn-outline', MEETING],
  'CBAC_Form.png': ['clipboard-text-search-outline', REPORT],
  'Other_Meeting.png': ['account-group-outline', MEETING],
  'drugkit.png': ['pill', CHILD],
  'plus.png': ['food-apple-outline', CHILD],
  'Vector.png': ['water-plus-outline', MOTHER],
  'PLA_Meeting.png': ['forum-outline', MEETING],
  'checklist_1.png': ['clipboard-check-outline', HOME],
  'vaccine.png': ['shield-check-outline', HOME],
};

const small = {
  'aadhar_number.png': 'fingerprint',
  'card.png': 'card-account-details-outline',
  'caste.png': 'account-multiple-outline',
  'edit_icon.png': 'pencil-outline',
  'education.png': 'school-outline',
  'email.png': 'email-outline',
  'health.png': 'heart-pulse',
  'location_icon.png': 'map-marker-outline',
  'maritalstatus.png': 'ring',
  'month.png': 'calendar-month-outline',
  'name_icon.png': 'account-outline',
  'number_icon.png': 'pound',
  'contact_number.png': 'phone-outline',
  'religion.png': 'hands-pray',
  'time.png': 'clock-outline',
  'village.png': 'home-group',
  'weight.png': 'scale-bathroom',
  'year_icon.png': 'calendar-blank-outline',
  'personalDetails.png': 'account',
  'workingProfile.png': 'briefcase-outline',
  'supportteam.png': 'account-supervisor-outline',
  'Qualification.png': 'certificate-outline',
  'training.png': 'human-male-board',
  'kit.png': 'medical-bag',
  'social.png': 'umbrella-outline',
  'camera.png': 'camera-outline',
  'gallery.png': 'image-outline',
};

const general = {
  IcChatImg: 'chat-outline',
  IcConsultImg: 'doctor',
  IcHealthFileImg: 'file-document-outline',
  IcHomeImg: 'home-outline',
  IcLogoutImg: 'logout',
  IcNotificationImg: 'bell-outline',
  IcWeight: 'scale-bathroom',
  IcHeight: 'human-male-height',
  IcYourGender: 'gender-male-female',
  IcCamera: 'camera-outline',
  IcSave: 'content-save-outline',
  IcFliter: 'filter-outline',
  IcSort: 'sort',
  IcVideoCall: 'video-outline',
  IcAudioCall: 'phone-outline',
  IcFacebook: 'share-variant-outline',
  IcGoogle: 'web',
  IcVitalsHistory: 'heart-pulse',
  IcPrescription: 'file-sign',
  IcCloseIcon: 'close',
  IcUploadIcon: 'upload',
  IcPending: 'clock-outline',
  IcApproved: 'check-circle-outline',
};

const specialities = {
  anesthesia: 'sleep',
  cardiology: 'heart-pulse',
  cardiviscular: 'heart-outline',
  dentistry: 'tooth-outline',
  dermatology: 'hand-back-right-outline',
  emergency: 'ambulance',
  gastroenterology: 'stomach',
  gynaecology: 'human-female',
  haematology: 'water-outline',
  neonatal: 'baby-face-outline',
  nephrology: 'water-percent',
  neurology: 'brain',
  oncology: 'ribbon',
  ophthalmology: 'eye-outline',
  orthopaedics: 'bone',
  otolaryngology: 'ear-hearing',
  pediatric: 'human-child',
  physical_therapy: 'human-cane',
  psychiatric: 'head-heart-outline',
  radiology: 'radioactive',
  urology: 'toilet',
  ent: 'ear-hearing',
  generalmedicine: 'stethoscope',
  generalsurgery: 'content-cut',
  data_entry: 'keyboard-outline',
};

const medals = ['#D9A400', '#8C97A3', '#A8652A', '#F4F6F8'];

const sign = (name, size, color) => {
  if (!signs[name]) throw new Error(`No sign is called ${name}`);
  return `<i style="font-size:${size}px;color:${color}">${String.fromCodePoint(signs[name])}</i>`;
};
const square = (size, inside, style = '') => ({
  width: size,
  height: size,
  body: `<div style="width:${size}px;height:${size}px;${style}">${inside}</div>`,
});
const person = (ground, color) => square(240, sign('account', 200, color), `background:${ground}`);

const logo = (size) => `
  <svg width="${size}" height="${size}" viewBox="0 0 120 120">
    <circle cx="60" cy="60" r="58" fill="#14783A"/>
    <path d="M18 58 60 22l42 36" fill="none" stroke="#BCEECA" stroke-width="7" stroke-linecap="round" stroke-linejoin="round"/>
    <circle cx="54" cy="50" r="10.5" fill="#fff"/>
    <path d="M33 97c0-21 8-33 21-33 9 0 14 5 17 12l-9 21z" fill="#fff"/>
    <circle cx="74" cy="69" r="7.5" fill="#FFD27A"/>
    <path d="M59 97c0-13 6-18 15-18s14 6 14 18z" fill="#FFD27A"/>
  </svg>`;

const landscape = (sky, low) => `
  <svg width="720" height="1440" viewBox="0 0 720 1440" preserveAspectRatio="none">
    <defs><linearGradient id="sky" x2="0" y2="1"><stop stop-color="${sky}"/><stop offset="1" stop-color="${low}"/></linearGradient></defs>
    <rect width="720" height="1440" fill="url(#sky)"/>
    <circle cx="560" cy="1010" r="90" fill="#FFE3A6" opacity=".75"/>
    <path d="M0 1120C160 1030 300 1040 430 1100s200 50 290-10v350H0z" fill="#2E9E57"/>
    <path d="M0 1220c130-70 290-60 420 0s220 40 300-10v230H0z" fill="#1C8445"/>
    <path d="M0 1330c170-50 330-40 470-5 100 25 180 15 250-10v125H0z" fill="#126A35"/>
    <path d="M118 1180v-46h-14l46-38 46 38h-14v46z" fill="#F4FBF6"/><path d="M140 1180v-26h20v26z" fill="#1C8445"/>
    <path d="M236 1196v-34h-11l36-30 36 30h-11v34z" fill="#DDF2E4"/><path d="M253 1196v-20h16v20z" fill="#1C8445"/>
  </svg>`;

const folder = (path, pictures) =>
  Object.fromEntries(Object.entries(pictures).map(([name, picture]) => [join(path, name), picture]));
const each = (names, draw) =>
  Object.fromEntries(Object.entries(names).map(([name, value]) => draw(name, value)));

const pictures = {
  ...folder('common', {
    ...each(tiles, (name, [symbol, [ground, color]]) => [
      name,
      square(144, sign(symbol, 92, color), `background:${ground};border-radius:40px`),
    ]),
    ...each(small, (name, symbol) => [name, square(72, sign(symbol, 72, INK))]),
    'no_internet.png': square(120, sign('wifi-off', 120, '#fff')),
    'internet.png': square(120, sign('wifi-check', 120, '#fff')),
    'person.jpg': person('#E3E9EE', '#8A99AB'),
    'new_logo.png': square(240, logo(240)),
    'splash_bg.png': { width: 720, height: 1440, body: landscape('#0F6B30', '#0F6B30') },
    'splash_bg1.jpg': { width: 720, height: 1440, body: landscape('#0F6B30', '#8FD3A6') },
  }),
  'no_image.png': person('#E3E9EE', '#8A99AB'),
  ...folder(
    'icons',
    each(general, (name, symbol) => [`${name}.png`, square(72, sign(symbol, 72, INK))]),
  ),
  ...folder(
    'icons/badges',
    Object.fromEntries(
      medals.map((color, place) => [
        `KorvelLogo${place + 1}.png`,
        square(
          120,
          sign('medal', 84, color),
          `background:${place === 3 ? '#47566B' : '#fff'};border-radius:60px;box-shadow:inset 0 0 0 6px ${color}`,
        ),
      ]),
    ),
  ),
  ...folder(
    'specializations',
    each(specialities, (name, symbol) => [`${name}.png`, square(72, sign(symbol, 72, INK))]),
  ),
};

const browser = await chromium.launch({ executablePath: await ensureBrowser(), args: ['--no-sandbox'] });
const page = await browser.newPage();
await page.setContent(`<style>
  @font-face { font-family: signs; src: url(data:font/ttf;base64,${font}) }
  body { margin: 0 } svg { display: block }
  div { display: flex; align-items: center; justify-content: center; overflow: hidden }
  i { font: normal 10px/1 signs }
</style><main></main>`);
await page.evaluate(() => document.fonts.load('10px signs'));
for (const [name, { width, height, body }] of Object.entries(pictures)) {
  const path = join(root, 'src/assets/Image', name);
  mkdirSync(dirname(path), { recursive: true });
  await page.setViewportSize({ width, height });
  await page.evaluate((html) => (document.querySelector('main').innerHTML = html), body);
  const isPhoto = name.endsWith('.jpg');
  writeFileSync(
    path,
    await page.screenshot(isPhoto ? { type: 'jpeg', quality: 82 } : { type: 'png', omitBackground: true }),
  );
}
await browser.close();
console.log(`${Object.keys(pictures).length} pictures drawn`);
