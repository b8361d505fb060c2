#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/core/per_run.h"

class Canvas;
class Scene;

namespace Corvane::Inventory {

// The canvas with every window that shows items. It is made once for the shape of the screen and stays through all
// scenes.
class InventoryMain : public Component {
 public:
  static inline PerRun<Ref<InventoryMain>> Instance;
  static inline PerRun<Ref<Object>> canvasPrefabPreload;  // loaded ahead of time by the start-up, and used up here

  // What the scavenger pays out in a period, and how many seconds one lasts.
  static constexpr int SCAVENGER_CAP_LIMIT = 200;
  static constexpr int SCAVENGER_CREDIT_LIMIT = 200;
  static constexpr int SCAVENGER_TIME_INTERVAL = 86400;
  static constexpr int CREDIT_SCAVENGER_TIME_INTERVAL = 86400;
  // How often a craft can be sped up by an advert, and the seconds until it can again.
  static constexpr int RECLAMA_CRAFT_COUNT_LIMIT = 5;
  static constexpr int RECLAMA_CRAFT_TIME_INTERVAL = 7200;

  Ref<Object> services;      // the inventory manager and the player, made before the windows
  Ref<Object> areaAffector;  // wears the survivor down while he is out in the world
  Ref<Object> invenoryWnd;
  Ref<Object> characterWnd;
  Ref<Object> skillbarWnd;
  Ref<Object> noInternetWnd;
  Ref<Object> fly;  // an icon on its way

  bool checkBan = true;

  static std::string GetCanvasResourcesPath();
  static float GetRatio2();  // the width of the screen over its height
  void SelectCanvas(Canvas& canvas);
  void SetBackgroundInventory(const std::string& sceneName);
  void AnimationFlay(Vector3 startPosition, Vector3 endPosition, const std::string& icon);

  void onCreate() override;
  void onEnable() override;
  void onDisable() override;

  FIELDS(services, areaAffector, fly)

 private:
  void ChangeScene(Scene* objFrom, Scene* objTo);
  void showRadiation();
  bool checkPlayer();
  Routine Fly(Ref<Object> icon, Vector3 end);
};

}  // namespace Corvane::Inventory
