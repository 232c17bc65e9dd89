import { questions } from '../service/onboarding/training.ts';
import { portrait } from '../service/portrait.ts';
import { expect, signIn, test } from './fixtures.ts';
import { button } from './newDrivers.ts';

test('whoever has sent everything learns, is asked, submits, replaces what came back, and drives', async ({
  page,
  request,
  session,
  fault,
  look,
}) => {
  const driver = await session('driver', 'applying');
  const post = async (path: string, data: object) =>
    expect((await request.post(path, { data })).ok()).toBe(true);
  const review = (subject: string, decision: string, reason?: string) =>
    post('/local/reviews', { email: driver.user.email, subject, decision, reason });
  const title = (name: string) => page.getByRole('heading', { name, exact: true });
  await post(`/local/drivers/${driver.user.id}/fill-in`, {});

  await signIn(page, 'driver', driver);
  await page.goto('/driver/');
  await button(page, 'Next Card').click();
  await expect(page.getByText('Card 2 of 5')).toBeVisible();
  // Days later, on whichever phone, it goes on with the next card.
  await page.reload();
  await expect(page.getByText('Card 2 of 5')).toBeVisible();
  for (const next of ['3', '4', '5']) {
    await button(page, 'Next Card').click();
    await expect(page.getByText(`Card ${next} of 5`)).toBeVisible();
  }
  await button(page, 'Start Safety Assessment').click();

  await fault({ method: 'POST', path: '/v1/driver/onboarding/safety/assessment/answer', kind: 'drop-after' });
  for (const [at, { text, right, answers }] of questions.entries()) {
    await expect(title(text)).toBeVisible();
    await page.getByRole('radio', { name: `${right}) ${answers[right]}` }).click();
    await button(page, 'Submit Answer').click();
    if (at > 0) continue;
    // The answer arrived, and only its reply was lost.
    await expect(page.getByText(/^We couldn’t check your answer/)).toBeVisible();
    await button(page, 'Submit Answer').click();
    await button(page, 'Try again').click();
  }
  await expect(title('Review Your Application')).toBeVisible();
  await look(page, 'new-driver-summary');
  await button(page, 'Submit Application').click();
  await expect(title('Application under review')).toBeVisible();

  await review('CRIMINAL_SCREENING', 'reject', 'The report is older than three months.');
  await button(page, 'Refresh review status').click();
  await expect(title('Changes requested')).toBeVisible();
  await look(page, 'new-driver-changes');
  await button(page, 'background check: The report is older than three months.').click();
  await expect(title('Background Check')).toBeVisible();
  await expect(page.getByText('Reviewer note: The report is older than three months.')).toBeVisible();
  const choosing = page.waitForEvent('filechooser');
  await button(page, 'Upload').click();
  await (await choosing).setFiles({ name: 'report.png', mimeType: 'image/png', buffer: portrait() });
  await expect(page.getByText('report.png')).toBeVisible();
  await button(page, 'Preview file').click();
  await expect(button(page, 'Background report')).toBeVisible();
  await look(page, 'new-driver-preview');
  await page.keyboard.press('Escape');
  await fault({ method: 'PUT', path: '/uploads/*/*', kind: 'drop-before' });
  await button(page, 'Save document').click();
  await expect(page.getByText(/^We couldn’t save that file/)).toBeVisible();
  await button(page, 'Save document').click();
  await expect(title('Application under review')).toBeVisible();

  await review('application', 'approve');
  await page.reload();
  await expect(
    button(page, 'Menu')
      .or(page.getByRole('tab', { name: 'Home' }))
      .first(),
  ).toBeVisible();
});
