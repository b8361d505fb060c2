/*
 * Shows the signed-in player's picture and name in the widgets it is given; either widget may be
 * null.
 */
#include "game/services/social_manager.h"

#include "engine/platform/services.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"

REGISTER(SocialManager)

void SocialManager::ShowPhoto(Image* img, Label* tf) const {
  const std::optional<PlatformUser> user = services().savedGames->user();
  if (!user) return;
  if (img && !user->picture.empty()) img->setSprite(user->picture);
  // A text that already ends with the name is left alone, so repeated calls do not add it again.
  if (!tf || tf->text().ends_with(user->name)) return;
  // With tags off, a name containing "<" is shown as it is written.
  tf->setTags(false);
  tf->setText(tf->text() + " " + user->name);
}
