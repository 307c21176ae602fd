import { day } from '../calls';
import type { DemoFeature } from '../feature';
import type { Fields } from '../store';

const events = (): Fields[] => {
  const eventURL = 'https://example.org/events';
  return [
    {
      id: 1,
      eventTitle: 'Nutrition month',
      eventDetails: 'पोषण माह: हर गाँव में वज़न मेला',
      eventDate: day(5),
      eventURL,
    },
    {
      id: 2,
      eventTitle: 'Immunisation week',
      eventDetails: 'टीकाकरण सप्ताह: ड्यू लिस्ट तैयार रखें',
      eventDate: day(12),
      eventURL,
    },
    {
      id: 3,
      eventTitle: 'Cluster meeting',
      eventDetails: 'क्लस्टर बैठक: डायरी साथ लाएँ',
      eventDate: day(20),
      eventURL,
    },
  ];
};

export const eventsDemo: DemoFeature = {
  answers: {
    getNewEventListByUsercode: events,
    saveEventClickCount({ store, body, user }) {
      store.put('eventClicks', { eventId: body.eventId, userId: user.id });
      return null;
    },
    sendDeviceInfoData({ store, body, user }) {
      store.put('devices', { ...body, id: user.id });
      return null;
    },
  },
};
