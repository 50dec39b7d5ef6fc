import { mkdirSync, renameSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { Code128Reader } from '@zxing/library';
import QRCode from 'qrcode';
import config from '../playwright.config';

/** What the film shows: a SIM's barcode in the middle, unless another is asked for, and a QR code above it. */
export const simCode = '89505020000123456789';
export const qrText = 'KALVORA-INVITACION-7F3A';

const width = 720;
const height = 1280;
const white = 235;
const black = 16;

/** Widths of bars and gaps in turn. Pairs of digits share a symbol, as on a real SIM. */
function barcodeWidths(digits: string): number[] {
  const [startPairs, stop, singles] = [105, 106, 100];
  const pairs = digits.match(/\d\d/g)!.map(Number);
  const last = digits.length % 2 ? [singles, Number(digits.at(-1)) + 16] : [];
  const symbols = [...pairs, ...last];
  const check = symbols.reduce((sum, symbol, index) => sum + symbol * (index + 1), startPairs) % 103;
  return [startPairs, ...symbols, check, stop].flatMap((symbol) => [...Code128Reader['CODE_PATTERNS'][symbol]]);
}

function drawFrame(barcode: string): Buffer {
  const picture = Buffer.alloc(width * height, white);
  const fill = (x: number, y: number, w: number, h: number) => {
    for (let row = y; row < y + h; row++) picture.fill(black, row * width + x, row * width + x + w);
  };

  const bar = 3;
  const widths = barcodeWidths(barcode);
  let x = Math.round((width - bar * widths.reduce((sum, one) => sum + one)) / 2);
  widths.forEach((one, index) => {
    if (index % 2 === 0) fill(x, height / 2 - 60, one * bar, 120);
    x += one * bar;
  });

  const { modules } = QRCode.create(qrText);
  const dot = 9;
  const left = Math.round((width - dot * modules.size) / 2);
  for (let row = 0; row < modules.size; row++) {
    for (let column = 0; column < modules.size; column++) {
      if (modules.get(row, column)) fill(left + column * dot, 230 + row * dot, dot, dot);
    }
  }
  return picture;
}

/** A film for Chromium's fake camera; gives its path. */
function codesFilm(barcode: string): string {
  const folder = join(tmpdir(), 'kalvora-e2e');
  const file = join(folder, `codes-${barcode}.y4m`);
  const colours = Buffer.alloc((width * height) / 2, 128);
  const frame = Buffer.concat([Buffer.from('FRAME\n'), drawFrame(barcode), colours]);
  mkdirSync(folder, { recursive: true });
  // Workers write it at the same time: each puts a whole file in place.
  const own = `${file}.${process.pid}`;
  writeFileSync(
    own,
    Buffer.concat([Buffer.from(`YUV4MPEG2 W${width} H${height} F10:1 Ip A1:1 C420mpeg2\n`), frame, frame]),
  );
  renameSync(own, file);
  return file;
}

/** For `test.use`: a browser whose camera shows the film, with a SIM's barcode or another one. */
export function filmCamera(barcode = simCode) {
  const { launchOptions } = config.use!;
  return {
    launchOptions: {
      ...launchOptions,
      args: [
        ...launchOptions!.args!,
        '--use-fake-device-for-media-stream',
        // A browser without windows has nothing that could ask for the permission, and would refuse.
        '--use-fake-ui-for-media-stream',
        `--use-file-for-fake-video-capture=${codesFilm(barcode)}`,
      ],
    },
    permissions: ['camera'],
  };
}
