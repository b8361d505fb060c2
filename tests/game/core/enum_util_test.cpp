/*
 * Exercises the conversion of text to enum members, the singleton's single life within a run, and
 * the typed search through a scene. The fixture joins the log lines into one string, because a
 * failed conversion and a call for a destroyed singleton show themselves there as well as in their
 * results.
 */
#include "game/core/enum_util.h"

#include "engine/core/log.h"
#include "game/core/names/pack.h"
#include "game/core/scene_scripts/scene_object_search.h"
#include "game/core/singleton.h"
#include "tests/game_test.h"

namespace {

class Weather : public Singleton<Weather> {};
REGISTER(Weather)

class Utilities : public GameTest {
 protected:
  Utilities() {
    setLogListener([this](LogLevel, std::string_view line) { log += line; });
  }
  // The listener writes to a member of this fixture, so it has to be taken off before that member
  // is gone.
  ~Utilities() override { setLogListener(nullptr); }

  std::string log;
};

TEST_F(Utilities, PacksAreKnownByName) {
  struct Case {
    const char* name;
    int pack;
    bool isReported = false;
  };
  // Letter case and outer spaces don't matter, and bare digits are taken as the number itself. An
  // empty name gives -1 silently, while an unknown one gives -1 and an error in the log.
  for (const auto& [name, pack, isReported] : std::initializer_list<Case>{{"pack_7_3", 18},
                                                                          {"PACK_183_1", 194},
                                                                          {" pack_207_1 ", 205},
                                                                          {"7", 7},
                                                                          {"", -1},
                                                                          {"pack_184_1", -1, true}}) {
    log.clear();
    EXPECT_EQ(static_cast<int>(EnumUtil::ToPack(name)), pack) << name;
    frame();
    EXPECT_EQ(log.find("Error convert to Enum") != std::string::npos, isReported) << name;
  }
  EXPECT_EQ(EnumUtil::ToEnum<Pack>(""), Pack::pack_1_1);
}

TEST_F(Utilities, TheOnlyOneIsMadeOnceAndNotAgain) {
  const Ref<Weather> weather = Weather::Instance();
  ASSERT_TRUE(weather);
  EXPECT_TRUE(weather->object().name().ends_with("Weather (Singleton)"));
  EXPECT_EQ(Weather::Instance(), weather);
  destroyNow(&weather->object());
  // Adding the component by hand doesn't bring the singleton back: Instance() stays empty until
  // the game is restarted.
  createObject("New").add<Weather>();
  EXPECT_FALSE(Weather::Instance());
  EXPECT_NE(log.find("already destroyed"), std::string::npos);
  restart();
  EXPECT_TRUE(Weather::Instance());
}

TEST_F(Utilities, TheSearchCoversTheActiveSceneAndHiddenThings) {
  Object& first = createObject("First");
  Object& second = createObject("Second");
  Object& hidden = createObject("Hidden", &first);
  hidden.setActive(false);
  // The hidden object was made last of the three but hangs under the first, so it is found before
  // the second. The kept object has left the active scene and is missing.
  const std::vector<Weather*> wanted = {&hidden.add<Weather>(), &second.add<Weather>()};
  Object& elsewhere = createObject("Elsewhere");
  elsewhere.add<Weather>();
  keepAcrossScenes(elsewhere);
  EXPECT_EQ(SceneObjectSearch::FindAllOfType<Weather>(), wanted);
}

}  // namespace
