import { tf, TinyFaceDetector, TinyFaceDetectorOptions } from '@vladmandic/face-api';
import manifest from '@vladmandic/face-api/model/tiny_face_detector_model-weights_manifest.json';
import weights from '@vladmandic/face-api/model/tiny_face_detector_model.bin?url';

/** Shares of the picture's width and height. */
export interface FacePlace {
  left: number;
  top: number;
  width: number;
  height: number;
}

let detector: Promise<TinyFaceDetector> | undefined;

/** The weights come with the app, so that no face is ever looked for elsewhere. */
async function load(): Promise<TinyFaceDetector> {
  const content = await (await fetch(weights)).arrayBuffer();
  const loaded = new TinyFaceDetector();
  loaded.loadFromWeightMap(
    tf.io.decodeWeights(content, manifest[0]!.weights as Parameters<typeof tf.io.decodeWeights>[1]),
  );
  return loaded;
}

/** The faces in a picture that has been drawn. */
export async function findFaces(picture: HTMLImageElement): Promise<FacePlace[]> {
  detector ??= load();
  const faces = await (await detector).locateFaces(picture, new TinyFaceDetectorOptions());
  const { naturalWidth, naturalHeight } = picture;
  return faces.map(({ box }) => ({
    left: box.x / naturalWidth,
    top: box.y / naturalHeight,
    width: box.width / naturalWidth,
    height: box.height / naturalHeight,
  }));
}
