import { Txt } from '../base/Txt';
import { IconButton } from '../IconButton';
import { Button } from '../kits/riderKit';
import { Loading } from '../Loading';
import type { Looks } from '../look/Stage';
import { TextLink } from '../TextLink';
import { FootedPage } from './FootedPage';
import { TopBar } from './TopBar';

const press = () => undefined;
const bar = <TopBar title="Schedule a ride" onBack={press} />;

export default {
  page: (
    <FootedPage
      top={
        <TopBar
          title="Trip receipt and invoice"
          onBack={press}
          line
          right={<IconButton label="Share" icon="share" onPress={press} />}
        />
      }
      footer={<Button title="Confirm pickup time" onPress={press} />}
    >
      {Array.from({ length: 30 }, (_, line) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the lines are all alike
        <Txt key={line}>The page scrolls between its head and its foot.</Txt>
      ))}
    </FootedPage>
  ),
  'short page': (
    <FootedPage top={bar} footer={<TextLink title="Not now" onPress={press} />}>
      <Txt>Little to say.</Txt>
    </FootedPage>
  ),
  loading: (
    <FootedPage top={<TopBar title="Profile" centred onBack={press} />}>
      <Loading text="Opening your account…" />
    </FootedPage>
  ),
} satisfies Looks;
