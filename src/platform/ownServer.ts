/** On a phone without a server address of its own: this machine's demo server, through `adb reverse`. */
export const ownServer = 'http://localhost:4300';
