import { test } from 'vitest';
import { rowOf, signInWith, visit } from './app';
test('look', () => visit(async (page) => {
 const other = await signInWith(page, [{ id: 'Trip' }]);
 await other.put({ 'taskDetails/d1': { taskId: 'Trip', note: '<h2>Head</h2><p>a <b>b</b> <a href="https://a.example">link</a></p><table><tr><td>c</td><td>d</td></tr></table><ul><li>outer<ol><li>inner</li></ol></li></ul>' } });
 await page.setViewportSize({width:320,height:568});
 await rowOf(page, 'Trip').getByText('Trip', { exact: true }).click();
 await page.getByRole('button', { name: 'Edit task' }).click();
 await page.getByRole('button', { name: 'Add note', exact: true }).click();
 const shots:string[]=[]; const s=async()=>{await page.waitForTimeout(600);shots.push((await page.screenshot()).toString('base64'))};
 await s(); await page.getByRole('button', { name: 'Edit note' }).click(); await s();
 for(let i=0;i<40;i++){await page.keyboard.press('Enter');await page.keyboard.type('l'+i)} await s();
 await page.getByRole('button', { name: 'Insert link' }).click(); await s();
 await page.keyboard.press('Escape'); await page.getByRole('textbox',{name:'Note'}).press('Control+a'); await page.keyboard.press('Backspace'); await s();
 const p=await page.context().newPage(); await p.setViewportSize({width:1680,height:590});
 await p.setContent('<body bgcolor=gray>'+shots.map(x=>`<img src="data:image/png;base64,${x}"> `).join('')); await p.screenshot({path:'/tmp/z/note/s.png'});
}));
