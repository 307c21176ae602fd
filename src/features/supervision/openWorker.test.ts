import { withFiles } from './openWorker';

const files = [
  { serviceTypeId: 1, fileUrl: 'old.jpg' },
  { serviceTypeId: 1, fileUrl: 'worker.jpg' },
  { serviceTypeId: 2, fileUrl: 'sathi.jpg' },
  { serviceTypeId: 4, fileUrl: 'jpg-folder/asha.pdf' },
  { serviceTypeId: 11, fileUrl: 'fitness.jpeg' },
];

test.each([
  [6, 'worker.jpg'],
  [5, 'sathi.jpg'],
  [4, null],
  [12, null],
])('the photo of role %i is the last one that is hers', (roleId, picUrl) => {
  expect(withFiles({ userCode: '1', roleId, mediaFileList: files }).picUrl).toBe(picUrl);
});

test('a certificate says whether it is a document or a picture', () => {
  expect(withFiles({ userCode: '1', mediaFileList: files })).toMatchObject({
    ashaCertificateUrl: 'jpg-folder/asha.pdf',
    ashatypeGet: 1,
    fitnessCertificateUrl: 'fitness.jpeg',
    fitnessfileTypeGet: -1,
    disabilityCertificateUrl: null,
    disabilityTypeGet: -1,
  });
  expect(withFiles({ userCode: '1' }).picUrl).toBeNull();
});
