/*
 * Builds plain widgets for a list of contents, in their order, and reports taps on buttons by
 * number. Contents of a kind that isn't handled here get no widget.
 */
#include "quest_runtime/windows/contents_list.h"

#include "engine/widgets/plain_widgets.h"
#include "quest_runtime/windows/quest_window.h"

namespace QuestRuntime {

namespace {

constexpr float kHeadingSize = 38;
constexpr float kPictureSize = 140;

void showPicture(Object& column, const IconContent& icon, const Quest* quest) {
  Image& picture = plainImage(column, "Icon", icon.picture);
  picture.object().add<LayoutHint>().set({kPictureSize, kPictureSize});
  if (!icon.caption.empty()) plainLabel(column, "Caption", textFor(icon.caption, quest));
}

}  // namespace

void showContents(Object& column, const Contents& contents, const Quest* quest, Component& owner,
                  const std::function<void(int)>& press) {
  // Counts buttons only: a heading, a button, a text and a button give the numbers 0 and 1.
  // Whoever handles `press` has to count the same way.
  int buttons = 0;
  for (const auto& content : contents) {
    if (const auto* heading = content.as<HeadingContent>()) {
      Label& label = plainLabel(column, "Heading", textFor(heading->text, quest));
      label.setBold(true);
      label.setSize(kHeadingSize);
    } else if (const auto* body = content.as<BodyContent>()) {
      plainLabel(column, body->name, textFor(body->text, quest));
    } else if (const auto* icon = content.as<IconContent>()) {
      showPicture(column, *icon, quest);
    } else if (const auto* button = content.as<ButtonContent>()) {
      // The number is fixed when the handler is made, so each button keeps its own. `press` is
      // copied, because the reference may be gone by the time of the tap.
      plainButton(column, button->name, textFor(button->caption, quest)).tapped.add(&owner, [press, place = buttons++] {
        press(place);
      });
    }
  }
}

}  // namespace QuestRuntime
