/*
 * Holds the built-in texts of the connection screen in the shape of a configuration document, so
 * that the component reads them just like those from the backend. The names are what ties them to
 * the screen: its view looks up "retry", "title" and "description", and pairs names such as
 * "accordion-two-title" and "accordion-two-content". Renaming one half of a pair drops that item,
 * and the order of the titles is the order of the items.
 */
import { ConfigurationDocument, FormObject } from '@core/config/configuration-document';

/**
 * Fills in what the entries share; spreading the result adds more, as the title does with its
 * icon.
 */
const label = (name: string, text: string): FormObject => ({
  name,
  type: 'label',
  show: true,
  show_label: true,
  label: text,
  parameters: [],
});

/** What the screen says until the backend has sent its own texts. */
export const NoConnectionDefaultContent: ConfigurationDocument = {
  actions: [{ name: 'retry', type: 'button', show: true, show_label: true, label: 'INTENTA DE NUEVO', parameters: [] }],
  form_objects: [
    { ...label('title', 'Problema de conexión'), icon: { url: 'assets/icons/no-conecction.svg', show: true } },
    label('description', 'Queremos ayudarte a solucionar tu problema. Por favor verfica lo siguiente:'),
    label('accordion-one-title', 'Activa tus datos móviles o wifi'),
    label(
      'accordion-one-content',
      'Asegúrate de tener los datos móviles o el WiFi encendidos en la configuración de tu teléfono. Si navegas utilizando un chip Kuvo el uso de esta aplicación es gratuito y no necesitas tener Megas disponibles para su funcionamiento.</br>Si estás en una red Wi - Fi que tengas encendida la opción en tu panel de notificaciones y que se muestre como conectado',
    ),
    label('accordion-two-title', 'Desactiva el modo avión'),
    label(
      'accordion-two-content',
      'Verifica en tu panel de notificaciones o en los ajustes de conexión de tu teléfono que tengas desactivado el modo avión.',
    ),
    label('accordion-three-title', 'Verifica que tengas señal'),
    label(
      'accordion-three-content',
      'Observa en tu barra de estado si tienes señal móvil o Wi-Fi. Si no tienes señal en este momento, intenta de nuevo cuando estés en una ubicación con mejor señal.',
    ),
  ],
};
