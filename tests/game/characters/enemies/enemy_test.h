#pragma once

#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/enemies/enemy_movement_controller.h"
#include "game/locations/location_settings.h"
#include "tests/game/characters/hero/hero_test.h"

// Notes the quest messages of some names, as "text:parameter:value".
class Overhearer : public Referable, public QuestRuntime::MessageListener {
 public:
  Overhearer(std::initializer_list<const char*> texts) {
    for (const char* text : texts) QuestRuntime::listen(this, text);
  }
  void OnMessage(const QuestRuntime::Message& message) override {
    heard.push_back(message.text + ":" + message.parameter + (message.values.empty() ? "" : ":" + message.value()));
  }

  std::vector<std::string> heard;
};

// The real survivor on a bare floor, and whoever the test sends against him.
class EnemyTest : public HeroTest {
 protected:
  using Enemy = EnemyCharacterController;
  using Texts = std::vector<std::string>;

  // As a spawner would; he faces the survivor unless told otherwise.
  template <class T = Enemy>
  T& bring(const std::string& kind, Vector3 at, float heading = 180) {
    Object& made = instantiate(*loadTemplate("Enemies/" + kind), at, Rotation::about(kUp, heading));
    frame();
    return *made.find<T>();
  }

  static void spareHero() { hero().InTransit = true; }  // nothing hurts him any more

  static int hurt(BaseCharacterController& victim, int damage, DamageType type = DamageType::Hit) {
    return victim.TakeDamage(damage, type, true, true, 0);
  }
  static float away(const Component& other) { return distance(other.object().position(), place()); }
  static std::size_t listed() { return LocationSettings::Instance->EnemyBaseControllers.size(); }

  // Ends the game and comes back to the same place.
  void comeBack() {
    restart();
    begin(kBareScene);
  }
};
