// One file for each room or feature, so that nobody has to look for a text in a list of thousands.
import base from './base.json';
import common from './common.json';
import components from './components.json';
import couples from './couples.json';
import download from './download.json';
import families from './families.json';
import forms from './forms.json';
import home from './home.json';
import lists from './lists.json';
import notifications from './notifications.json';
import pickers from './pickers.json';
import profile from './profile.json';
import records from './records.json';
import referenceData from './reference-data.json';
import server from './server.json';
import shell from './shell.json';
import store from './store.json';
import supervision from './supervision.json';
import sync from './sync.json';

export const hindi: Record<string, string> = Object.assign(
  {},
  common,
  base,
  server,
  store,
  components,
  pickers,
  forms,
  lists,
  records,
  referenceData,
  download,
  sync,
  shell,
  home,
  notifications,
  families,
  couples,
  supervision,
  profile,
);
