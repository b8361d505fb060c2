#pragma once

#include <set>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "engine/text/date_time.h"
#include "game/core/names/short_names.h"
#include "game/core/saving/shared_values.h"
#include "game/ui/hud/equipment_marks.h"
#include "game/ui/hud/state_hero.h"

class BaseCharacterController;
class Button;
class FloatingTextMy;
class Image;
class Label;
class PocketButtonUI;
class RadioMessage;
class Slider;
class SoundSource;
class Translation;
enum class SceneName : int;

namespace UI {
class UIHeroHP;
}

// What the player can do with the buttons of the HUD.
enum class HudControl { Attack, AttackReleased, Interact, Auto, Sneak, Bag, Journal, Crafting };

// The picture over the game: the survivor's vitals, his target, the buttons that drive him and open his windows, and
// the lines by which everything else tells the player something. There is none outside the playable scenes.
class Status : public Component {
 public:
  static inline PerRun<Ref<Status>> Instance;
  // For tutorials and whoever else follows what the player does.
  static inline PerRun<Event<HudControl>> ControlUsed;
  static inline PerRun<Event<int>> NoteOpened;  // the journal is open, and turns to this note

  // The status line shows one message at a time, a term or a ready text. A new one replaces all that was there.
  void AddQuestMessage(const std::string& message);
  void AddZombyMessage(const std::string& message);  // at most once a minute
  // The feeds: lines that rise beside the survivor, one after the other.
  void AddMessage(const std::string& message);
  void AddItemInfo(const std::string& itemName, uint32_t itemCount);
  void AddExpInfo(int AddEXP);
  void OnNote(int _noteID);  // he has found one: the journal opens on it

  // What the survivor holds, wears and could use. Durabilities run from 1, new, to 0.
  void SetWeaponIcon(const std::string& iconSprite, bool durability);
  void UpdateWeaponDurability(float value, UIWeaponDurabilityController::WeaponType wType, bool setNone);
  void UpdateHeadDurability(float value, bool setNone) { updateArmor(HeadArmor, value, setNone); }
  void UpdateBodyDurability(float value, bool setNone) { updateArmor(BodyArmor, value, setNone); }
  void UpdateLegsDurability(float value, bool setNone) { updateArmor(LegsArmor, value, setNone); }
  void UpdateBootsDurability(float value, bool setNone) { updateArmor(BootsArmor, value, setNone); }
  void UpdateAllArmor();
  void SetInteractionIcon(const std::string& iconSprite, float durability = 0);  // empty: nothing is in reach
  void SetPocket(int index, InventoryItemBase* item, uint32_t count);
  Button* PocketButton() const;

  // His target; none, or a dead one, hides the panel.
  void ShowEnemyTargetStat(BaseCharacterController* enemy);
  bool IsEnemyTargetVisible() const;

  // His numbers.
  void StatHPChanged(IStat* stat);
  void StatRadiationChanged(IStat* stat);
  void StatExpChanged(IStat* stat);
  void StatLVLChanged(IStat* stat);
  void StatHungerChanged(IStat* stat);
  void StatWaterChanged(IStat* stat);
  void StatResearchPointChanged();
  void CurrencyGoldChange();
  void ShowButtonPerksNewLevel();

  // Counters and titles.
  void SetCountReanimator(int _count);
  void UpdateCountInventory();
  void OnSetCountBlueprints();
  void CheckEnergyBuff();
  void UpdateLocationName();
  void RefreshPlayerName();

  // His death, and the two ways on from there.
  void ShowDeathPopup();
  void UpdateCountDroneDeadPopUp();
  static std::string GetText_LivedTime(int days, int hours, int minutes, int seconds);
  void ReanimateStart();
  void BuyReanimator();
  void ResurrectPlayer();
  void LoadCurrentLocationAfterDeath(SceneName sceneName);
  void LoadHomeLocationAfterDeath();

  // The buttons.
  void OnAttackButtonDown();
  void OnAttackButtonUp();
  void OnInteractionButtonDown();
  void OnInteractionButtonUp();
  void OnAuto();
  void OnSneak();
  void OnStore();
  void OnQuest();
  void OnCrafting();
  void OnRulesWnd();
  void OpenBagWnd();
  void OpenSettingsWnd();
  void HideBuildingMode();
  void ShowTrackQuestHUDPanel() { expandTrackedQuests(true); }
  void HideTrackQuestHUDPanel() { expandTrackedQuests(false); }

