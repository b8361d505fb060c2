#pragma once

#include "engine/content/binding.h"
#include "engine/core/component.h"
#include "engine/core/routine.h"
#include "game/core/interaction/interaction_object.h"
#include "game/core/interaction/trigger_base.h"

class Button;
class CallboardDynamicContent;
class PagedList;
class Translation;

// The notice board seen from near by: a page for each notice, and when there will be new ones.
class CallboardUI : public Component {
 public:
  void Show();
  void Hide();
  void StartQuest();  // of the notice that is on top

  void onCreate() override;

  Ref<Object> callboardCanvas;
  Ref<CallboardDynamicContent> content;
  Ref<PagedList> scrollSnap;
  Ref<Object> textRefresh;
  Ref<Translation> textRefreshParams;
  Ref<Button> ButtonAgree;

  FIELDS(callboardCanvas, content, scrollSnap, textRefresh, textRefreshParams, ButtonAgree)
  OPERATIONS(Show, Hide, StartQuest)

 private:
  void removePages();
  void setButtons(bool usable);
  Routine TimerRefresh();

  RoutineHandle countdown_;
};

// What the survivor uses to read the board.
class Callboard_IteractionObject : public InteractionObject {
 public:
  using InteractionObject::ApplyInteraction;
  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;

  void onCreate() override;

  Ref<Framework::General::TriggerRangeHandler> qRangeHandler;

  FIELDS(qRangeHandler)
};

// Beside a button: calls something when it was tapped twice in a short time.
class ButtonDoubleClickListener : public Component {
 public:
  void click();

  void onCreate() override;
  void onFrame() override;

  float doubleClickDuration = 0.4f;
  Binding onDoubleClick;

  FIELDS(doubleClickDuration, onDoubleClick)

 private:
  Ref<Button> button;
  int clicks = 0;
  float elapsedTime = 0;
};
