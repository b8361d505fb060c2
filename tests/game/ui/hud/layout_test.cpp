/*
 * Checks that the HUD and its popups stay legible on four screen sizes in two languages. Each test
 * first brings up as much as it can at once, then hands a check to onEveryScreen, which repeats it
 * for each pair of language and size. expectReadable walks through the labels below an object; the
 * first test also compares the areas of the buttons with each other.
 */
#include "engine/localisation/localisation.h"
#include "engine/platform/window.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/widget_group.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/store/store.h"
#include "game/ui/hud/hud_button.h"
#include "game/ui/popups/exit_game.h"
#include "game/ui/popups/new_year_gift_popup.h"
#include "tests/game/ui/hud_test.h"

namespace {

constexpr float kSmallestText = 24;  // on the sheet, for a text that has had to shrink

// The HUD and its popups on the screens of phones, tablets and monitors, in both languages.
class HudLayout : public HudTest {
 protected:
  // Runs the check eight times, with a short wait after each change of size so that the layout can
  // follow. The trace names the language and size of a failure. The last pair, Russian at 3440 ×
  // 1440, stays set afterwards.
  void onEveryScreen(const std::function<void()>& check) {
    for (const char* language : {"English", "Русский"}) {
      localisation().setLanguage(language);
      for (const Vector2 size : {Vector2{2400, 1080}, {1024, 768}, {1280, 720}, {3440, 1440}}) {
        SCOPED_TRACE(testing::Message() << language << ", " << size.x << " × " << size.y);
        setWindowSize(size);
        advance(0.1);
        check();
      }
    }
  }

  static Area areaOf(const Component& widget) { return rectangleOf(widget.object())->worldArea(); }

  static void expectReadable(const Object& part) {
    for (const Label* label : part.findAllBelow<Label>()) {
      // What lies under a mask may be cut off on purpose, as in a scrolled list, so it is left
      // out.
      if (label->text().empty() || label->object().findAbove<Mask>()) continue;
      // One unit is taken off each side, so that a text that merely touches the edge does not
      // fail.
      const Area area = areaOf(*label).grown(-1);
      EXPECT_FALSE(label->isCutOff()) << label->text();
      EXPECT_GE(label->shownSize(), kSmallestText) << label->text();
      // Cutting an area with the window leaves its size unchanged only if it lies wholly inside.
      EXPECT_EQ(area.cut({{}, windowSize()}).size(), area.size()) << label->text();
      // A term without a translation shows up as its own key, which these patterns recognise.
      EXPECT_FALSE(label->text().starts_with("Hud/") || label->text().find("_Popup/") != std::string::npos)
          << label->text();
    }
  }
};

TEST_F(HudLayout, NoButtonLiesOnAnotherAndEveryTextCanBeRead) {
  // Hints and buttons that seldom appear together are all switched on, for the fullest HUD.
  for (Object* hint : {hud().JoysticTutorial, hud().AttackTutorial, hud().AutoTutorial, hud().MailTutorial})
    hint->setActive(true);
  hud().battlePassButton->object().setActive(true);
  hud().ShowButtonPerksNewLevel();
  auto* enemy = place<EnemyCharacterController>("Enemies/RaiderGunman_T3");
  enemy->object().setPosition({0, 0, 28});

  onEveryScreen([&] {
    hud().ShowEnemyTargetStat(enemy);
    expectReadable(*hud().objectUI);
    std::vector<const Component*> parts{hud().sliderHpEnemy, part("Vitals").child("Plate")->find<Widget>()};
    for (const HudButton* button : hud().objectUI->findAllBelow<HudButton>()) parts.push_back(button);
    for (std::size_t one = 0; one < parts.size(); ++one) {
      // Starting below the current index compares each pair once and no part with itself.
      for (std::size_t other = 0; other < one; ++other) {
        const Vector2 shared = areaOf(*parts[one]).cut(areaOf(*parts[other])).size();
        // Round ones may share the corners of their squares.
        EXPECT_LT(shared.x * shared.y, 200) << parts[one]->object().name() << " on " << parts[other]->object().name();
      }
    }
  });
}

TEST_F(HudLayout, EveryPopupCanBeRead) {
  // The popups are open together but checked one by one, so it does not matter that they cover
  // each other.
  hud().OpenSettingsWnd();
  part("Profile").setActive(true);
  hud().ShowDeathPopup();
  hud().OnStore();
  findFirst<ExitGame>()->AskToExit();
  std::vector<Object*> popups{hud().SettingsPanel, hud().deathPopUp, Store::Instance->mainMenuStore,
                              findFirst<ExitGame>()->Exit_popup};
  for (const char* path : {"GiftForSocialPopup", "UI/NewYear/NewYearGiftPopup", "popups/TempUpdatePopup"}) {
    popups.push_back(Popup::open(path));
  }
  advance(0.3);
  onEveryScreen([&] {
    for (const Object* popup : popups) expectReadable(*popup);
  });
}

}  // namespace
