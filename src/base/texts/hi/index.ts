// One file for each room or feature, so that nobody has to look for a text in a list of thousands.
import common from './common.json';

export const hindi: Record<string, string> = Object.assign({}, common);
