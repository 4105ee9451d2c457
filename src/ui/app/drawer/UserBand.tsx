import { useState } from 'react';
import { Image, StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import type { User } from '@/core/documents';
import { getUser } from '@/core/selectors';
import { useTheme } from '@/ui/kit/theme';

/** The drawer's head: who is signed in. */
export function UserBand() {
  const { palette, typography } = useTheme();
  const user = useSelector(getUser);
  return (
    <View style={[styles.band, { backgroundColor: palette.primaryShade6.main }]}>
      {user && <Avatar user={user} />}
      <View style={styles.texts}>
        <Text numberOfLines={1} style={[typography.normal16px, styles.text]}>
          {user && `${user.firstName ?? ''} ${user.lastName ?? ''}`}
        </Text>
        <Text numberOfLines={1} style={[typography.normal12px, styles.text]}>
          {user?.email}
        </Text>
      </View>
    </View>
  );
}

function Avatar({ user }: { readonly user: User }) {
  const { palette, typography } = useTheme();
  // Photos lie on other servers, which may be out of reach.
  const [missingPhoto, setMissingPhoto] = useState<string>();
  const { photo } = user;
  if (photo && photo !== missingPhoto) {
    return <Image source={{ uri: photo }} onError={() => setMissingPhoto(photo)} style={styles.avatar} />;
  }
  return (
    <View style={[styles.avatar, { backgroundColor: palette.primaryShade3.main }]}>
      <Text aria-hidden style={[typography.normal18px, styles.text]}>
        {getInitials(user)}
      </Text>
    </View>
  );
}

function getInitials({ firstName, lastName, email }: User): string {
  const words = firstName && lastName ? [firstName, lastName] : [email ?? ''];
  return words.map((word) => Array.from(word)[0]?.toUpperCase()).join('');
}

const styles = StyleSheet.create({
  band: { height: 96, flexDirection: 'row', alignItems: 'center', paddingHorizontal: 16 },
  avatar: { width: 48, height: 48, borderRadius: 24, alignItems: 'center', justifyContent: 'center' },
  texts: { flex: 1, marginLeft: 14 },
  text: { color: '#fff' },
});
