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
