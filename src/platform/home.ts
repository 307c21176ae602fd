/** On a phone without a server address of its own: this machine's demo server, through `adb reverse`. */
export const home = 'http://localhost:4300';
