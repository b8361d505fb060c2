#pragma once

#include "engine/core/per_run.h"
#include "engine/core/scene.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "engine/widgets/widget_group.h"

class LoadingStage;
enum class SceneName : int;

ENUM(MessageModels, Owen, Jill, Hero)

// A hint for the time of waiting, and who gives it.
struct MessageScriptableObject {
  std::string term;
  MessageModels messageModel = MessageModels::Owen;

  FIELDS(term, messageModel)
};

// Changes from one playable scene to the next behind the loading screen, which stays loaded for the whole run.
class LocationLoader : public Component {
 public:
  static inline PerRun<Ref<LocationLoader>> Instance;

  // The steps of a change, each once: the screen is there, the old scene is gone, the new one is ready, the screen
  // goes.
  static inline PerRun<Event<>> IntermediateScreenShown;
  static inline PerRun<Event<Scene&>> PreviousSceneUnloaded;  // with the loading screen's scene
  static inline PerRun<Event<Scene&>> NextSceneLoaded;
  static inline PerRun<Event<>> IntermediateScreenHidden;

  // Also stores the scene as the one that he is in or on his way to. Does nothing while a change is running.
  void LoadSceneByName(const std::string& sceneName);
  void LoadScene(SceneName sceneName);
  bool IsWorked() const { return _isWorked; }  // until the bar is full
  static bool isChangingScene() { return Instance && (Instance->_isWorked || !Instance->awaited_.empty()); }
  static bool isCovering();  // the screen is to be seen, also while it lingers over a scene that is ready

  void skipPause();  // the screen that lingers over a scene that is ready goes at once

  void onCreate() override;
  void onStart() override;

  std::vector<MessageScriptableObject> messages;
  Ref<WidgetGroup> canvasGroup;
  Ref<Slider> _loadProgressSlider;
  Ref<Translation> locationNameLocalize;
  Ref<Label> hunger;
  Ref<Label> water;
  Ref<Label> energy;
  Ref<Label> HP;
  std::vector<Ref<Object>> screenElements;  // seen only while something loads
  Ref<Translation> messageLocalizeComponent;
  Ref<Object> Owen;
  Ref<Object> Jill;
  Ref<Object> Hero;
  Ref<Object> MessagePanel;
  Ref<Object> CanvasTutorial;  // one picture instead of the hints
  Ref<Object> BGUssual;
  Ref<Object> BGArmblade;
  Ref<LoadingStage> stage;
  float _sliderSpeed = 0.1f;  // of the bar, for each second

  OPERATIONS(LoadSceneByName)
  FIELDS(messages, canvasGroup, _loadProgressSlider, locationNameLocalize, hunger, water, energy, HP, screenElements,
         messageLocalizeComponent, Owen, Jill, Hero, MessagePanel, CanvasTutorial, BGUssual, BGArmblade, stage,
         _sliderSpeed)

 private:
  Routine change(std::string sceneName);
  Routine firstStart();
  Routine load(std::string sceneName);
  Routine fillBar(SceneLoading loading);
  void leavePrevious(const std::string& sceneName);
  void arrive(Scene& scene);
  Routine close();

  void hideScreen();
  void showScreen(bool visible);
  void showElements(bool visible);
  void showNumbers();
  void showDestination(const std::string& sceneName);
  void showRandomHint();
  void showTutorialPicture(const std::string& picture);
  void showUsualPanel(bool visible);

  bool _isWorked = false;
  std::string awaited_;      // the scene that loads
  bool pauseEnable = false;  // the screen stays for a moment after the scene is there
  double loadSceneStartTime = 0;
  RoutineHandle closing_;
};
