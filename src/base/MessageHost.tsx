import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';

import { Overlay, Toast } from './Overlay';
import { answer, shownAlert } from './alerts';
import { SecondTap } from './doubleTap';

/** Draws the alerts and toasts of the whole app. Mounted once, above every screen. */
export function MessageHost() {
  return (
    <>
      <Toast />
      <Alert />
    </>
  );
}

function Alert() {
  const alert = shownAlert.use();
  // Remounted for each alert: in the browser, the modal that was mounted last is on top.
  // What lay under its button must not take the second tap on that.
  if (!alert) return <SecondTap />;
  return (
    // Only a button closes an alert: neither the phone's back button nor a tap beside it.
    <Overlay transparent animationType="fade" onRequestClose={() => {}}>
      <View style={styles.cover}>
        <View style={styles.card} accessibilityRole="alert" accessibilityViewIsModal>
          <Text style={styles.title}>{alert.title}</Text>
          <ScrollView style={styles.scroll}>
            <Text style={styles.message}>{alert.message}</Text>
          </ScrollView>
          <View style={styles.buttons}>
            {alert.buttons.map((button) => (
              <Pressable
                key={button.label}
                accessibilityRole="button"
                style={({ pressed }) => [styles.button, pressed && styles.pressed]}
                onPress={() => answer(alert, button)}
              >
                <Text style={styles.label}>{button.label}</Text>
              </Pressable>
            ))}
          </View>
        </View>
      </View>
    </Overlay>
  );
}

const styles = StyleSheet.create({
  cover: { flex: 1, justifyContent: 'center', padding: 24, backgroundColor: 'rgba(0, 0, 0, 0.5)' },
  card: {
    width: '100%',
    maxWidth: 400,
    maxHeight: '90%',
    alignSelf: 'center',
    borderRadius: 10,
    padding: 20,
    paddingBottom: 8,
    backgroundColor: '#fff',
  },
  title: { fontSize: 18, fontWeight: 'bold', color: '#202020', marginBottom: 10 },
  scroll: { flexGrow: 0 },
  message: { fontSize: 16, lineHeight: 24, color: '#363636' },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end', marginTop: 12 },
  button: {
    minWidth: 72,
    minHeight: 48,
    paddingHorizontal: 12,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pressed: { opacity: 0.5 },
  label: { fontSize: 16, fontWeight: 'bold', color: '#14783a' },
});
