import type { Dialog, System } from './system';

type Texts = Readonly<Record<string, string | undefined>>;

/** The buttons of Android's dialogs by the numbers that it gives them. */
export const androidButtons = { buttonPositive: -1, buttonNegative: -2, buttonNeutral: -3 } as const;

/** The native halves of alerts, and of iOS's action sheets. */
export function createDialogs({ dialogs }: System) {
  function open(text: string, answers: readonly (readonly [string | undefined, () => void])[]) {
    const dialog: Dialog = {
      text,
      answers: new Map(
        answers.flatMap(([name, answer]) => {
          const choose = () => {
            dialogs.splice(dialogs.indexOf(dialog), 1);
            answer();
          };
          return name === undefined ? [] : [[name, choose] as const];
        }),
      ),
    };
    dialogs.push(dialog);
  }
  const join = ({ title, message }: Texts) => [title, message].filter(Boolean).join(' ');

  return {
    DialogManagerAndroid: {
      showAlert(texts: Texts, _fail: unknown, answer: (action: string, button: number) => void) {
        const buttons = Object.entries(androidButtons);
        open(
          join(texts),
          buttons.map(([name, number]) => [texts[name], () => answer('buttonClicked', number)]),
        );
      },
    },
    AlertManager: {
      alertWithArgs(request: { readonly buttons?: readonly Texts[] }, answer: (id: number) => void) {
        const buttons = request.buttons?.flatMap((button) => Object.entries(button)) ?? [];
        open(
          join(request as Texts),
          buttons.map(([id, name]) => [name, () => answer(Number(id))]),
        );
      },
    },
    ActionSheetManager: {
      showActionSheetWithOptions(
        request: { readonly options: readonly string[] },
        answer: (index: number) => void,
      ) {
        open(
          join(request as unknown as Texts),
          request.options.map((name, index) => [name, () => answer(index)]),
        );
      },
    },
  };
}
