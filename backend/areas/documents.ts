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
};

const accepted = (read: Json[] = []) =>
  data([{ status: { id: '0', type: 'validation', name: 'success', description: '' }, data: read }]);

const isDataUrl = (text: unknown) => typeof text === 'string' && /^data:[\w.+-]+\/[\w.+-]+;base64,.+/.test(text);

export default {
  'POST /activations/ocr/validations/document': ({ body }) => {
    const [resource, ...others] = body.resources ?? [];
    if (!body.validation_type || !body.channel || others.length || !isDataUrl(resource?.image)) {
      return refuse(400, { message: 'La foto no llegó completa' });
    }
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
