#pragma once

#include "game/ui/popups/popup.h"
#include "quest_runtime/messages.h"

class Image;
class Translation;

namespace RaiderEventSystem {

// Tells the survivor what he lets himself in for. Closed without an answer, it leaves the offer open.
class RaiderWarningPopup : public Popup {
 public:
  void OnOk();
  void OnNo();

  void onStart() override;

  Ref<Image> iconRaider;

  FIELDS(iconRaider)
  OPERATIONS(OnOk, OnNo)
};

// The one whom he has robbed names the price of forgetting it.
class SurvivourWarningPopup : public Popup {
 public:
  void OnOk();

  void onStart() override;

  Ref<Image> iconRaider;
  Ref<Translation> nameRaider, description, okText;

  FIELDS(iconRaider, nameRaider, description, okText)
  OPERATIONS(OnOk)
};

// Passes on the answer to the raiders' offer.
class RaiderEventQuestMessageListener : public Component, public QuestRuntime::MessageListener {
 public:
  static constexpr const char* MESSAGE = "RaiderEventMsg";
  static constexpr const char* PARAMETR_Accept = "AcceptRaidsOffer";
  static constexpr const char* PARAMETR_Diniel = "DenialRaidsOffer";

  void OnMessage(const QuestRuntime::Message& message) override;

  void onCreate() override { QuestRuntime::listen(this, MESSAGE); }
};

}  // namespace RaiderEventSystem
