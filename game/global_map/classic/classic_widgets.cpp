/*
 * Runs the small components of the older map's window. The signs at the edge and the lines of the
 * notebook are instantiated once in onStart, in the order of their subjects. onLateFrame then
 * pairs the two lists by index and refreshes what is shown, while a tap hands the subject to
 * CurrentLocation::glideTo. The remaining components act on the object they sit on, at its start,
 * when it is shown, by the frame or at a button's call.
 */
#include "game/global_map/classic/classic_widgets.h"

#include "engine/animation/animator.h"
#include "engine/core/calendar.h"
#include "engine/core/scene.h"
#include "engine/platform/window.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/controls/scroll_view.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/core/game_manager.h"
#include "game/global_map/classic/classic_energy.h"
#include "game/global_map/classic/classic_map.h"
#include "game/global_map/hud/map_widgets.h"
#include "game/services/game_analitics_manager.h"

REGISTER(HelpArrowFind)
REGISTER(ClassicNotes)
REGISTER(GoldInHand)
REGISTER(ClosePopupBtn)
REGISTER(RightPanelLeftSlide)
REGISTER(RightPanelShowHideBlock)
REGISTER(SetVerticalLayoutGroupPositionBehaviour)
REGISTER(InterfaceFixTwotoOne)
REGISTER(PumpkinToHallowen)

namespace {

constexpr float kScaleOnWideScreens = 0.93f;
constexpr int kOctober = 10;
constexpr int kNovember = 11;

void copySign(Object& from, Object& to) {
  to.descendant("Sign")->find<Image>()->setSprite(from.descendant("Sign")->find<Image>()->sprite());
}

// The survivor stands on the place where he is.
bool sharesPlace(const Object& one, const Object& other) {
  // Only `one` has to be active; less than one unit apart counts as the same place.
  return one.active() && distance(one.localPosition(), other.localPosition()) < 1;
}

}  // namespace

void HelpArrowFind::onStart() {
  for (const Ref<Object>& target : targets) {
    Object& sign = instantiate(*indicator, &object());
    sign.setName(target->name() + "HelpIndicator");
    sign.child("Back")->find<Button>()->tapped.add(this, [target] { CurrentLocation::Instance->glideTo(*target); });
    indicators_.push_back(&sign);
  }
}

// Its own rectangle is the part of the screen that counts as seen.
void HelpArrowFind::onLateFrame() {
  for (std::size_t number = 0; number < indicators_.size(); ++number) {
    Object& target = *targets[number];
    Object& sign = *indicators_[number];
    const auto others = std::span(targets).first(number);
    // Only earlier targets are compared, so of several active ones on the same place the first
    // keeps its sign and the later ones go without.
    const bool hasSign = std::ranges::any_of(others, [&](const auto& other) { return sharesPlace(*other, target); });
    sign.setActive(target.active() && !hasSign && !isWithin(target.position(), object()));
    if (!sign.active()) continue;
    pointFromEdge(sign, target.position(), object());
    copySign(target, sign);
    // Signs are placed in order, and each is given the earlier ones, which already have this
    // frame's position. Placing them in another order would compare with positions of the last
    // frame.
    standBeside(std::span(indicators_).first(number), sign, object());
  }
}

void ClassicNotes::onStart() {
  for (const Ref<Object>& subject : subjects) {
    lines_.push_back(&instantiate(*line, Notes));
    // What lies at the edge of the sheet would stay below the notebook.
    lines_.back()->find<Button>()->tapped.add(this, [this, subject] {
      object().find<RightPanelLeftSlide>()->ToggleSlide();
      CurrentLocation::Instance->glideTo(*subject);
    });
  }
}

void ClassicNotes::onLateFrame() {
  for (std::size_t number = 0; number < lines_.size(); ++number) {
    Object& subject = *subjects[number];
    Object& note = *lines_[number];
    note.setActive(subject.active());
    if (!note.active()) continue;
    copySign(subject, note);
    for (const char* part : {"caption", "timer"})
      note.descendant(part)->find<Label>()->setText(subject.descendant(part)->find<Label>()->text());
  }
}

void GoldInHand::onFrame() {
  // Fractions are cut off, so 12.9 shows as 12 and he never sees gold that he can't spend yet.
  object().find<Translation>()->setParameter("gold", toText(towardZero(GameManager::Instance->gold())));
}

void ClosePopupBtn::CLosePopupFunc() {
  // Only a popup that carries CoinEnergyPlus reports its closing, and only where the analytics
  // manager exists.
  if (object().find<CoinEnergyPlus>() && GameAnaliticsManager::Instance)
    GameAnaliticsManager::Instance->ReplenishEnergyForRunning("Close");
  object().setActive(false);
}

void RightPanelLeftSlide::ToggleSlide() {
  StartPositionAnim = !StartPositionAnim;
  object().find<Animator>()->setFlag("IsOpened", StartPositionAnim);
}

Routine SetVerticalLayoutGroupPositionBehaviour::scrollToTop() {
  // The scroll position is set once the frame in which the list was enabled has ended; 1 is the
  // top.
  co_await endOfFrame();
  if (auto* list = object().findAbove<ScrollView>()) list->setVertical(1);
}

void InterfaceFixTwotoOne::onStart() {
  // The limit itself counts as wide: 2000 by 1000 is made smaller, 1999 by 1000 is not.
  object().setLocalScale(kOne * (windowSize().x >= 2 * windowSize().y ? kScaleOnWideScreens : 1));
}

void PumpkinToHallowen::onStart() {
  const DateTime today = localNow();
  // The 31st and the first six days of November make seven days. The date is read once, at the
  // start.
  Pumkit->setActive((today.month() == kOctober && today.day() == 31) ||
                    (today.month() == kNovember && today.day() <= 6));
}
