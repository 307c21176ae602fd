import type { Fields } from './store';

/**
 * The invented places in which the demo users work. Each line is a place inside the nearest one above it
 * that is indented less; a health centre's villages form one gram panchayat of the same name.
 */
const tree = `
district Chandanpur चंदनपुर
  block Belpani बेलपानी
    cluster Amarpur अमरपुर
      centre Amarpur अमरपुर
        village Amarpur अमरपुर
        village Jamunkheda जामुनखेड़ा
        village Tilauli तिलौली
      centre Karanpura करनपुरा
        village Karanpura करनपुरा
        village Bhelwadih भेलवाडीह
    cluster Dhanora धनोरा
      centre Dhanora धनोरा
        village Dhanora धनोरा
        village Imlipara इमलीपारा
      centre Sonbarsa सोनबरसा
        village Sonbarsa सोनबरसा
        village Mahuatola महुआटोला
  block Semariya सेमरिया
    cluster Semariya सेमरिया
      centre Semariya सेमरिया
        village Semariya सेमरिया
        village Bargaon बड़गाँव
        village Kusumtola कुसुमटोला
        village Nawadih नवाडीह
        village Pipardih पिपरडीह
        village Lohari लोहारी
        village Khairtola खैरटोला
        village Parsabahar परसाबहार
        village Tendupara तेंदूपारा
        village Kachnari कचनारी
      centre Bandhatola बांधाटोला
        village Bandhatola बांधाटोला
        village Salhepani सल्हेपानी
        village Jhariya झरिया
        village Kodobhata कोदोभाटा
        village Chiraipani चिरईपानी
        village Harratola हर्राटोला
        village Bijapara बीजापारा
        village Dumarpani डुमरपानी
        village Rengakhar रेंगाखार
        village Gadhabhata गढ़ाभाटा
      centre Ranitalab रानीतालाब
        village Ranitalab रानीतालाब
        village Kermeli करमेली
        village Baghdarra बाघदर्रा
        village Mohgaon मोहगाँव
        village Saraipali सराईपाली
        village Ghughri घुघरी
        village Kukurdi कुकुरदी
        village Amlidih अमलीडीह
        village Dondki डोंडकी
        village Bhursi भुरसी
  urban Chandanpur_Nagar चंदनपुर_नगर
    cluster Shanti_Nagar शांति_नगर
      ward Ward_1_Shanti_Nagar वार्ड_1_शांति_नगर
      ward Ward_2_Station_Para वार्ड_2_स्टेशन_पारा
      ward Ward_3_Gandhi_Chowk वार्ड_3_गांधी_चौक
    cluster Bazar_Para बाज़ार_पारा
      ward Ward_4_Bazar_Para वार्ड_4_बाज़ार_पारा
      ward Ward_5_Naya_Talab वार्ड_5_नया_तालाब
  urban Devgaon देवगाँव
    cluster Mandir_Para मंदिर_पारा
      ward Ward_6_Mandir_Para वार्ड_6_मंदिर_पारा
district Madhuvan मधुवन
  block Amjhar अमझर
    cluster Amjhar अमझर
      centre Amjhar अमझर
        village Amjhar अमझर
        village Devsara देवसरा
`;

export const state = { stateId: 10, stateName: 'Suryagarh', stateNameHn: 'सूर्यगढ़' };

const levels = {
  district: { id: 'districtId', name: 'districtName', first: 101 },
  block: { id: 'blockId', name: 'blockName', first: 201 },
  ulb: { id: 'ulbId', name: 'ulbName', first: 251 },
  uchc: { id: 'uchcId', name: 'uchcName', first: 261 },
  uphc: { id: 'uphcId', name: 'uphcName', first: 271 },
  cluster: { id: 'clusterId', name: 'clusterName', first: 301 },
  hscHwc: { id: 'hscHwcId', name: 'hscHwcName', first: 401 },
  gp: { id: 'gpId', name: 'gpName', first: 501 },
  village: { id: 'villageId', name: 'villageName', first: 601 },
  ward: { id: 'wardId', name: 'wardName', first: 701 },
};
type Level = keyof typeof levels;

/** A place with its `id`, and the ids of itself and of every place that contains it under their field names. */
export type Place = Fields & { id: number };

export const places = Object.fromEntries(
  Object.keys(levels).map((level) => [level, []]),
) as unknown as Record<Level, Place[]>;

const add = (level: Level, around: Fields, name: string, nameHn: string): Place => {
  const { id: idField, name: nameField, first } = levels[level];
  const id = first + places[level].length;
  const place = { ...around, id, [idField]: id, [nameField]: name, [`${nameField}Hn`]: nameHn };
  places[level].push(place);
  return place;
};

