import { Component, createContext, type ReactNode, use } from 'react';
import { StyleSheet, View } from 'react-native';
import { shared, space } from '../base/tokens';
import { Empty } from '../Empty';
import { Button } from '../kits/riderKit';
import { SafeArea } from './SafeArea';
import { Scroll } from './Scroll';

/**
 * The way to help that must stay in reach whatever fails: what the app draws on each page that is shut. It is null
 * beneath a bar that has it, since two buttons for one thing make people think.
 */
export const HelpContext = createContext<ReactNode>(undefined);

export type PageBoundaryProps = {
  /** Names what is shown: a fault is over once that changes. */
  shows?: string;
  /** Ways out, beside trying again. */
  exit?: ReactNode;
  /** It is a part of a page that scrolls. */
  part?: boolean;
  /** Stands in place of what failed, where that is no page. */
  instead?: ReactNode;
  children: ReactNode;
};
type State = { failed: boolean; shows: string | undefined };

/** Keeps the fault of one page from taking the rest of the app, and the way to help, with it. */
export class PageBoundary extends Component<PageBoundaryProps, State> {
  override state: State = { failed: false, shows: this.props.shows };

  static getDerivedStateFromError() {
    return { failed: true };
  }

  static getDerivedStateFromProps({ shows }: PageBoundaryProps, state: State) {
    return shows === state.shows ? null : { failed: false, shows };
  }

  override render() {
    const { exit, part = false, instead, children } = this.props;
    if (!this.state.failed) return children;
    if (instead !== undefined) return instead;
    const notice = <FaultNotice exit={exit} onRetry={() => this.setState({ failed: false })} />;
    return part ? notice : <WholePage>{notice}</WholePage>;
  }
}

export const FaultNotice = ({ exit, onRetry }: { exit?: ReactNode; onRetry: () => void }) => (
  <View style={styles.notice}>
    <Empty
      icon="alert"
      title="Couldn’t display this page. Try again."
      text="Nothing that you saved is lost."
    />
    <Button title="Try again" onPress={onRetry} />
    {exit}
    <View style={styles.help}>{use(HelpContext)}</View>
  </View>
);

const WholePage = ({ children }: { children: ReactNode }) => (
  <View style={styles.page}>
    <SafeArea>
      <Scroll>{children}</Scroll>
    </SafeArea>
  </View>
);

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: shared.white },
  notice: { gap: space.l, padding: space.l },
  help: { alignItems: 'center' },
});
