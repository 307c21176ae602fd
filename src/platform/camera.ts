import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';
import {
  getPendingResultAsync,
  launchCameraAsync,
  requestCameraPermissionsAsync,
  type ImagePickerAsset,
} from 'expo-image-picker';

import type { PickedFile } from './documents';

const WIDTH = 300;
const HEIGHT = 400;

/** Takes one picture, cropped and reduced to 300 by 400. Gives none when the user turns back. */
export async function takePicture(): Promise<PickedFile | undefined> {
  const { granted } = await requestCameraPermissionsAsync();
  if (!granted) throw new Error('the camera may not be used');
  const { assets } = await launchCameraAsync({
    mediaTypes: ['images'],
    allowsEditing: true,
    aspect: [WIDTH, HEIGHT],
    quality: 1,
  });
  return reduced(assets?.[0]);
}

/** The picture of a camera behind which Android ended the app. A browser never has one. */
export async function pictureOfLastStart(): Promise<PickedFile | undefined> {
  const result = await getPendingResultAsync();
  return reduced(result && 'assets' in result ? result.assets?.[0] : undefined);
}

async function reduced(photo: ImagePickerAsset | undefined): Promise<PickedFile | undefined> {
  if (!photo) return undefined;

  // Not every camera lets the user crop, and a picture must not be squeezed.
  const scale = Math.min(photo.width / WIDTH, photo.height / HEIGHT);
  const width = Math.floor(WIDTH * scale);
  const height = Math.floor(HEIGHT * scale);
  const image = await ImageManipulator.manipulate(photo.uri)
    .crop({
      originX: Math.floor((photo.width - width) / 2),
      originY: Math.floor((photo.height - height) / 2),
      width,
      height,
    })
    .resize({ width: WIDTH, height: HEIGHT })
    .renderAsync();
  const { uri } = await image.saveAsync({ format: SaveFormat.JPEG, compress: 1 });
  return { uri, type: 'image/jpeg' };
}