function plant() {
  const around: Fields[] = [{ ...state }];
  for (const line of tree.trim().split('\n')) {
    const depth = line.search(/\S/) / 2;
    const [kind = '', ...names] = line.trim().split(' ');
    const [name = '', nameHn = ''] = names.map((text) => text.replaceAll('_', ' '));
    const parent = around[depth] ?? {};
    let place: Fields;
    if (kind === 'centre') {
      place = { ...add('hscHwc', parent, name, nameHn), ...add('gp', parent, name, nameHn) };
    } else if (kind === 'urban') {
      const urban = { ...parent, locationTypeId: 2, blockTypeId: 2 };
      const body = add('ulb', urban, `${name} Palika`, `${nameHn} पालिका`);
      const block = add('block', body, name, nameHn);
      const community = add('uchc', block, `${name} UCHC`, `${nameHn} शहरी सामुदायिक स्वास्थ्य केंद्र`);
      place = add('uphc', community, `${name} UPHC`, `${nameHn} शहरी प्राथमिक स्वास्थ्य केंद्र`);
    } else {
      const type = kind === 'block' ? { locationTypeId: 1, blockTypeId: 1 } : {};
      place = add(kind as Level, { ...parent, ...type }, name, nameHn);
    }
    around[depth + 1] = place;
  }
  for (const cluster of places.cluster) cluster.clusterCode = `C${cluster.id}`;
  for (const centre of places.hscHwc) centre.hscHwcCode = `H${centre.id}`;
  for (const gp of places.gp) gp.gpCode = `G${gp.id}`;
  for (const village of places.village) village.villageCode = `V${village.id}`;
  for (const ward of places.ward) ward.wardCode = `W${ward.id}`;
}
plant();

const workers = ['Kamla Bai', 'Sushma Kosle', 'Pramila Nag', 'Rekha Sori', 'Anita Baghel'];

/** Anganwadi centres: two in the first village, none in Bhelwadih, one everywhere else. */
export const anganwadis: Place[] = [...places.village, ...places.ward]
  .filter((place) => place.villageName !== 'Bhelwadih')
  .flatMap((place, index) => (index === 0 ? [place, place] : [place]))
  .map((place, index) => {
    const worker = workers[index % workers.length];
    return {
      ...place,
      id: 801 + index,
      anganwadiId: 801 + index,
      anganwadiCode: `A${801 + index}`,
      anganwadiCenterName: `${place.villageName ?? place.wardName} ${index === 1 ? 2 : 1}`,
      anganwadiSevikaName: worker,
      anganwadisevikaName: worker,
    };
  });

/** The names of every place that a record names by its id. */
export function placeNames(record: Fields): Fields {
  const names: Fields = {};
  for (const [level, { id, name, first }] of Object.entries(levels)) {
    const place = places[level as Level][Number(record[id]) - first];
    if (!place) continue;
    names[name] = place[name];
    names[`${name}Hn`] = place[`${name}Hn`];
  }
  return names;
}

/** Whether a place or person lies within a filter; what the filter leaves empty or 0 does not narrow it. */
export function liesWithin(place: Fields, filter: Fields): boolean {
  return Object.values(levels).every(({ id }) => {
    const one = filter[id] ?? (id === 'hscHwcId' ? filter.hscHWCId : undefined);
    const many = filter[`${id}s`];
    const wanted = [one, ...(Array.isArray(many) ? many : [])].filter((value) => Number(value) > 0);
    return wanted.length === 0 || wanted.some((value) => Number(value) === Number(place[id]));
  });
}

/** The units of the level that a location filter asks for. */
export function locations(filter: Fields): Place[] {
  const hierarchy = Number(filter.hierarchyTypeId ?? 0);
  const isSet = (field: string) => Number(filter[field] ?? 0) > 0;
  const urban = Number(filter.locationTypeId) === 2;
  const within = (level: Level, but: string[] = []) =>
    places[level].filter((place) =>
      liesWithin(place, Object.fromEntries(Object.entries(filter).filter(([field]) => !but.includes(field)))),
    );
  const centre = isSet('clusterId') || isSet('hscHWCId') || isSet('hscHwcId') || isSet('gpId');

  if (filter.blockFacilityType) {
    const isPrimary = filter.blockFacilityType === 'uphc';
    return within(isPrimary ? 'uphc' : 'uchc').map((place) => ({
      ...place,
      uphcName: isPrimary ? place.uphcName : place.uchcName,
      uphcNameHn: isPrimary ? place.uphcNameHn : place.uchcNameHn,
    }));
  }
  // A request for the urban bodies has a key for their place, left open. Any other has 12 as the level of a post.
  const asksForBodies = hierarchy === 12 && ('ulbId' in filter || 'blockId' in filter);
  if (asksForBodies && !isSet('blockId') && !isSet('ulbId')) return within('ulb');
  if (!isSet('districtId')) return places.district;
  if (!isSet('blockId') && (!isSet('ulbId') || hierarchy === 0)) {
    const types = ['locationTypeId', 'blockTypeId'].filter(isSet);
    return within('block', ['clusterId', 'hscHWCId', 'gpId']).filter((block) =>
      types.every((type) => Number(block[type]) === Number(filter[type])),
    );
  }
  if (isSet('hscHWCId') && (hierarchy === 0 || hierarchy === 6)) {
    // An urban health centre goes by the id of its cluster.
    return urban
      ? places.ward.filter((ward) => ward.clusterId === Number(filter.hscHWCId))
      : within('village');
  }
  if (hierarchy === 10) return within('ward');
  if (hierarchy === 8) return within('village');
  if (hierarchy === 7) return within(isSet('gpId') ? 'village' : 'gp');
  if (hierarchy === 6 && !urban) return within(centre ? 'village' : 'hscHwc');
  const clusters = within('cluster', ['clusterId']);
  // Urban health centres are listed by cluster.
  return hierarchy === 6
    ? clusters.map((place) => ({
        ...place,
        hscHwcName: place.clusterName,
        hscHwcNameHn: place.clusterNameHn,
      }))
    : clusters;
}
