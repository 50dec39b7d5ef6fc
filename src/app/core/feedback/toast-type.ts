export type ToastType = 'error' | 'success' | 'warning' | 'info';

const looks: Record<string, { icon: string; color: string }> = {
  error: { icon: 'assets/icons/error.svg', color: 'danger' },
  success: { icon: 'assets/icons/confirmation-sales.svg', color: 'success' },
  warning: { icon: 'assets/icons/alert.svg', color: 'warning' },
  info: { icon: 'assets/icons/information-toast.svg', color: 'highlight' },
};

/** Icon and colour of a kind of message. A kind from a document may be none of the four. */
export function toastLook(type: string): { icon?: string; color: string } {
  return looks[type] ?? { color: 'success' };
}
