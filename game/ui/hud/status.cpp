#include "game/ui/hud/status.h"

#include "engine/audio/sound_source.h"
#include "engine/core/calendar.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "engine/widgets/widget_group.h"
#include "game/core/event_manager.h"
#include "game/core/game_manager.h"
#include "game/core/names/game_events.h"
#include "game/core/names/map_scenes.h"
#include "game/core/player/the_hero.h"
#include "game/core/saving/shared_values.h"
#include "game/crafting/perks/perks.h"
#include "game/global_map/global_map.h"
#include "game/global_map/map_events.h"
#include "game/inventory/inventory_manager.h"
#include "game/locations/location_loader.h"
#include "game/npcs/deals/radio_message.h"
#include "game/services/game_analitics_manager.h"
#include "game/store/store.h"
#include "game/store/store_mail_box.h"
#include "game/ui/hud/booster_menu.h"
#include "game/ui/hud/pocket_button_ui.h"
#include "game/ui/hud/ui_hero_hp.h"

REGISTER(Status)

namespace {

constexpr double kSilenceBeforeStart = 600;  // so that the first taunt is heard
// The survivor wonders what there is to find. One of these names begins with a Cyrillic letter.
constexpr std::string_view kScenesWorthALook[] = {"HumanitarianAid", "\u0421arAccident", "PlaneCrash"};

}  // namespace

void Status::onCreate() {
  if (!GameManager::Instance) return setEnabled(false);
  if (Instance) {
    setEnabled(false);
    return destroy(&object());
  }
  Instance = this;
  logInfo("Start Status");
  lastMsgTime = trustedUtcNow() - TimeSpan::ofSeconds(kSilenceBeforeStart);

  bindButtons();
  items_.makeLines(AddItemInfoPrefab, AddItemInfoRoot);
  experience_.makeLines(EXPInfoPrefab, EXPInfoRoot);
  if (HeroHP) HeroHP->Initialize();
  StoreMailBox::keepCounting(ShopCounter);
  SetCountReanimator(GameManager::Instance->reanimator());
  RefreshPlayerName();
}

void Status::onEnable() {
  EventManager::StartListening(GameEvents::kLearnableChanged, this, &Status::OnSetCountBlueprints);
  OnSetCountBlueprints();
  UpdateCountInventory();
}

void Status::onDisable() {
  EventManager::StopListening(GameEvents::kLearnableChanged, this, &Status::OnSetCountBlueprints);
}

void Status::onStart() {
  // Only now is the scene that it came with sure to be the active one.
  const std::string& scene = object().scene()->name();
  if (scene != "HospitalTutorial") Stored::kFlagTraining.set(true);
  if (std::ranges::count(kScenesWorthALook, scene) > 0) AddQuestMessage("EventShowMessage/Message_SeeWhatHere");

  followStats();
  EventManager::StartListening(MapEvents::UPDATE_COIN_ENERGY, this, &Status::CurrencyGoldChange);
  CurrencyGoldChange();
  CheckEnergyBuff();
  UpdateLocationName();
  ShowEnemyTargetStat(nullptr);
  if (auto* boosters = object().findBelow<BoosterMenu>(Inactive::Include)) boosters->CheckBoosters();
  if (!Stored::kMailHintSeen.get()) EnableMailHint();
  // Whoever has left the last place before he looked still has his point.
  if (Perks::Instance && Perks::Instance->canImproveAny()) ShowButtonPerksNewLevel();
  offerBattlePass();

  if (GameAnaliticsManager* analytics = GameAnaliticsManager::Instance) {
    analytics->location1 = Stored::kCurrentLocation.get();
    analytics->VisitLocation();
  }
}

void Status::onFrame() {
  // What he carried lies on the ground until he is brought back, or with his captors, and the next place must find no
  // window open.
  const bool isAway = isHeroDead() || GameManager::DoRestartHeroAfterDeath() || LocationLoader::isChangingScene();
  objectUI->find<WidgetGroup>()->setInteractive(!isAway);
  showModes();
  stepStatusLine();
  items_.step();
  experience_.step();
}

void Status::SetCountReanimator(int _count) {
  textReanimator->setText(toText(_count));
  textReanimator->object().setActive(_count >= 1);
  if (reanimatorButton) reanimatorButton->object().setActive(_count >= 1 || Store::sells());
  UpdateCountDroneDeadPopUp();
}

void Status::UpdateCountInventory() {
  using Bag = InventoryManager;
  if (!BagCounter || !Bag::instance) return;
  StoreMailBox::UpdateMailInfoObject(ShopCounter);
  BagCounter->setText(toText(Bag::GetCountFillSlotsInventory()) + "/" + toText(Bag::GetCountSlotsInventory()));
  if (pocketButtonUIMedicine) pocketButtonUIMedicine->Refresh();
}

void Status::OnSetCountBlueprints() {
  GameManager::Instance->UpdateCounter(GameManager::Instance->GetCountBlueprintsNotLearning(-1), BlueprintsCounter);
  StatResearchPointChanged();
}

void Status::UpdateLocationName() {
  const SceneName scene = GameManager::GetActiveSceneName();
  if (!LocationName || SceneFiles::isMap(textOf(scene))) return;
  const auto* place = GlobalMap::GlobalMap::GetCurrentLocationInfo();
  if (scene == SceneName::Home) return LocationName->setTerm("Destinations_Name/Home");
  // A cave with a name of its own keeps it, wherever on the map it lies.
  const std::string own = GameManager::GetSceneNameLocalizationKey(scene);
  const bool isInside = place && place->sceneToLoad != scene && !own.empty();
  LocationName->setTerm(place && !isInside ? place->nameTerm() : own);
}

void Status::RefreshPlayerName() {
  playerNameText->setText(Stored::kPlayerName.get());
}
