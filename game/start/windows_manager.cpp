/*
 * Makes sure that a player name is stored, then starts the game through the SelectServer on the
 * same object. NamePopUpRun shows the window for the name, and SetPlayerName stores what was typed
 * there and starts the game again. Both switch windows through WindowActivate.
 */
#include "game/start/windows_manager.h"

#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/localisation/localisation.h"
#include "engine/platform/input.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"
#include "engine/widgets/controls/text_input.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "game/core/saving/shared_values.h"
#include "game/core/scene_files.h"
#include "game/locations/select_server.h"
#include "game/services/social_manager.h"

REGISTER(WindowsManager)

namespace {

constexpr const char* kNameWindow = "name_popup";
constexpr int kNumberedSurvivors = 999999;

std::string nameOr(const std::string& name) {
  if (!name.empty()) return name;
  return localisation().textOr("Menu/Name_Placeholder", "Survivor") + toText(dice().below(0, kNumberedSurvivors));
}

}  // namespace

void WindowsManager::onStart() {
  // A name that is there already is written back unchanged; an empty one gets the placeholder and
  // a random number, such as Survivor4821.
  Stored::kPlayerName.set(nameOr(Stored::kPlayerName.get()));
  startGame();
  WindowActivate("");
  scene = scenes().active().name();
  logInfo("{}", scene);
}

void WindowsManager::startGame() {
  if (auto* selection = object().find<SelectServer>()) selection->start(selection->SetStartParams());
}

void WindowsManager::WindowActivate(const std::string& nameWindow) {
  for (const Ref<Object>& window : windows) {
    // Windows are told apart by the names of their objects, and an entry without an object is
    // passed over.
    if (window) window->setActive(window->name() == nameWindow);
  }
}

void WindowsManager::SetPlayerName() {
  const Object* field = findObject("Canvas/name_popup/Body/NameInputField");
  const TextInput* name = field ? field->find<TextInput>() : nullptr;
  // Without the input field, the stored name and the windows stay as they are and no start is
  // made.
  if (!name) return;
  // Trimming comes before the test for an empty name, so one of nothing but spaces gets the
  // placeholder too.
  Stored::kPlayerName.set(nameOr(std::string(trimmed(name->text()))));
  WindowActivate("server_pick_server_popup");
  startGame();
}

void WindowsManager::NamePopUpRun() {
  WindowActivate(kNameWindow);
  const Object* window = findObject(kNameWindow);
  if (!window || !SocialManager::Instance) return;
  const Object* picture = window->child("Avatar");
  const Object* welcome = window->child("Welcome");
  SocialManager::Instance->ShowPhoto(picture ? picture->find<Image>() : nullptr,
                                     welcome ? welcome->find<Label>() : nullptr);
}

void WindowsManager::onFrame() {
  // Compares the scene noted in onStart, not the one that is active now.
  if (!input().wasPressed(Key::Escape) || scene == SceneFiles::kMainMenu) return;
  logInfo("Quit game.");
  Run::current().quit();
}
