/*
 * Answers with the balance in the world's state, as money.
 */
import { data, money, type Area } from '../answers';

export default {
  'GET /sales/balance': ({ world }) => {
    const { balance } = world.state;
    return data({ balance: money(balance) });
  },
} satisfies Area;
