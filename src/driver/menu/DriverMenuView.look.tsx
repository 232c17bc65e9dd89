import { StyleSheet, View } from 'react-native';
import type { Looks } from '../../ui/look/Stage';
import { DriverMenuView } from './DriverMenuView';
import { acceptanceFigure, ratingFigure, scoreFigure } from './driverMenuFigures';

const press = () => undefined;
const menu = { photo: null, photoTry: 0, onClose: press, onItem: press, onLogOut: press };
const place = { ...StyleSheet.absoluteFill, width: '88%', backgroundColor: '#FFFFFF' } as const;

export default {
  figures: (
    <View style={place}>
      <DriverMenuView
        {...menu}
        name="Thandi Mokoena"
        unread={150}
        figures={[
          { value: '88/100', caption: 'Provisional score', spoken: '88' },
          ratingFigure({ count: 8, average: 4.9 }, false),
          { value: '100%', caption: 'Acceptance rate', spoken: '100%' },
        ]}
      />
    </View>
  ),
  unknown: (
    <View style={place}>
      <DriverMenuView
        {...menu}
        name="Nkosinathi-Johannes van der Westhuizen"
        unread={0}
        figures={[scoreFigure(null), ratingFigure(null, true), acceptanceFigure(null)]}
      />
    </View>
  ),
} satisfies Looks;
