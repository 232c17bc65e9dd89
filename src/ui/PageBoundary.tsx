import { Component, type ReactNode } from 'react';
import { Empty } from './Empty';
import { Button } from './riderKit';

type Props = { children: ReactNode };

/** Keeps the fault of one page from taking the rest of the app, and the way to help, with it. */
export class PageBoundary extends Component<Props, { failed: boolean }> {
  override state = { failed: false };

  static getDerivedStateFromError() {
    return { failed: true };
  }

  override render() {
    if (!this.state.failed) return this.props.children;
    return (
      <Empty
        icon="alert"
        title="Couldn’t display this page. Try again."
        text="The rest of the app still works."
      >
        <Button title="Try again" secondary onPress={() => this.setState({ failed: false })} />
      </Empty>
    );
  }
}
