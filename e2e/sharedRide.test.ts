import { button, drive, expect, hatfield, nearby, planRide, test, university } from './phones.ts';
import { person, pushesTo, way } from './rides.ts';

const rand = (text: string) => Number(text.replace('R', ''));

test('two riders share a car to their locked fares, in three windows', async ({ phone, fault, look }) => {
  test.setTimeout(600_000);
  const driver = await phone('driver', nearby);
  await drive(driver);

  const corner = { ...hatfield, latitude: hatfield.latitude + 0.001 };
  const riders = [await phone('rider', hatfield), await phone('rider', corner)];
  const agreed: number[] = [];
  for (const rider of riders) {
    await planRide(rider, 'Share -30%');
    await expect(rider.page.getByText('Ride Share discount (30%)').filter({ visible: true })).toBeVisible();
    if (rider === riders[0]) {
      // A price that ran out is no price to confirm once more.
      const expired = { kind: 'status', status: 409, error: 'QUOTE_EXPIRED' } as const;
      await fault({ method: 'POST', path: '/v1/ride-share/requests', ...expired });
      await button(rider.page, 'Confirm Order').click();
      await button(rider.page, 'Refresh estimate').click();
    }
    const total = rider.page.getByText(/^R\d+\.\d\d$/).filter({ visible: true });
    agreed.push(rand(await total.last().innerText()));
    await button(rider.page, 'Confirm Order').click();
    if (rider === riders[0]) {
      await expect(rider.page.getByRole('heading', { name: 'Finding a compatible Rider' })).toBeVisible();
      await look(rider.page, 'share-waiting');
    }
  }
  for (const { page } of riders)
    await expect(page.getByRole('heading', { name: 'Shared match found' })).toBeVisible();

  await button(driver.page, 'View Ride Share request').click();
  await expect(driver.page.getByText('2 seats required')).toBeVisible();
  await look(driver.page, 'share-offer');
  await button(driver.page, 'Accept shared ride').click();
  for (const { page } of riders)
    await expect(page.getByRole('heading', { name: 'Driver reserved' })).toBeVisible();
  // Phones end apps on the way.
  await riders[0]?.page.reload();

  for (const [place, end] of [
    [hatfield, 'Complete pickup'],
    [hatfield, 'Complete pickup'],
    [university, 'Complete drop-off'],
    [university, 'Complete drop-off'],
  ] as const) {
    await driver.stand(place);
    await button(driver.page, 'I’ve arrived').click();
    await button(driver.page, end).click();
  }
  const [one = 0, other = 0] = agreed;
  await expect(driver.page.getByText(`R${(one + other).toFixed(2)} in all`)).toBeVisible();
  await expect(driver.page.getByText('Do not collect or hand over cash for this shared ride.')).toBeVisible();
  await look(driver.page, 'share-locked');
  await button(driver.page, 'Back to duty').click();
  await expect(driver.page.getByRole('slider', { name: 'Driver availability' })).toBeVisible();

  for (const [index, { page }] of riders.entries()) {
    await expect(page.getByRole('heading', { name: 'Locked Ride Share fare' })).toBeVisible();
    await expect(page.getByText(`R${agreed[index]?.toFixed(2)}`, { exact: true })).toBeVisible();
    await look(page, 'share-fare');
    await button(page, 'Done').click();
    await expect(button(page, /^Where to\?/)).toBeVisible();
  }

  // The shared ride is among the past ones now, at the fare that was agreed.
  const [{ page }] = riders as [(typeof riders)[0]];
  await button(page, 'Activity')
    .or(page.getByRole('tab', { name: 'Activity' }))
    .first()
    .click();
  await page.getByRole('tab', { name: 'Past' }).click();
  await button(page, /^View details, .*University of Pretoria/).click();
  await expect(
    page
      .getByText(`R${one.toFixed(2)}`, { exact: true })
      .filter({ visible: true })
      .first(),
  ).toBeVisible();
  await expect(page.getByText('Shared fare recorded')).toBeVisible();
  await expect(page.getByText('Plate unavailable')).toBeHidden();
  await look(page, 'share-past');
});

test('a car breaks down on a shared ride: support ends it, and its people go on', async ({
  phone,
  session,
  request,
  look,
}) => {
  test.setTimeout(600_000);
  const driver = await phone('driver', nearby);
  await drive(driver);
  const rider = await phone('rider', hatfield);
  await planRide(rider, 'Share -30%');
  await button(rider.page, 'Confirm Order').click();
  await expect(rider.page.getByRole('heading', { name: 'Finding a compatible Rider' })).toBeVisible();

  const { user, ...tokens } = await session('rider');
  const other = person(request, { user, session: tokens });
  const toOther = await pushesTo(request, other, 'rider');
  const { quote } = await other.call('/v1/quotes', {
    ...way,
    ...{ vehicle_tier_code: 'ECONOMY', passenger_count: 1, ride_share: true },
    ...{ pickup_lat: hatfield.latitude, pickup_lng: hatfield.longitude },
    ...{ dropoff_lat: university.latitude, dropoff_lng: university.longitude },
  });
  const { group } = await other.call('/v1/ride-share/requests', { quote_id: quote.id });
  await button(driver.page, 'View Ride Share request').click();
  await button(driver.page, 'Accept shared ride').click();
  await driver.stand(hatfield);
  await button(driver.page, 'I’ve arrived').click();
  await button(driver.page, 'Complete pickup').click();
  await expect(rider.page.getByRole('heading', { name: 'Shared ride in progress' })).toBeVisible();

  // Whoever calls for help from here means this ride.
  await button(rider.page, 'Write to VURO').click();
  const chosen = button(rider.page, /^Select trip to University/);
  await expect(chosen).toHaveAttribute('aria-pressed', 'true');
  await button(rider.page, 'Back').click();
  await button(driver.page, 'Write to VURO').click();
  await expect(driver.page.getByText('Selected Trip', { exact: true })).toBeVisible();
  await button(driver.page, 'Open active ride').click();

  await button(driver.page, 'I’ve arrived').click();
  await expect(button(driver.page, 'Complete pickup')).toBeVisible();

  await request.post(`/local/ride-share/groups/${group.id}/end`);
  await expect(driver.page.getByRole('heading', { name: 'Shared ride ended' })).toBeVisible();
  // Who waits with the phone in a pocket hears of it.
  expect(await toOther()).toMatchObject([
    { title: 'A driver has accepted' },
    { title: 'Your driver has arrived' },
    { title: 'Your driver won’t come after all' },
  ]);
  await look(driver.page, 'share-broken');
  await button(driver.page, 'Back to duty').click();
  await expect(driver.page.getByRole('slider', { name: 'Driver availability' })).toBeVisible();

  await expect(rider.page.getByText('VURO ended your shared ride. You pay nothing for it.')).toBeVisible();
  await look(rider.page, 'share-ended');
  await button(rider.page, 'Retry Ride Share').click();
  const restored = rider.page.getByText(/^Ride Share route restored/);
  await expect(restored).toBeVisible();
  await button(rider.page, 'Turn off Ride Share').click();
  await expect(restored).toBeHidden();
});
