/*
 * Judges the photos and files that a journey uploads. The text read from a photo isn't recognised
 * from the image but looked up by the declared type and sub-type. Incomplete requests are refused,
 * while a picture whose format contradicts its declaration gets an error verdict. An accepted
 * national id marks its journey in a set kept in the world.
 */
import { data, refuse, type Area, type Json } from '../answers';

/** What stands on the papers that the shop's customers bring. */
const readings: Record<string, Json[]> = {
  'national_id front_image': [
    { key: 'identification', value: '0011503900012K' },
    { key: 'first_name', value: 'María José' },
    { key: 'last_name', value: 'Téllez Obando' },
    { key: 'birth_date', value: '1990-03-15' },
  ],
  'national_id back_image': [
    { key: 'identification', value: '0011503900012K' },
    { key: 'address', value: 'Barrio Monseñor Lezcano, Managua' },
    { key: 'expedition_date', value: '2019-08-02' },
  ],
  'device front_image': [{ key: 'brand', value: 'Samsung' }],
  'device back_image': [{ key: 'model', value: 'Galaxy A15' }],
  'sim_card sim_card': [
    { key: 'icc_id', value: '8950512345678901234' },
    { key: 'msisdn', value: '87654321' },
  ],
};

/** How the backend judges a picture: "success", "reject" or "error". */
export const judgement = (name: string, description = '', read: Json[] = []) =>
  data([{ status: { id: name === 'success' ? '0' : '12', type: 'validation', name, description }, data: read }]);

/**
 * A pair without an entry in readings arrives as undefined, which the default parameter turns into
 * an empty list.
 */
const accepted = (read?: Json[]) => judgement('success', '', read);

/** The journeys of which a document was accepted. */
export const photographed = () => new Set<string>();

/** The pictures that are no photo of a journey, and so name none. */
const withoutJourney = new Set(['sim_card']);

/**
 * At least one character must follow the base64 header, so an empty upload fails.
 */
const isDataUrl = (text: unknown) => typeof text === 'string' && /^data:[\w.+-]+\/[\w.+-]+;base64,.+/.test(text);

export default {
  'POST /activations/ocr/validations/document': ({ world, body }) => {
    const [resource, ...others] = body.resources ?? [];
    // A sim_card photo may come without a request_id; for other types it must be a string.
    const isNamed = typeof body.request_id === 'string' || withoutJourney.has(resource?.type);
    if (!isNamed || !body.validation_type || !body.channel || others.length || !isDataUrl(resource?.image)) {
      return refuse(400, { message: 'La foto no llegó completa' });
    }
    // image/jpeg gives jpg, the spelling that image_type has to use for such a photo. A data URL
    // that isn't an image gives undefined.
    const format = /^data:image\/(\w+)/.exec(resource.image)?.[1].replace('jpeg', 'jpg');
    if (!resource.sub_type || format !== resource.image_type) {
      return judgement('error', 'No pudimos abrir la foto. Tómala otra vez.');
    }
    // Either side of the document is enough to mark the journey, and the set absorbs the second
    // one.
    if (resource.type === 'national_id') world.keep(photographed).add(body.request_id);
    return accepted(readings[`${resource.type} ${resource.sub_type}`]);
  },

  'POST /files': ({ body }) => {
    const [file, ...others] = body.resources ?? [];
    if (!body.request_id || !file?.name || others.length || !isDataUrl(file.data)) {
      return refuse(400, { message: 'El archivo no llegó completo' });
    }
    return accepted();
  },
} satisfies Area;
