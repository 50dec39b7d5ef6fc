import { data, type Area } from '../answers';

const money = new Intl.NumberFormat('en-US', { minimumFractionDigits: 2, maximumFractionDigits: 2 });

export default {
  'GET /sales/balance': ({ world }) => {
    const { balance } = world.state;
    return data({ balance: { value: balance, formattedValue: money.format(balance) } });
  },
} satisfies Area;