  // Hints beside the buttons. Each goes by itself after a while, and is then noted as seen.
  void EnableJoysticHint() { showHint(JoysticTutorial, "DisableJoysticHint"); }
  void EnableAutoHint() { showHint(AutoTutorial, "DisableAutoHint"); }
  void EnableMailHint() { showHint(MailTutorial, "DisableMailHint"); }
  void EnableAttackHint() { showHint(AttackTutorial, "DisableAttackHint"); }
  void EnableCraftHint() { showHint(CraftTutorial, "DisableCraftHint"); }
  void EnableBuildingtHint() { showHint(BuildingTutorial, "DisableBuildingHint"); }
  void EnableSneakHint() { showHint(SneakTutorial, "DisableSneakHint"); }
  void DisableJoysticHint() { hideHint(JoysticTutorial, Stored::kJoystickHintSeen); }
  void DisableAutoHint() { hideHint(AutoTutorial, Stored::kAutoHintSeen); }
  void DisableMailHint() { hideHint(MailTutorial, Stored::kMailHintSeen); }
  void DisableAttackHint() { hideHint(AttackTutorial, Stored::kAttackHintSeen); }
  void DisableCraftHint() { hideHint(CraftTutorial, Stored::kCraftHintSeen); }
  void DisableBuildingHint() { hideHint(BuildingTutorial, Stored::kBuildingHintSeen); }
  void DisableSneakHint() { hideHint(SneakTutorial, Stored::kSneakHintSeen); }

  void onCreate() override;
  void onEnable() override;
  void onDisable() override;
  void onStart() override;
  void onFrame() override;

  Ref<Object> objectUI;  // all of it but messages and popups; cutscenes and the building mode hide it
  Ref<Object> lines;     // the messages, which wait until a cutscene is over

  Ref<UI::UIHeroHP> HeroHP;
  Ref<Label> playerNameText, PercentHeroHungry, PercentHeroThirsty, moneyText, ResearchPoints;
  Ref<Image> ResearchPointsbackground;
  Ref<Translation> LVLText, LocationName;
  Ref<Slider> ExperienceSlider, NoiseBar;
  Ref<Object> energyBuff;
  Ref<SoundSource> levelSound;

  Ref<Slider> sliderHpEnemy;  // its object is the whole panel
  Ref<Translation> enemyNameParams;
  Ref<Label> textHpEnemy;
  Ref<EnemyDangerLevel> enemyDangerLevel;

  Ref<Button> AttackButton, InteractionButton, AutoButton, SneakButton;
  Ref<Object> DurabilityGO, InteractionDurabilityContainer;
  Ref<Image> AttackIcon, BrokenAttackIcon, DurabilityIcon, InteractIcon, InteractGlow, InteractionDurabilitySprite;
  std::string iconInteractDefault;
  Ref<Image> autoLit, sneakLit;
  Ref<UIModificationsVisualsController> ModificationVisuals;
  Ref<PocketButtonUI> pocketButtonUIFirst, pocketButtonUISecond, pocketButtonUIMedicine;
  Ref<UIArmorDurabilityController> HeadArmor, BodyArmor, LegsArmor, BootsArmor;
  Ref<UIWeaponDurabilityController> WeaponDurability;

  Ref<Button> BagButton, ShopButton, QuestButton, BlueprintsButton, SettingsBtn, RulesButton, reanimatorButton;
  Ref<Button> battlePassButton, buttonPerksNewLevel, trackQuestHUD_button, QuestHUDRolUp_button;
  Ref<Label> BagCounter, ShopCounter, QuestCounterAll, BlueprintsCounter, textReanimator;
  Ref<Object> SettingsPanel, trackQuestHUD_panel;

  Ref<Object> InteractionTutorial, BagTutorial, QuestTutorial, JoysticTutorial, CraftTutorial, BuildingTutorial;
  Ref<Object> AutoTutorial, MailTutorial, AttackTutorial, SneakTutorial;

  Ref<Translation> StateHeroText, QuestMessageText;
  Ref<Image> StateHeroIcon;
  std::string SpriteHeroHungry, SpriteHeroThirsty;
  std::vector<StateHero> StateHeroList;  // waiting for the status line
  float StateHeroTimer = 0;
  float StateHeroTimeDef = 60;  // until the line speaks again after hunger or thirst
  Ref<Object> AddItemInfoPrefab, AddItemInfoRoot, EXPInfoPrefab, EXPInfoRoot;

