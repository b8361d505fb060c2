#pragma once

#include "game/core/names/battle_pass_type.h"
#include "game/core/names/short_names.h"
#include "game/world/countdown.h"
#include "game/world/interaction/resource_objects.h"
#include "game/world/interaction/station_objects.h"
#include "quest_runtime/messages.h"

class Animator;
class LootGeneratorSettings;
class SimpleWaveSpawn;

// A statue that can be struck during its season. Each stroke topples it and calls a wave of enemies; when that is
// beaten it stands up again. After some waves it rests, wherever he is meanwhile.
class GuardianOfTheWayObject : public ResourceInteractionObject,
                               public QuestRuntime::MessageListener,
                               public ICountdown {
 public:
  static constexpr const char* WAVE_END_PARAMETER = "WaveEnd";

  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;
  bool CheckInventory() override { return inPeriod && numberOfSpawns < maxNumberOfSpawns; }
  void OnMessage(const QuestRuntime::Message& message) override;
  void DestroySound();
  float Countdown() const override { return countdown; }  // what is left of its rest

  void onCreate() override;
  void onStart() override;
  void onFrame() override;
  void onDestroy() override;

  int Exp = 10;
  Ref<Object> ParticleObject;
  int ParticleDuration = 1;
  Ref<Sound> SoundHit;
  Ref<Sound> SoundDestroy;
  Ref<Animator> destroyAnimator;
  int maxNumberOfSpawns = 3;
  float timeCooldown = 3600;
  int dayFromStart = 15;
  int monthFromStart = 10;
  int DurationInDays = 30;
  BattlePassType passType = BattlePassType::None;  // whose stored dates replace these

  FIELDS(Exp, ParticleObject, ParticleDuration, SoundHit, SoundDestroy, destroyAnimator, maxNumberOfSpawns,
         timeCooldown, dayFromStart, monthFromStart, DurationInDays, passType)
  OPERATIONS(DestroySound)

 private:
  bool isSeason() const;
  Routine joinHome();
  void strike();
  void setToppled(bool toppled);
  void showRest();
  std::string storedName() const;
  void saveCounters() const;

  std::vector<Ref<SimpleWaveSpawn>> questEnemyWaveList;
  int numberOfSpawns = 0;  // since its last rest
  int indexWaveSpawn = 0;
  float countdown = 0;
  bool inPeriod = false;
  bool wasDestroyed = false;
  Ref<Object> _timerBubble;
};

// Brews new loot every few hours while its season runs, and is cold otherwise. Things only come out of it.
class WitchsCauldronObject : public CraftObject, public ICountdown {
 public:
  static bool IsBattlePassActive();
  bool IsBattlePassTypeMatch() const;

  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;
  void TryRegenerateLoot();
  void RegenerateLoot();
  float Countdown() const override;  // until the next brew
  std::string LootGenerationDateKey() const;

  void onCreate() override;
  void onDestroy() override;

  Ref<::LootGeneratorSettings> LootGeneratorSettings;
  BattlePassType _passType = BattlePassType::None;  // none is any
  float _regenerateIntervalHours = 8;
  float _checkIntervalSeconds = 30;

  FIELDS(LootGeneratorSettings, _passType, _regenerateIntervalHours, _checkIntervalSeconds)

 private:
  int _nextGenerationDate = 0;
  Ref<BoxTrigger> _box;
  Ref<Object> _timerBubble;
};
