import { registerRootComponent } from 'expo';
import { AppRoot } from '@/start/AppRoot';

registerRootComponent(AppRoot);