  Ref<Object> deathPopUp;
  Ref<Translation> deathPopup_aliveTime, deathPopup_ParamsManager;
  Vector3 spawnPointDrone{10, 0, 10};  // from the survivor

  Ref<RadioMessage> radioMessage;

  FIELDS(radioMessage, objectUI, lines, HeroHP, playerNameText, PercentHeroHungry, PercentHeroThirsty, moneyText,
         ResearchPoints, ResearchPointsbackground, LVLText, LocationName, ExperienceSlider, NoiseBar, energyBuff,
         levelSound, sliderHpEnemy, enemyNameParams, textHpEnemy, enemyDangerLevel, AttackButton, InteractionButton,
         AutoButton, SneakButton, DurabilityGO, InteractionDurabilityContainer, AttackIcon, BrokenAttackIcon,
         DurabilityIcon, InteractIcon, InteractGlow, InteractionDurabilitySprite, iconInteractDefault, autoLit,
         sneakLit, ModificationVisuals, pocketButtonUIFirst, pocketButtonUISecond, pocketButtonUIMedicine, HeadArmor,
         BodyArmor, LegsArmor, BootsArmor, WeaponDurability, BagButton, ShopButton, QuestButton, BlueprintsButton,
         SettingsBtn, RulesButton, reanimatorButton, battlePassButton, buttonPerksNewLevel, trackQuestHUD_button,
         QuestHUDRolUp_button, BagCounter, ShopCounter, QuestCounterAll, BlueprintsCounter, textReanimator,
         SettingsPanel, trackQuestHUD_panel, InteractionTutorial, BagTutorial, QuestTutorial, JoysticTutorial,
         CraftTutorial, BuildingTutorial, AutoTutorial, MailTutorial, AttackTutorial, SneakTutorial, StateHeroText,
         QuestMessageText, StateHeroIcon, SpriteHeroHungry, SpriteHeroThirsty, StateHeroTimeDef, AddItemInfoPrefab,
         AddItemInfoRoot, EXPInfoPrefab, EXPInfoRoot, deathPopUp, deathPopup_aliveTime, deathPopup_ParamsManager,
         spawnPointDrone)
  OPERATIONS(AddQuestMessage, ShowDeathPopup, AddMessage, OnNote, StatResearchPointChanged, CurrencyGoldChange,
             ReanimateStart, BuyReanimator, ResurrectPlayer, OnAttackButtonDown, OnAttackButtonUp,
             OnInteractionButtonDown, OnInteractionButtonUp, OnAuto, OnSneak, OnStore, OnQuest, OnCrafting, OnRulesWnd,
             OpenBagWnd, OpenSettingsWnd, HideBuildingMode, ShowTrackQuestHUDPanel, HideTrackQuestHUDPanel,
             EnableJoysticHint, EnableAutoHint, EnableMailHint, EnableAttackHint, EnableCraftHint, EnableBuildingtHint,
             EnableSneakHint, DisableJoysticHint, DisableAutoHint, DisableMailHint, DisableAttackHint, DisableCraftHint,
             DisableBuildingHint, DisableSneakHint)

 private:
  // Texts that wait for one of a few lines to come free.
  struct Feed {
    void makeLines(Object* line, Object* root);
    void step();

    float pause;  // between two of them
    float timer = 0;
    std::vector<std::string> waiting;
    std::vector<Ref<FloatingTextMy>> lines;
  };

  void bindButtons();
  void offerBattlePass();
  void showModes();
  void expandTrackedQuests(bool expanded);
  void showHint(Object* hint, const char* hiding);
  void hideHint(Object* hint, const StoredValue<bool>& seen);

  void stepStatusLine();
  void fallSilent();
  void showNeed(const std::string& icon, const char* term);

  void followStats();
  void refreshGlobe();
  void noteNeed(StateHeroEnum need, float value, Label* percent);
  void announceLevel();
  void updateArmor(UIArmorDurabilityController* mark, float value, bool setNone);

  Feed items_{.pause = 0.5f};
  Feed experience_{.pause = 1};
  DateTime lastMsgTime;
  std::string said_;  // the quest message that is being read
  int radiationStateSav = 0;
  Ref<BaseCharacterController> prevECC;  // whose name stands on the panel
  std::set<std::string> hintsArmed_;
};
