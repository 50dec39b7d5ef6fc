async function listCameras(): Promise<MediaDeviceInfo[]> {
  const devices = await navigator.mediaDevices.enumerateDevices();
  return devices.filter((device) => device.kind === 'videoinput');
}

/**
 * The id of the camera that reads codes in a browser: the last one that calls itself a rear camera, else the last
 * one. Nothing without a camera.
 */
export async function findScannerCamera(): Promise<string | undefined> {
  let cameras = await listCameras();
  if (cameras.some((camera) => !camera.label)) {
    // Browsers name the cameras, and tell them apart, only once the user lets the page have one.
    const stream = await navigator.mediaDevices.getUserMedia({ video: true });
    cameras = await listCameras();
    stream.getTracks().forEach((track) => track.stop());
  }
  return (cameras.filter((camera) => /back|trasera/i.test(camera.label)).at(-1) ?? cameras.at(-1))?.deviceId;
}
