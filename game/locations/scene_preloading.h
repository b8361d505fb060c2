#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"

class Image;
class Slider;
class Translation;

struct WeaponsTips {
  std::string TermItemDesc;
  std::string TermItemName;
  Ref<Object> WeaponPrefab;

  FIELDS(TermItemDesc, TermItemName, WeaponPrefab)
};

// A loading screen for a scene of its own: it shows a hint or a weapon while the next scene loads in its place, from
// the game or from a downloaded bundle. The game's own ways go through `LocationLoader`.
class ScenePreloading : public Component {
 public:
  void ShowNextText();
  void ShowNextWeapon();

  Ref<Object> textPanel, weaponPanel, loadingPanel, ladderPanel;
  Ref<Translation> localizeTextLoadingMessage, localizeTextMessageWithLadder, localizeText;
  Ref<Translation> localizeWeaponName, localizeWeaponDesc;
  Ref<Image> TextImage;
  std::vector<std::string> Images;  // of the hints, in their order
  Ref<Slider> LoadingSlider;
  std::vector<WeaponsTips> VariationWeaponsTips;
  Ref<Object> WeaponParent;

  void onStart() override;

  FIELDS(textPanel, weaponPanel, loadingPanel, ladderPanel, localizeTextLoadingMessage, localizeTextMessageWithLadder,
         localizeText, localizeWeaponName, localizeWeaponDesc, TextImage, Images, LoadingSlider, VariationWeaponsTips,
         WeaponParent)
  OPERATIONS(ShowNextText, ShowNextWeapon)

 private:
  void choosePanel();
  void showOnly(const Object* panel, Translation* text, const std::string& term);
  void showHint(int number);
  void showWeapon(const WeaponsTips& tip);
  bool openBundle() const;
  Routine load();

  std::string nameNextScene;
  int _TextNumber = 1;
  size_t _WeaponNumber = 0;
  Ref<Object> WeaponObject;
};
