/*
 * Decides when the offer comes and runs its clocks. TryShow stores one time, two days ahead, from
 * which both the next showing and the end of the tile's offer are worked out, while the popup
 * counts its own day from the moment it starts.
 */
#include "game/ui/popups/gift_for_social_popup.h"

#include "engine/core/scene.h"
#include "engine/platform/device.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"
#include "game/core/clock_texts.h"
#include "game/core/game_clock.h"
#include "game/ui/popups/outside_links.h"

REGISTER(GiftForSocialPopup)
REGISTER(GiftSocialPreviewPrefab)

namespace {

Routine countDown(Ref<Label> label, int end) {
  // The rest is worked out from the clock each time, so late wake-ups do not add up.
  for (int left; (left = end - currentDate()) >= 1;) {
    label->setText(hoursText(left));
    co_await realSeconds(1);
  }
}

}  // namespace

bool GiftForSocialPopup::TryShow() {
  const int now = currentDate();
  const bool isDue = !outsideLinks().facebook.empty() && !LinkToSocial::hasOpenedMainPage() &&
                     TimeOfEndCooldown.get() < now - kSecondsInDay;
  // Shown at day 10, it stores day 12: the tile runs out at day 11, and the popup is due again
  // once day 13 has passed.
  if (isDue) TimeOfEndCooldown.set(now + 2 * kSecondsInDay);
  Active = isDue && open("GiftForSocialPopup");
  return Active;
}

void GiftForSocialPopup::onStart() {
  Popup::onStart();
  for (Button* link : {FB_Button, Discord_Button}) link->tapped.add(this, &Popup::ClosePopup);
  Discord_Button->object().setActive(!outsideLinks().discord.empty());
  start(BeginTimer());
}

Routine GiftForSocialPopup::BeginTimer() {
  co_await countDown(_timer, currentDate() + kSecondsInDay);
  ClosePopup();
}

void GiftSocialPreviewPrefab::onStart() {
  for (Button* link : {FB_Button, VK_Button}) link->tapped.add(this, &GiftSocialPreviewPrefab::OnClose);
  VK_Button->object().setActive(device().language == SystemLanguage::Russian && !outsideLinks().vk.empty());
  start(BeginTimer());
}

Routine GiftSocialPreviewPrefab::BeginTimer() {
  co_await countDown(itemTimeLeft, GiftForSocialPopup::TimeOfEndCooldown.get() - kSecondsInDay);
  object().setActive(false);
}

void GiftSocialPreviewPrefab::OnClose() {
  destroy(&object());
}
