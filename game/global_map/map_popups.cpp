/*
 * Joins the five popups' own static flags with "or" at each call, so one that is set is enough and
 * nothing is stored here.
 */
#include "game/global_map/map_popups.h"

#include "game/liveops/daily_rewards/daily_reward_popup.h"
#include "game/services/player_rating_manager.h"
#include "game/store/offers/offer_popup.h"
#include "game/ui/popups/gift_for_social_popup.h"
#include "game/ui/popups/new_year_gift_popup.h"

bool isMapPopupOpen() {
  return DailyRewardSystem::DailyRewardPopup::Activate || OfferPopup::Active || NewYearGiftPopup::Active ||
         GiftForSocialPopup::Active || _Game::Scripts::RatingSystem::RateUsOnFivePopup::Active;
}
