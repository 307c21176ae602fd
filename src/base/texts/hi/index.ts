// One file for each room, and common.json for what several features say. A feature's own texts lie in its folder.
import base from './base.json';
import common from './common.json';
import components from './components.json';
import download from './download.json';
import forms from './forms.json';
import home from './home.json';
import lists from './lists.json';
import notifications from './notifications.json';
import pickers from './pickers.json';
import records from './records.json';
import referenceData from './reference-data.json';
import server from './server.json';
import shell from './shell.json';
import store from './store.json';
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
);
