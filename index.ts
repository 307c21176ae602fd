import { registerRootComponent } from 'expo';

import { backgroundTask } from '@/platform/backgroundTask';
import { showInPhoneFrame } from '@/platform/phoneFrame';
import { App } from '@/shell/App';
import { performBackgroundTask } from '@/shell/start/background';

if (!showInPhoneFrame()) {
  // Also when the phone loads this file for the work alone, without a screen.
  backgroundTask.define(() => performBackgroundTask());
  registerRootComponent(App);
}
