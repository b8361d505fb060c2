/*
 * Builds the item windows once, keeps them across scenes and adapts them when the scene changes.
 * onCreate makes the services and then the canvas, whose windows and dialogs SelectCanvas hands to
 * InventoryManager and InventoryWindow. While the component is enabled, ChangeScene hears of each
 * new active scene and brings the radiation bar, the check on the map and the background up to
 * date. AnimationFlay stands apart and sends a copy of an icon flying from one point to another.
 */
#include "game/inventory/windows/inventory_main.h"

#include <algorithm>

#include "engine/content/content.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/platform/window.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/image.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/names/map_scenes.h"
#include "game/core/scene_files.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/collections/player_collections.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/windows/inventory_dialogs.h"
#include "game/inventory/windows/inventory_window.h"
#include "game/locations/global_settings_locations.h"
#include "game/services/game_analitics_manager.h"
#include "game/services/server_manager.h"
#include "game/ui/helpers/aspect_ratio.h"
#include "game/ui/popups/no_internet_connection_popup.h"

REGISTER(Corvane::Inventory::InventoryMain)

namespace Corvane::Inventory {

namespace {

constexpr float kFlightSpeed = 1000;  // units a second
constexpr float kSizeAtEnd = 0.4f;
constexpr int kFirstPlayableScene = 2;
constexpr const char* kUsualBackground = "_bg4";
constexpr const char* kScenesWithoutWorld[] = {SceneFiles::kMainMenu, SceneFiles::kLoadingScreen, SceneFiles::kMap,
                                               SceneFiles::kClassicMap};

}  // namespace

std::string InventoryMain::GetCanvasResourcesPath() {
  switch (GameManager::GetRatio()) {
    case Ratio::_4x3:
      return "Canvas_4x3";
    case Ratio::_2n:
      return "Canvas_2n";
    // Every shape without a canvas of its own falls back to this one.
    default:
      return "Canvas_16x9";
  }
}

float InventoryMain::GetRatio2() {
  const Vector2 screen = windowSize();
  const Vector2 shape = AspectRatio::GetAspectRatio(static_cast<int>(screen.y), static_cast<int>(screen.x));
  return shape.y / shape.x;
}

void InventoryMain::onCreate() {
  // The first one stays for the whole run; a later copy, such as one in a scene loaded again,
  // removes itself before it builds anything.
  if (Instance) return destroy(&object());
  Instance = this;
  keepAcrossScenes(object().root());
  if (services) instantiate(*services, &object());
  // A preloaded canvas wins over the one for the screen's shape, which is loaded only if there is
  // none. The pointer is taken before the reference is dropped.
  Object* stored = canvasPrefabPreload ? canvasPrefabPreload.get() : loadTemplate(GetCanvasResourcesPath());
  canvasPrefabPreload = nullptr;
  // Without a canvas the window references remain unset, which is why later methods test
  // invenoryWnd and InventoryWindow::Instance.
  if (!stored || !stored->find<Canvas>())
    return logError("The canvas {} is broken: there are no windows for items", GetCanvasResourcesPath());
  SelectCanvas(*instantiate(*stored, &object()).find<Canvas>());
}

void InventoryMain::SelectCanvas(Canvas& canvas) {
  Object& sheet = canvas.object();
  sheet.setActive(true);
  // InventoryManager::instance has to be set by now, as everything below is stored through it.
  InventoryManager& manager = *InventoryManager::instance;
  manager.uiRoot = &sheet;
  // Windows may be switched off in the template, so the searches here include inactive objects.
  if (auto* window = sheet.findBelow<InventoryWindow>(Inactive::Include)) {
    InventoryWindow::Instance = window;
    invenoryWnd = &window->object();
  }
  if (auto* character = sheet.findBelow<CharacterUI>(Inactive::Include)) characterWnd = &character->object();
  if (auto* pockets = sheet.findBelow<SkillbarUI>(Inactive::Include)) skillbarWnd = &pockets->object();

  for (UIWindow* window : sheet.findAllBelow<UIWindow>(Inactive::Include)) {
    if (window->windowName == "PlayerDamageTaken") manager.playerDamageTaken = window;
  }
  for (auto* dialog : sheet.findAllBelow<Framework::Inventory::ConfirmationDialog>(Inactive::Include)) {
    // An IntValDialog is a ConfirmationDialog too and turns up in the same search; the cast tells
    // them apart. If there are several of a kind, the last one found is kept.
    auto* asksForNumber = dynamic_cast<Framework::Inventory::IntValDialog*>(dialog);
    if (asksForNumber) {
      manager.unstackDialog = asksForNumber;
    } else {
      manager.confirmationDialog = dialog;
    }
  }
  manager.contextMenu = sheet.findBelow<Framework::Inventory::InventoryContextMenu>(Inactive::Include);
}

void InventoryMain::onEnable() {
  // Paired with the removal in onDisable, so a disabled component does not react to scenes.
  scenes().activeChanged.add(this, &InventoryMain::ChangeScene);
}

void InventoryMain::onDisable() {
  scenes().activeChanged.remove(this, &InventoryMain::ChangeScene);
}

void InventoryMain::ChangeScene(Scene*, Scene* objTo) {
  if (!objTo) return;
  const std::string& name = objTo->name();
  // Whatever is not in the list counts as world, so a new menu-like scene has to be added there.
  const bool isWorld =
      std::find(std::begin(kScenesWithoutWorld), std::end(kScenesWithoutWorld), name) == std::end(kScenesWithoutWorld);
  setShown(areaAffector, isWorld);
  if (isWorld) showRadiation();

  if (name == SceneFiles::kLoadingScreen && GameAnaliticsManager::Instance) {
    GameAnaliticsManager::Instance->StartIntermediateScene();
  }
  if (SceneFiles::isMap(name)) {
    // On the map, whatever is still parked under this object is cleared away.
    Object* parked = InventoryManager::instance->collectionObjectsParent;
    if (parked) clearChildren(*parked);
    // When the check stops the game, the background is left as it was.
    if (checkBan && !checkPlayer()) return;
  }
  SetBackgroundInventory(name);
}

void InventoryMain::showRadiation() {
  const Object* bar = InventoryWindow::Instance ? findObject("SliderRadiation", Inactive::Include) : nullptr;
  if (!bar || !GameManager::Instance) return;
  // The slider is assigned first, so that the window already has it when SetRadiation runs.
  InventoryWindow::Instance->sliderRadiation = bar->find<Slider>();
  InventoryWindow::Instance->SetRadiation(GameManager::Instance->radiation(), false);
}

// Once in a run, at the first look at the map: whoever is banned learns it there. True when the game may go on.
bool InventoryMain::checkPlayer() {
  checkBan = false;
  if (GameManager::IsInternetAvailable()) {
    auto* server = Server::ServerManager::Instance.get();
    // The game goes on without waiting for the reply. The callback holds a Ref and tests it,
    // because the manager may be gone when the answer arrives, and it asks for the items only
    // after success.
    if (server)
      server->GetUserInfo("", [server = Ref(server)](bool success) {
        if (success && server) server->GetItems("");
      });
    return true;
  }
  // The popup is made once and shown again if it is still there. If its template can't be loaded,
  // the result is false all the same.
  if (!noInternetWnd) {
    Object* stored = loadTemplate("noInternet_popup");
    if (!stored) return false;
    noInternetWnd = &instantiate(*stored, InventoryManager::instance->uiRoot);
    noInternetWnd->setName("noInternet_popup");
  }
  if (auto* popup = noInternetWnd->find<NoInternetConnectionPopup>()) popup->quitApp = true;
  noInternetWnd->setActive(true);
  return false;
}

void InventoryMain::SetBackgroundInventory(const std::string& sceneName) {
  const Object* background = invenoryWnd ? invenoryWnd->child("Bg") : nullptr;
  auto* image = background ? background->find<Image>() : nullptr;
  if (!image) return;
  // Maps use this picture, and so do playable scenes whose settings are missing or name no
  // picture.
  std::string picture = kUsualBackground;
  if (!SceneFiles::isMap(sceneName)) {
    const SceneName scene = GameManager::ConvertToSceneName(sceneName);
    // Scenes numbered below 2 keep the picture that is already there.
    if (static_cast<int>(scene) < kFirstPlayableScene) return;
    const SettingLocation* setting = GlobalSettingsLocations::settingOf(scene);
    if (setting && !setting->ResourcePathBackgroundInventory.empty())
      picture = setting->ResourcePathBackgroundInventory;
  }
  image->setSprite(picture);
}

void InventoryMain::AnimationFlay(Vector3 startPosition, Vector3 endPosition, const std::string& icon) {
  if (!fly || !invenoryWnd) return;
  // Made beside the inventory window under the same parent, not inside it, so it does not depend
  // on that window being shown.
  Object& flying = instantiate(*fly, invenoryWnd->parent());
  flying.setActive(true);
  flying.setPosition(startPosition);
  flying.setLocalScale(kOne);
  if (auto* image = flying.find<Image>()) image->setSprite(icon);
  start(Fly(&flying, endPosition));
}

Routine InventoryMain::Fly(Ref<Object> icon, Vector3 end) {
  const Vector3 from = icon->position();
  const float way = distance(from, end);
  // Flies at constant speed, so 500 units take half a second; at 250 the part is 0.5 and the size
  // 1 - 0.6 * 0.5 = 0.7. If start and end are the same, the loop never runs, which also avoids
  // dividing by a zero way. The icon is tested each time because it may be destroyed between
  // frames.
  for (float flown = 0; flown < way && icon; flown += kFlightSpeed * time().realDelta()) {
    const float part = flown / way;
    icon->setPosition(lerp(from, end, part));
    icon->setLocalScale(kOne * mix(1, kSizeAtEnd, part));
    co_await nextFrame();
  }
  if (icon) destroy(icon);
}

}  // namespace Corvane::Inventory
