import type { Phone } from './phone';

export async function signIn(phone: Phone): Promise<void> {
  await phone.press('I ALREADY HAVE A ZENTIMO ACCOUNT');
  await phone.press('Sign in with email');
  await phone.fill('Your Email Address', 'ada@example.com');
  await phone.press('Continue With Email');
  await phone.fill('Your Password', 'correct horse');
  await phone.press('login');
  await phone.findButton('Open navigation');
}

export async function addTask(phone: Phone, line: string): Promise<void> {
  await phone.press('Add');
  await phone.press('Add Task');
  await phone.fill('Task name', line);
  await phone.press('Save task');
  await phone.findButton('Add');
}

export async function openSection(phone: Phone, name: string): Promise<void> {
  await phone.press('Open navigation');
  await phone.press(name);
  await phone.findButton('Open navigation');
}
