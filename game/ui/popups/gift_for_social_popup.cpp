#include "game/ui/popups/gift_for_social_popup.h"

#include "engine/core/scene.h"
#include "engine/platform/device.h"
#include "engine/text/format.h"
#include "engine/widgets/control.h"
#include "engine/widgets/label.h"
#include "game/core/game_clock.h"
#include "game/ui/popups/outside_links.h"

REGISTER(GiftForSocialPopup)
REGISTER(GiftSocialPreviewPrefab)

namespace {

constexpr int kDay = 86400;

Routine countDown(Ref<Label> label, int end) {
  for (int left; (left = end - currentDate()) >= 1;) {
    label->setText(formatText("{0:00}:{1:00}:{2:00}", left / 3600, left % 3600 / 60, left % 60));
    co_await realSeconds(1);
  }
}

}  // namespace

bool GiftForSocialPopup::TryShow() {
  const int now = currentDate();
  const bool isDue =
      !outsideLinks().facebook.empty() && !LinkToSocial::hasOpenedMainPage() && TimeOfEndCooldown.get() < now - kDay;
  if (isDue) TimeOfEndCooldown.set(now + 2 * kDay);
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
  co_await countDown(_timer, currentDate() + kDay);
  ClosePopup();
}

void GiftSocialPreviewPrefab::onStart() {
  for (Button* link : {FB_Button, VK_Button}) link->tapped.add(this, &GiftSocialPreviewPrefab::OnClose);
  VK_Button->object().setActive(device().language == SystemLanguage::Russian && !outsideLinks().vk.empty());
  start(BeginTimer());
}

Routine GiftSocialPreviewPrefab::BeginTimer() {
  co_await countDown(itemTimeLeft, GiftForSocialPopup::TimeOfEndCooldown.get() - kDay);
  object().setActive(false);
}

void GiftSocialPreviewPrefab::OnClose() {
  destroy(&object());
}
