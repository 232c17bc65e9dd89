import { supportEmail } from './support';

/** What people read for a failure that the server or a check names by its code. */
export const errorTexts: Readonly<Record<string, string>> = {
  // Sign-in and connection
  CONNECTION_INTERRUPTED: 'Connection interrupted. Refresh to check what was saved before trying again.',
  SESSION_CHANGED: 'Your sign-in changed. Please refresh.',
  SIGN_IN_REQUIRED: 'Please sign in again.',
  INVALID_OR_EXPIRED_TOKEN: 'Please sign in again.',
  INVALID_REFRESH_TOKEN: 'Please sign in again.',
  INVALID_LOGIN: 'The email or password is incorrect.',
  SESSION_REFRESH_UNAVAILABLE: 'Sign-in renewal is temporarily unavailable. Please try again shortly.',
  EMAIL_NOT_VERIFIED: 'Verify your account email using the six-digit code from your inbox before signing in.',
  EMAIL_VERIFICATION_STATUS_UNAVAILABLE: 'Your email confirmation could not be checked. Try again shortly.',
  AUTH_RATE_LIMITED: 'Too many verification attempts. Try again later.',
  NEW_PASSWORD_MUST_DIFFER: 'Choose a password that differs from your current one.',
  // What any call may be answered
  INVALID_REQUEST: 'These details could not be used. Check them and try again.',
  REQUEST_ID_CONFLICT: 'This request changed after it was first sent. Refresh to see what was saved.',
  REQUEST_TOO_LARGE: 'This is too large to send. Choose a smaller file.',
  NOT_FOUND: 'This is no longer there. Refresh to see what is.',
  JOB_NOT_FOUND: 'This trip is no longer available to you. Refresh your trips.',
  // Files and photos
  FILE_NOT_FOUND: 'This file is no longer available. Refresh and open it again.',
  FILE_TYPE_NOT_ACCEPTED: 'This kind of file is not accepted. Choose a photo or a PDF.',
  UPLOAD_ADDRESS_EXPIRED: 'The upload took too long. Send the file again.',
  PREVIEW_EXPIRED: 'This preview has expired. Open the document again.',
  DOCUMENT_NOT_FOUND: 'This document is no longer saved. Refresh your documents.',
  PHOTO_NOT_FOUND: 'This photo is no longer saved. Refresh to see the current one.',
  // Identity documents
  ID_DOCUMENT_NOT_FOUND: 'No identity document has arrived yet. Send yours again.',
  ID_DOCUMENT_INVALID: 'Use clear photographs of the requested ID or passport pages.',
  ID_DOCUMENT_TOO_LARGE: 'A document image is larger than 4 MB. Retake it and try again.',
  ID_STORAGE_UNAVAILABLE: 'The document upload was interrupted. Your photos remain here so you can retry.',
  ID_REVIEW_PENDING: 'An ID submission is already awaiting review. Refresh your review status.',
  ID_SUBMISSION_CHANGED: 'This document submission changed. Refresh its status before submitting again.',
  ID_UPLOAD_LIMIT: `The document submission limit has been reached. Try again later or contact ${supportEmail}.`,
  GENDER_ALREADY_DECLARED: 'Your gender is already saved. Contact VURO support if it needs correcting.',
  SECURITY_MESSAGE_NOT_FOUND: 'This message is no longer available. Refresh your messages.',
  // Booking gates, schedules, quotes and ride categories
  ACTIVE_RIDE_EXISTS: 'You already have a ride. Open it before requesting another one.',
  PAYMENT_METHOD_NOT_AVAILABLE: 'This payment method is not available for this ride. Choose another one.',
  QUOTE_NOT_FOUND: 'This price is no longer available. Review a fresh one.',
  SCHEDULE_CHANGE_LIMIT_REACHED:
    'The pickup time of this ride can’t be changed again. Keep it, or cancel the ride.',
  RIDER_PROFILE_SETUP_REQUIRED: 'Complete your profile photo and device setup before requesting a new ride.',
  RIDER_SECURITY_VERIFICATION_REQUIRED:
    'Complete the required identity verification before requesting this ride.',
  RIDER_SECURITY_SETUP_REQUIRED:
    'Booking security checks are unavailable. You can still view your existing trips.',
  SCHEDULE_SAFETY_HOLD_REQUIRES_REVIEW:
    'This schedule is paused for support review. Editing cannot release the hold.',
  SCHEDULED_PICKUP_TOO_SOON: 'Choose a later pickup time and review the updated schedule.',
  SCHEDULED_PICKUP_TOO_FAR: 'Choose a pickup within the allowed scheduling window.',
  QUOTE_EXPIRED: 'This quote expired. Check your rides before requesting a new quote.',
  RIDE_ESTIMATES_UNAVAILABLE:
    'All category estimates could not be refreshed. Try again without changing your selected ride.',
  RIDE_CATALOGUE_UNAVAILABLE: 'The ride categories could not be loaded. Refresh before choosing a ride.',
  VEHICLE_TIER_RETIRED: 'This ride category is no longer available. Refresh and choose another ride.',
  VEHICLE_TIER_NOT_SUPPORTED: 'This ride category is not supported for your trip. Choose another ride.',
  RIDE_TIER_CAPACITY_CHANGED:
    'The number of seats in this category changed. Refresh your estimates and choose a ride again.',
  RIDE_OPTION_NOT_AVAILABLE: 'This ride option is being prepared. Choose a Solo ride.',
  CONVERSATION_PREFERENCE_STALE:
    'This preference changed on another screen. The latest choice is loaded; choose again to confirm.',
  // Ride preferences
  INVALID_RIDE_AUDIO_PREFERENCE: 'Check your music choice for this ride and try again.',
  INVALID_MUSIC_REQUEST: 'Keep the music request to 120 characters or fewer.',
  MUSIC_REQUEST_REQUIRES_MUSIC_REQUEST_PREFERENCE: 'Select Music request before adding a genre or artist.',
  LUGGAGE_ASSISTANCE_BOOLEAN_REQUIRED: 'Choose whether you need luggage or loading assistance.',
  INVALID_ASSISTANCE_NOTES: 'Keep luggage or assistance instructions to 180 characters or fewer.',
  ASSISTANCE_NOTES_REQUIRE_LUGGAGE_ASSISTANCE:
    'Turn on luggage or loading assistance before adding instructions.',
  // Courier
  COURIER_FIXED_FARE_UNAVAILABLE:
    'VURO could not confirm your Courier booking. Your request is saved. Use recovery to check it before trying again.',
  COURIER_FIXED_QUOTE_EXPIRED:
    'This Courier quote expired before a booking was created. Review a fresh delivery price before requesting a courier.',
  COURIER_FIXED_QUOTE_NOT_FOUND:
    'This Courier quote is no longer available. Review a fresh delivery price before requesting a courier.',
  COURIER_FIXED_QUOTE_ALREADY_BOOKED:
    'This quote already has a Courier booking. Use Find my Courier booking to open it.',
  NO_ELIGIBLE_COURIER_TEST_DRIVER:
    'The approved test Driver is unavailable. Keep this request saved while the Driver goes online and refreshes their location.',
  COURIER_MOBILE_UPDATE_REQUIRED: 'Install the latest VURO phone app before using Courier.',
  COURIER_TEST_ACCOUNT_REQUIRED: 'Courier testing is available only to the approved VURO test accounts.',
  COURIER_CONTROLLED_TEST_OFF: 'The Courier test is switched off. Your saved details remain available.',
  COURIER_SUPPORT_REQUIRED: 'Contact VURO support for this Courier action.',
  COURIER_UNPAID_DELIVERY_ACTIONS_NOT_ENABLED:
    'Unpaid delivery actions are being prepared. Contact VURO support.',
  DRIVER_VEHICLE_REQUIRED: 'Add a vehicle to your account, and have it approved, before you go online.',
  DRIVER_VEHICLE_REVIEW_REQUIRED:
    'VURO is reviewing what you changed of this vehicle. Choose another approved one, or wait for the review.',
  COURIER_BREAKDOWN_VEHICLE_REVIEW_REQUIRED:
    'This vehicle needs VURO review after a breakdown. Use another approved safe vehicle or contact support.',
  COURIER_BREAKDOWN_ACTIONS_NOT_ENABLED: 'Breakdown return actions are being prepared. Contact VURO support.',
  COURIER_BOOKER_REFUND_CONFIRMATION_REQUIRED:
    'The booker must confirm that the original payer received the full cash refund.',
  BOOKER_UNPAID_COURIER_BALANCE:
    'A verified Courier return has an unpaid balance. Open the trip and contact VURO to arrange payment before booking again.',
  COURIER_LATE_CASH_REQUIRES_OFF_DUTY:
    'Go off duty and finish any active trip before recording this late cash receipt.',
  COURIER_UNPAID_AMOUNT_MISMATCH: 'The unpaid balance changed. Refresh the return before confirming.',
  // Handing over by PIN
  TRIP_PIN_INCORRECT: 'That PIN is not right. Ask for it once more and enter it again.',
  NEW_TRIP_PIN_REQUIRED: 'That PIN no longer counts. Ask for the one that the app shows now.',
  // Driver tiers and driving limits
  DRIVER_HAS_ACTIVE_JOB: 'Finish your current trip first.',
  DRIVER_OFFLINE: 'You are offline. Go online and try again.',
  DRIVER_MUST_BE_OFFLINE: 'Go offline before changing your vehicle.',
  VEHICLE_NOT_FOUND: 'This vehicle can’t be driven right now. Refresh your vehicles.',
  INVALID_LOCATION: 'Your position is not accurate enough. Move into the open and try again.',
  RIDER_CARD_DECLINED: 'The rider’s card was declined, so this ride is not yours. You stay online.',
  FATIGUE_LIMIT_REACHED: 'Driving limit reached. Finish your required rest before accepting new trip offers.',
  FATIGUE_REST_REQUIRED:
    'Your required rest is not complete yet. You can go online again when Vuro confirms it is finished.',
  ACTIVE_DRIVER_REQUIRED:
    'Only an active Driver account can do this. Check your application status or contact Vuro support.',
  RIDE_PREFERENCES_UNAVAILABLE: 'Your ride preferences could not be loaded. Refresh when you are connected.',
  RIDE_PREFERENCES_NOT_SAVED:
    'Your ride preferences were not confirmed as saved. Refresh to see the saved choices before changing them again.',
  DRIVER_TIER_DISABLED:
    'This tier is switched off. Refresh offers or enable the tier in your vehicle settings.',
  // Ride Share
  RIDE_SHARE_COMBINATION_NOT_YET_DEFINED:
    'Ride Share cannot be combined with Women or Pet Friendly yet. Turn off the other filter before choosing Ride Share.',
  RIDE_SHARE_STOPS_NOT_YET_DEFINED:
    'Ride Share does not support extra stops yet. Remove the stops or choose a Solo ride.',
  RIDE_SHARE_SCHEDULED_MATCHING_NOT_DEFINED:
    'Scheduled Ride Share is not available yet. Choose Leave now or use a Solo ride.',
  RIDE_SHARE_USE_MATCHING_QUEUE:
    'This discounted Ride Share estimate must use shared matching. It cannot create a discounted solo job.',
  NO_ELIGIBLE_RIDE_SHARE_DRIVER:
    'No eligible shared Driver is available right now. Your Ride Share match is kept so you can retry Driver search.',
  RIDE_SHARE_DRIVER_NO_LONGER_ELIGIBLE:
    'This shared Driver is no longer available. Refresh your Ride Share request before going on.',
  RIDE_SHARE_REQUEST_EXPIRED:
    'This Ride Share request has expired. Review a fresh price before requesting again.',
  RIDE_SHARE_REQUEST_NOT_FOUND:
    'This Ride Share request could not be found. Recover the saved request before starting another booking.',
  // Promotions
  PROMOTION_PRICING_UNAVAILABLE:
    'The promo price could not be loaded. Refresh the ride price before booking.',
  PROMOTION_PRICING_INVALID: 'The promo price could not be checked. Refresh the ride price before booking.',
  PROMOTION_QUOTE_STALE: 'The promo price changed. Refresh the ride price before booking.',
  PROMOTION_PAYMENT_CHANGED:
    'Your payment method changed after the promo was applied. Refresh the ride price before booking.',
  PROMOTION_PAYMENT_NOT_ELIGIBLE:
    'This promo does not apply to the chosen payment method. Choose another payment method or continue without the promo.',
  PROMOTION_FAMILY_FUNDING_NOT_SUPPORTED:
    'Promo codes are not applied to Family-funded rides yet. Refresh after choosing Family payment.',
  PROMOTION_DRIVER_WALLET_REQUIRED:
    'VURO could not preserve the Driver promo subsidy safely. The trip was not settled; contact VURO support.',
  // Wallet payment of rides
  VURO_RIDER_WALLET_TRIP_QUOTE_NOT_FOUND:
    'This ride price is no longer available. Review a fresh price before paying with VURO Wallet.',
  VURO_RIDER_WALLET_TRIP_QUOTE_NOT_ACTIVE:
    'This ride price is no longer active. Review a fresh price before paying with VURO Wallet.',
  VURO_RIDER_WALLET_TRIP_PRIORITY_NOT_AVAILABLE:
    'Priority is no longer available for this VURO Wallet fare. Choose Standard or refresh the ride price.',
  VURO_RIDER_WALLET_TRIP_REQUEST_KEY_CONFLICT:
    'This VURO Wallet payment request changed. Check your rides before requesting again.',
  VURO_RIDER_WALLET_TRIP_INVALID_INPUT:
    'The VURO Wallet payment details could not be used. Review the ride price and try again.',
  RIDER_WALLET_NOT_AVAILABLE_FOR_THIS_BOOKING:
    'VURO Wallet cannot pay for this booking. Choose another payment method.',
  RIDER_WALLET_NOT_FOUND:
    'Your VURO Wallet is not available yet. Open Wallet to add funds, or choose another payment method.',
  RIDER_WALLET_LOOKUP_FAILED:
    'Your VURO Wallet could not be checked. Refresh your payment methods before booking.',
  VURO_RIDER_WALLET_INSUFFICIENT_FUNDS:
    'Your VURO Wallet balance does not cover this fare. Add funds or choose another payment method.',
  VURO_RIDER_WALLET_NOT_ACTIVE:
    'Your VURO Wallet is not active. Choose another payment method or contact VURO support.',
  VURO_RIDER_WALLET_CURRENCY_MISMATCH:
    'Your VURO Wallet cannot be used for this ZAR fare. Choose another payment method or contact VURO support.',
  VURO_RIDER_WALLET_NEGATIVE_BALANCE_REVIEW_REQUIRED:
    'Your VURO Wallet has a negative balance that needs review. Choose another payment method or contact VURO support.',
  RIDER_WALLET_CONFIRMATION_REQUIRED: 'Confirm that VURO Wallet may pay for this ride before booking.',
  VURO_RIDER_WALLET_COVERS_FULL_FARE:
    'Your VURO Wallet now covers the full fare. Refresh payment and choose VURO Wallet instead of Wallet + Card.',
  // Cards and hosted payments
  CARD_PAYMENT_PENDING:
    'The rider’s card payment isn’t confirmed yet. Start the ride once it is, or ask them to check their phone.',
  CARD_DECLINED: 'The bank declined this card, and nothing was paid. Choose another card and try again.',
  CARD_NOT_FOUND: 'This card is no longer saved. Refresh your cards.',
  CARD_SETUP_NOT_FOUND: 'Adding this card has ended. Start again to save it.',
  CHECKOUT_NOT_FOUND: 'This payment has ended. Refresh its status before starting another one.',
  // Family bookings
  FAMILY_NOT_FOUND: 'This Family is no longer available to you.',
  FAMILY_REQUEST_CLOSED: 'This Family request is closed, and no ride came of it. Start a new one.',
  FAMILY_REQUEST_CHANGED: 'This Family request differs from the saved one. Check your rides first.',
  FAMILY_WALLET_BOOKING_NOT_AVAILABLE: 'A Family wallet can’t pay for this ride. Choose another payment.',
  // Live trip links and safe stops
  INVALID_LIVE_SHARE_REQUEST: 'This trip could not be shared as requested. Refresh the trip and try again.',
  LIVE_SHARE_NOT_AVAILABLE: 'Live sharing is available only while this trip is in progress.',
  LIVE_SHARE_EXPIRED: 'This live-trip link has expired. Create a new link while the ride is active.',
  LIVE_SHARE_UNAVAILABLE:
    'Live sharing could not be reached. Refresh the trip to see whether a link is active.',
  LIVE_SHARE_RESPONSE_INVALID:
    'The live-trip link could not be confirmed. Refresh the trip before sharing again.',
  LIVE_SHARE_STOPPED: 'This live-trip link was stopped. Create a new link if the ride is still active.',
  LIVE_SHARE_REQUEST_CONFLICT: 'Live sharing for this trip changed. Refresh the trip before trying again.',
  SAFE_STOP_REQUEST_UNAVAILABLE:
    'Your safe-stop request was not confirmed. Refresh the trip before asking again. Call emergency services if you are in danger.',
  // Driver tips
  DRIVER_TIP_INVALID_INPUT: 'The tip details could not be used. Refresh the receipt and try again.',
  DRIVER_TIP_AMOUNT_INVALID: 'Enter an amount between R10 and R1,000.',
  DRIVER_TIP_CONSENT_REQUIRED: 'Confirm the tip amount and card before paying.',
  DRIVER_TIP_CARD_NOT_FOUND: 'This card is no longer saved. Choose another card for your tip.',
  DRIVER_TIP_CARD_UNAVAILABLE: 'This card cannot be used right now. Choose another card for your tip.',
  DRIVER_TIP_JOB_NOT_COMPLETED: 'Driver tipping is available after the trip is completed.',
  DRIVER_TIP_TEST_USER_REQUIRED: 'Driver tipping is not enabled for this TEST account.',
  DRIVER_TIP_TEST_DISABLED: 'Paystack TEST tipping is temporarily unavailable.',
  DRIVER_TIP_NOT_FOUND: 'This tip could not be found. Refresh the receipt before tipping again.',
  DRIVER_TIP_DATABASE_UNAVAILABLE:
    'Your tip status was not confirmed. Check the receipt again before another attempt.',
  DRIVER_TIP_DATABASE_RESULT_INVALID:
    'Your tip status could not be verified. Check the receipt again before another attempt.',
  DRIVER_TIP_UNAVAILABLE:
    'Tip payment is temporarily unavailable. Your trip receipt and rating remain available.',
  // Ratings
  INVALID_RATING: 'Choose one to five stars and try again.',
  RATING_NOT_AVAILABLE: 'This trip can’t be rated now. Refresh it to see whether it has your rating.',
  // Panic alerts and trip reports
  PANIC_TRIP_NOT_ACTIVE:
    'This trip is no longer active. Use emergency services or Vuro support if you still need help.',
  INVALID_PANIC_REQUEST: 'Refresh the trip before sending the panic alert.',
  PANIC_STATUS_UNAVAILABLE: 'Panic-alert status could not be confirmed. Call emergency services if you can.',
  PANIC_ALERT_NOT_DELIVERED: 'Alert not delivered. Retrying… Call emergency services if you can.',
  TRIP_REPORT_NOT_AVAILABLE:
    'A report is not available for this trip. Contact Vuro support if you need help.',
  // Trip ending, cancellation, stops and route changes
  DRIVER_TOO_FAR_FROM_STOP:
    'Move closer to the stop before recording arrival. To finish elsewhere, choose End ride early.',
  STOP_NOT_FOUND: 'This stop is no longer part of the trip. Refresh the trip.',
  ENDING_NOT_FOUND: 'How this ride ended is not known yet. Refresh the trip.',
  STOPS_NOT_COMPLETED: 'Visit the remaining stops or choose End ride early.',
  ENDING_PREVIEW_STALE:
    'The ride or location changed, or the preview expired. Review the ending again before confirming.',
  FAMILY_NO_DRIVER_UNAVAILABLE:
    'The Family funding of this trip could not be checked. Refresh your trip before trying again.',
  FAMILY_ENDING_UNAVAILABLE:
    'The Family early-ending review is unavailable. Refresh your trip before trying again.',
  FAMILY_ENDING_PREVIEW_INVALID: 'The early-ending review could not be confirmed. Refresh before confirming.',
  FAMILY_CANCELLATION_UNAVAILABLE:
    'The Family cancellation review is unavailable. Refresh your trip before trying again.',
  FAMILY_CANCELLATION_PREVIEW_INVALID:
    'The cancellation review could not be confirmed. Refresh before confirming.',
  CANCELLATION_PREVIEW_STALE: 'The cancellation fee changed. Review it again before confirming.',
  ENDING_REASON_REQUIRED: 'Select a reason. Add details when choosing Other.',
  CANCELLATION_REASON_REQUIRED: 'Select a cancellation reason and add details for Other.',
  ENDING_PREVIEW_RATE_LIMIT: 'Please wait a moment before reviewing the fare again.',
  JOB_NOT_IN_PROGRESS: 'This ride has already changed. Refresh to see its current status.',
  OTHER_PARTY_CONFIRMATION_REQUIRED: 'The other person must confirm this request.',
  ROUTE_CHANGE_NOT_SENT: 'The requester must first agree to the fare and send the request.',
  ROUTE_CHANGE_AWAITING_RESPONSE: 'Respond to or withdraw the pending request before creating another.',
  ROUTE_CHANGE_LOCATION_CHANGED:
    'The vehicle moved or GPS is stale. Withdraw the request and review a fresh fare while stopped.',
  ROUTE_CHANGE_PREVIEW_STALE: 'The route or stop status changed. Review a new stop request.',
  ROUTE_CHANGE_PHASE_CHANGED:
    'The ride started while this fare was being reviewed. Withdraw this request and review a fresh fare.',
  DRIVER_NOT_ASSIGNED:
    'Wait for a driver to accept the booking so both of you can confirm the stop and fare.',
  ROUTE_CHANGE_PREVIEW_EXPIRED: 'This request expired. Create a fresh request.',
  ROUTE_CHANGE_BOOKED_RATES_UNAVAILABLE:
    'This older ride has no saved rate snapshot. Contact Vuro support for route changes.',
  STOP_LIMIT_REACHED: 'This ride has reached its three-stop limit.',
  STOP_TOO_FAR: 'This stop is too far from the route. Choose a closer place.',
  DRIVER_LOCATION_STALE:
    'The vehicle’s location is out of date. Wait for a fresh position and refresh the trip.',
  JOB_UNFINISHED_STOPS: 'Visit and leave all remaining stops before completing this ride.',
  // Safety settings, DezoRuvov and check-ins
  SAFETY_PREFERENCES_UNAVAILABLE: 'Your safety settings could not be loaded. Refresh when you are connected.',
  INVALID_SAFETY_PREFERENCES: 'Review your safety settings and try again.',
  INVALID_SAFETY_PIN: 'Use different 4 to 6 digit normal and duress PINs.',
  SAFETY_PREFERENCES_SAVE_FAILED:
    'Your safety settings were not confirmed as saved. Refresh to see the saved settings before changing them again.',
  SAFETY_PIN_NOT_CONFIGURED: 'Your Safety PIN is not set up yet. Set it up in your safety settings first.',
  SAFETY_PIN_CHECK_FAILED: 'Your safety PIN could not be checked. Retry or use the available help actions.',
  PINS_NOT_CONFIGURED:
    'Set up both your normal Safety PIN and separate Duress PIN before enabling DezoRuvov.',
  DEZORUVOV_UNAVAILABLE:
    'DezoRuvov is temporarily unavailable. Your existing setting has not been confirmed.',
  INVALID_DEZORUVOV_SETTING: 'Choose On or Off for DezoRuvov and try again.',
  PREFERENCE_NOT_CONFIRMED:
    'Your DezoRuvov setting could not be confirmed. Refresh the setting before trying again.',
  CHECKIN_NOT_OPEN: 'This safety check-in has changed. Refresh your check-in status.',
  CHECKIN_RATE_LIMITED: 'Too many PIN attempts. Try again later. Your safety check-in remains unresolved.',
  CHECKIN_RESPONSE_UNAVAILABLE:
    'Your safety response could not be confirmed. Please refresh the check-in status.',
  // Contacts
  INVALID_TRUSTED_CONTACT: 'Enter a name, and a phone number or an email address.',
  TRUSTED_CONTACT_NOT_FOUND:
    'This contact was removed, perhaps on another phone. To keep it, leave this form and add it again.',
  INVALID_EMERGENCY_CONTACT: 'Check the name and the number of this contact.',
  EMERGENCY_CONTACT_NOT_FOUND:
    'This contact was removed, perhaps on another phone. To keep it, leave this form and add it again.',
  NEW_PRIMARY_CONTACT_REQUIRED: 'Choose another primary contact before removing this one.',
  // New drivers
  DRIVER_APPLICATION_NOT_FOUND: 'There is no driver application for this account yet.',
  REFERRAL_CODE_NOT_FOUND: 'This referral code is not known. Check it with whoever gave it to you.',
  REFERRAL_CAMPAIGN_CLOSED: 'This referral campaign has ended.',
  OFFER_UNAVAILABLE: 'This offer has none left.',
  REFERRAL_ALREADY_ATTACHED: 'Your account already has a referral code.',
  // Invoice details
  INVOICE_DETAILS_UNAVAILABLE: 'Your invoice details could not be loaded. Retry when you are connected.',
  INVALID_INVOICE_DETAILS: 'Check your invoice details and try again.',
  INVOICE_DETAILS_CHANGED: 'Your invoice details changed on another screen. Reload them before saving again.',
  INVOICE_DETAILS_SAVE_FAILED:
    'Your invoice details were not confirmed as saved. Refresh to see what was saved before changing them again.',
  // Profile change requests
  PROFILE_CHANGE_REQUESTS_UNAVAILABLE:
    'Your profile change requests could not be loaded. Retry when you are connected.',
  INVALID_PROFILE_CHANGE_REQUEST: 'Check the profile details you want to change and try again.',
  PROFILE_CHANGE_ALREADY_PENDING: 'A profile change of this kind is already under review.',
  PROFILE_CHANGE_REQUEST_CONFLICT: 'This profile change request changed. Reload it before trying again.',
  PROFILE_PHOTO_INVALID: 'Take a clear new selfie and try again.',
  PROFILE_CHANGE_REQUEST_FAILED:
    'Your profile change request was not confirmed. Refresh your requests before submitting it again.',
  PHONE_OWNERSHIP_VERIFICATION_UNAVAILABLE:
    'Changing your phone number is temporarily unavailable because ownership verification is not connected yet. Contact Vuro Support for help.',
  // E-mail change and password
  INVALID_EMAIL_CHANGE: 'Enter a valid new email address and your current password.',
  EMAIL_UNCHANGED: 'This is already your email address. Enter a different one and try again.',
  CURRENT_PASSWORD_INCORRECT: 'The current password is incorrect.',
  EMAIL_CHANGE_DELIVERY_UNAVAILABLE:
    'The verification email was not confirmed as sent. Check your inbox and refresh before requesting another change.',
  EMAIL_CODE_INVALID_OR_EXPIRED:
    'That verification code is invalid or expired. Request a new email change and try again.',
  EMAIL_CHANGE_NOT_FINAL:
    'Your email change still needs confirmation. Complete the verification sent by Vuro before replacing your current email.',
  EMAIL_CHANGE_UNAVAILABLE:
    'Your email change was not confirmed. Refresh to see your current email address before trying again.',
  // Account deletion
  ACCOUNT_DELETION_REVIEW_UNAVAILABLE:
    'Your account deletion status could not be loaded. Retry when you are connected.',
  INVALID_DELETION_REQUEST: 'Review your deletion request and try again.',
  ACCOUNT_DELETION_ALREADY_PENDING: 'A request to delete this account is already under review.',
  ACCOUNT_DELETION_REQUEST_FAILED:
    'Your deletion request was not confirmed. Refresh its status before submitting it again.',
  // Membership
  MEMBERSHIP_CHANGED: 'Your membership or its card has changed meanwhile. Refresh to see how it stands.',
  // Support
  SUPPORT_REQUEST_INVALID: 'Choose what it is about and describe it, then try again.',
  SUPPORT_REQUEST_CONFLICT: 'This request was sent before with other words. Refresh your cases.',
  SUPPORT_REQUEST_NOT_FOUND: 'This request has not arrived. Send it again.',
  SUPPORT_CASE_NOT_FOUND: 'This case is no longer available. Refresh your cases.',
  SUPPORT_ATTACHMENTS_UNAVAILABLE:
    'Screenshot attachments are unavailable right now. You can still submit the support case without one.',
  INVALID_SUPPORT_ATTACHMENT: 'Choose another screenshot and try again.',
  SUPPORT_ATTACHMENT_REQUEST_CONFLICT:
    'This attachment changed. Reopen the support case before adding it again.',
  SUPPORT_CASE_CLOSED:
    'This support case is closed. Its history remains available, but new replies or attachments cannot be added.',
};
