import { onBeforeUnmount, onMounted, ref, type Ref } from 'vue';

const stop = (stream: MediaStream | null) => stream?.getTracks().forEach(track => track.stop());

/** The picture's edges as the view shows them: its middle, in the view's proportions. */
function middle(width: number, height: number, ratio: number) {
  const cutWidth = Math.min(width, height * ratio);
  const cutHeight = cutWidth / ratio;
  return { left: (width - cutWidth) / 2, top: (height - cutHeight) / 2, width: cutWidth, height: cutHeight };
}

/** Shows the camera's picture in a video element for as long as its component lives. */
export function useLiveCamera(video: Readonly<Ref<HTMLVideoElement | null>>, isFront: Ref<boolean>) {
  const state = ref<'starting' | 'live' | 'failed'>('starting');
  const hasOthers = ref(false);
  let stream: MediaStream | null = null;
  let turns = 0;

  /** Starts anew where the phone has taken the camera away: for the time in the background, or for a call. */
  const resume = () => {
    if (document.visibilityState === 'visible' && stream?.getVideoTracks()[0]?.readyState === 'ended') void start();
  };

  async function start(): Promise<void> {
    const turn = ++turns;
    state.value = 'starting';
    stop(stream);
    try {
      const next = await navigator.mediaDevices.getUserMedia({
        video: { facingMode: isFront.value ? 'user' : 'environment', width: { ideal: 1920 }, height: { ideal: 1920 } },
      });
      // The camera was left or switched meanwhile: nobody else would put this one's light out.
      if (turn !== turns || !video.value) return stop(next);
      stream = next;
      next.getVideoTracks()[0]?.addEventListener('ended', resume);
      video.value.srcObject = next;
      await video.value.play();
      hasOthers.value =
        (await navigator.mediaDevices.enumerateDevices()).filter(({ kind }) => kind === 'videoinput').length > 1;
      if (turn === turns) state.value = 'live';
    } catch {
      if (turn === turns) state.value = 'failed';
    }
  }

  function turnRound(): Promise<void> {
    isFront.value = !isFront.value;
    return start();
  }

  /** The picture of this moment, `ratio` times as wide as high. */
  async function takePicture(ratio: number): Promise<Blob> {
    const { videoWidth, videoHeight } = video.value!;
    const cut = middle(videoWidth, videoHeight, ratio);
    const canvas = document.createElement('canvas');
    canvas.width = Math.round(cut.width);
    canvas.height = Math.round(cut.height);
    canvas
      .getContext('2d')!
      .drawImage(video.value!, cut.left, cut.top, cut.width, cut.height, 0, 0, canvas.width, canvas.height);
    const picture = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/jpeg', 0.92));
    if (!picture) throw new Error('The camera gave no picture');
    return picture;
  }

  onMounted(() => {
    document.addEventListener('visibilitychange', resume);
    void start();
  });
  onBeforeUnmount(() => {
    document.removeEventListener('visibilitychange', resume);
    turns++;
    stop(stream);
  });
  return { state, hasOthers, turnRound, takePicture };
}
