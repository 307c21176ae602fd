import type { Language } from '@/base/texts';

// Wordings of no real screen: they stand here in both languages, not among the app's texts.
const words = {
  name: ['Name of the head of the family', 'परिवार के मुखिया का नाम'],
  enterName: ['Enter the name', 'नाम लिखें'],
  mobile: ['Mobile number', 'मोबाइल नंबर'],
  wrongMobile: ['Enter ten digits', 'दस अंक लिखें'],
  village: ['Village', 'गाँव'],
  villageName: ['Ṭhīkrī Khurd', 'ठीकरी खुर्द'],
  worker: ['Worker', 'कार्यकर्ता'],
  workerName: ['Sunita Kushwaha', 'सुनीता कुशवाहा'],
  note: ['Remarks', 'टिप्पणी'],
  save: ['Save', 'सेव करें'],
  reject: ['Reject', 'अस्वीकार करें'],
  addMember: ['Add a family member', 'परिवार का सदस्य जोड़ें'],
  religion: ['Religion', 'धर्म'],
  status: ['Family status', 'परिवार की स्थिति'],
  birth: ['Date of birth', 'जन्म तारीख'],
  visit: ['Date of the visit', 'घर जाने की तारीख'],
  time: ['Time of birth', 'जन्म का समय'],
  aadhaar: ['Aadhaar number', 'आधार नंबर'],
  abha: ['ABHA number', 'आभा नंबर'],
  create: ['Create', 'बनाएँ'],
  verify: ['Verify', 'जाँचें'],
  password: ['Password', 'पासवर्ड'],
  district: ['District', 'ज़िला'],
  districtName: ['Barwani', 'बड़वानी'],
  state: ['State', 'राज्य'],
  stateName: ['Tarvessa', 'तरवेसा'],
  role: ['Korvel Sathi', 'कोरवेल साथी'],
  photo: ['Add a photo', 'फ़ोटो लगाएँ'],
  caseStudy: ['Add the case study', 'केस स्टडी लगाएँ'],
  profile: ['Personal details', 'निजी जानकारी'],
  vaccine: ['Vaccine given', 'टीका लगा'],
  fillIn: ['Please fill this in', 'कृपया इसे भरें'],
} as const;

export type Words = Record<keyof typeof words, string>;

export const sample = (language: Language): Words =>
  Object.fromEntries(
    Object.entries(words).map(([key, [english, hindi]]) => [key, language === 'hi' ? hindi : english]),
  ) as Words;

export const villages = [
  { id: 1, label: 'Rampur', labelHindi: 'रामपुर' },
  { id: 2, label: 'Shivpuri', labelHindi: 'शिवपुरी' },
  { id: 3, label: 'Krishnanagar', labelHindi: 'कृष्णानगर' },
  { id: 4, label: 'Dhoolpet', labelHindi: 'धूलपेट' },
  { id: 5, label: 'Kurmi Tola', labelHindi: 'कुर्मी टोला' },
  { id: 6, label: 'Jhunjhunu', labelHindi: 'झुंझुनूँ' },
  { id: 7, label: 'Never offered among statuses', labelHindi: 'स्थिति में नहीं दिखता' },
  { id: 8, label: 'Ṭhīkrī Khurd', labelHindi: 'ठीकरी खुर्द' },
  { id: 9, label: 'Barwani', labelHindi: 'बड़वानी' },
];

export const years = [
  { id: 11, label: '2023-2024', labelHindi: '2023-2024' },
  { id: 12, label: '2024-2025', labelHindi: '2024-2025' },
];
export const quarters = [1, 2, 3, 4].map((id) => ({
  id,
  label: `Quarter ${id}`,
  labelHindi: `क्वार्टर ${id}`,
}));
export const months = [
  { id: 4, label: 'April', labelHindi: 'अप्रैल' },
  { id: 5, label: 'May', labelHindi: 'मई' },
];

export const worker = {
  name: 'सुनीता कुशवाहा',
  userCode: 'KR-204511',
  roleId: 6,
  roleName: 'Korvel',
  districtName: 'Barwani',
  districtNameHn: 'बड़वानी',
  blockName: 'Thikri',
  blockNameHn: 'ठीकरी',
  clusterName: 'Dawana',
  clusterNameHn: 'दवाना',
  villageName: 'Kurmi Tola',
  villageNameHn: 'कुर्मी टोला',
  hscHwcName: 'Dawana HSC',
  hscHwcNameHn: 'दवाना उपकेंद्र',
  locationTypeId: 1,
  blockTypeId: 2,
};
