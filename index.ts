// First of all: random ids and password salts need a secure source, which phones do not offer by themselves.
import 'react-native-get-random-values';
// Before React, which looks for `setImmediate` only once.
import '@/ui/kit/immediate';
import { registerRootComponent } from 'expo';
import { AppRoot } from '@/start/AppRoot';

registerRootComponent(AppRoot);
