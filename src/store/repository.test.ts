import { FamilyRepository, startDataSource } from '@/store';

test('smoke', async () => {
  const early = FamilyRepository.countRows();
  await startDataSource();
  expect(await early).toBe(0);
  const r = await FamilyRepository.storeRow({ json: '{}', userCode: 'U', sync_status: 0 });
  expect(await FamilyRepository.findRows({ userCode: 'U' })).toEqual([r]);
});
