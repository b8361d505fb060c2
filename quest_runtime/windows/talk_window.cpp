/*
 * Leads a talk through its body texts one at a time and draws what belongs to the current one.
 * talk() stores the contents, shows the window and refreshes it; next() moves the index on and,
 * after the last text, ends the talk if no buttons wait. Otherwise press() runs the chosen
 * button's actions and ends it. Disabling the window drops the contents, so a talk doesn't outlast
 * its window.
 */
#include "quest_runtime/windows/talk_window.h"

#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/text/strings.h"
#include "engine/widgets/drawing/theme.h"
#include "engine/widgets/plain_widgets.h"
#include "quest_runtime/quest.h"

REGISTER(QuestRuntime::TalkWindow)

namespace QuestRuntime {

namespace {

constexpr std::string_view kOtherMarkers[] = {"QuestStart", "QuestEnd", "Ghost"};
constexpr const char* kAnyFace = "Face";
constexpr float kOpacityOfGhosts = 0.5f;

}  // namespace

void TalkWindow::talk(Contents contents, Quest* quest, std::shared_ptr<const Quest> asItWas) {
  asItWas_ = std::move(asItWas);
  contents_ = std::move(contents);
  quest_ = quest;
  indexCurrentTextDialogue = 0;
  // Tells one talk from the next: press() keeps this number and compares it after the actions have
  // run.
  ++talks_;
  talking_ = true;
  show();
  refresh();
}

std::string TalkWindow::filledText(const Text& written) const {
  return textFor(written, quest_ ? quest_.get() : asItWas_.get());
}

void TalkWindow::stopTalking() {
  // Without contents the highest index is -1, so body() gives null and buttons() an empty list,
  // wherever the index stands.
  contents_.clear();
  talking_ = false;
}

void TalkWindow::next() {
  if (!talking_ || !buttons().empty()) return;
  // A talk with no text at all counts as being at its last one, as 0 >= -1, so its first tap ends
  // it.
  if (isAtLastText()) return onTalkEnded();
  ++indexCurrentTextDialogue;
  refresh();
}

void TalkWindow::press(int button) {
  const auto shown = buttons();
  // Before the last text the list is empty, so a press that comes too early is dropped here as
  // well.
  if (button < 0 || button >= std::ssize(shown)) return;
  // Its actions may begin another talk in this window.
  const int talk = talks_;
  // The pointers in the list lead into contents_, which an action may replace or clear, so the
  // button is copied before it runs.
  const auto pressed = copyOf(*shown[button]);
  QuestRuntime::press(static_cast<const ButtonContent&>(*pressed), quest_);
  // If an action has disabled the window, talking_ is false; if it has begun another talk, the
  // numbers differ. Neither may end a talk here.
  if (talking_ && talk == talks_) onTalkEnded();
}

void TalkWindow::onEnable() {
  QuestWindow::onEnable();
  send(this, "Pause Player");
}

void TalkWindow::onDisable() {
  QuestWindow::onDisable();
  stopTalking();
  send(this, "Unpause Player");
}

Quest* TalkWindow::quest() const {
  return quest_;
}

std::vector<const BodyContent*> TalkWindow::bodies() const {
  std::vector<const BodyContent*> all;
  for (const auto& content : contents_) {
    if (const auto* found = content.as<BodyContent>()) all.push_back(found);
  }
  return all;
}

const BodyContent* TalkWindow::body() const {
  const auto all = bodies();
  return indexCurrentTextDialogue < std::ssize(all) ? all[indexCurrentTextDialogue] : nullptr;
}

std::string TalkWindow::bodyText() const {
  return body() ? filledText(body()->text) : "";
}

std::vector<const ButtonContent*> TalkWindow::buttons() const {
  std::vector<const ButtonContent*> all;
  if (!isAtLastText()) return all;
  for (const auto& content : contents_) {
    if (const auto* found = content.as<ButtonContent>()) all.push_back(found);
  }
  return all;
}

std::string TalkWindow::speaker() const {
  std::string named;
  // "<Alchemist><Ghost>" yields the pieces "Alchemist>" and "Ghost>": the first names the speaker,
  // the second is one of the other markers. A piece without ">" is as long as its marker and is
  // passed over. Of several names the last one wins.
  for (const std::string& piece : split(body() ? body()->name : "", "<")) {
    const std::string marker = piece.substr(0, piece.find('>'));
    if (marker.size() < piece.size() && std::ranges::count(kOtherMarkers, marker) == 0) named = marker;
  }
  return named;
}

bool TalkWindow::isMarked(const std::string& marker) const {
  return body() && contains(body()->name, "<" + marker + ">");
}

void TalkWindow::showSpeaker() {
  const std::string who = speaker();
  if (speakerName) {
    speakerName->object().setActive(!who.empty());
    // The term with "NameColor" comes first, then the plain term, and the bare marker if neither
    // exists.
    speakerName->setText(localisation().textOr("NPCs/" + who + "NameColor", localisation().textOr("NPCs/" + who, who)));
  }
  if (!speakerFace) return;
  speakerFace->object().parent()->setActive(!who.empty());
  speakerFace->setSprite(iconBook().faceOf("Face_" + who) ? "Face_" + who : kAnyFace);
  speakerFace->setAlpha(isMarked("Ghost") ? kOpacityOfGhosts : 1);
}

void TalkWindow::refresh() {
  showSpeaker();
  if (text) text->setText(bodyText());
  if (heading) {
    const auto* title = first<HeadingContent>(contents_);
    heading->object().setActive(title);
    if (title) heading->setText(filledText(title->text));
  }
  if (picture) {
    const auto* icon = first<IconContent>(contents_);
    picture->object().setActive(icon);
    if (icon) picture->setSprite(icon->picture);
  }
  if (!buttonRow) return;
  clearChildren(*buttonRow);
  int place = 0;
  for (const ButtonContent* content : buttons()) {
    Button& button = plainButton(*buttonRow, content->name, filledText(content->caption));
    if (!content->picture.empty()) button.object().find<Image>()->setSprite(content->picture);
    // The place is captured by value; it is the index that press() looks up in a fresh list of
    // buttons().
    button.tapped.add(this, [this, place] { press(place); });
    ++place;
  }
  showFurtherButtons();

  // Asks the row itself, not buttons(), so that what showFurtherButtons() has added counts too.
  const bool waitsForAnswer = !buttonRow->children().empty();
  buttonRow->setActive(waitsForAnswer);
  if (goesOn) goesOn->setActive(!waitsForAnswer);
}

}  // namespace QuestRuntime
