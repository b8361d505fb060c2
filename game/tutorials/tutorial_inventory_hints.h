#pragma once

#include <array>
#include <vector>

#include "engine/core/component.h"

// The arrows over the bag and over an open chest. A tutorial says which one points at the next tap; there is never more
// than one of them.
class TutorialInventoryHints : public Component {
 public:
  void SetAllHintsState(bool state);
  // Unless another one is to be seen. It outlasts whoever clears all of them in the same frame.
  void SetHintON(Object* hint);
  void SetHintTakeAllON() { SetHintON(takeAllHint); }
  void SetHintGiveAllON() { SetHintON(giveAllHint); }
  void SetHintUseON() { SetHintON(useItemHint); }
  void SetHintCloseON() { SetHintON(closeWindowHint); }
  void SetHintClosePlayerWindowON() { SetHintON(closePlayerWindowHint); }
  void SetChoseItemHintToCell(int cell) { start(SetArrowIntoGridItem(cell)); }
  Routine SetArrowIntoGridItem(int cellID);
  Routine ReSetHintState(Ref<Object> hint, bool state);
  bool IsAnyActiveHint() const;
  // From now on nothing but the control under the arrow can be pressed. Only the way out of a window stays open.
  void lockOthers(bool locks);

  void onStart() override;
  void onDisable() override;

  Ref<Object> takeAllHint;
  Ref<Object> giveAllHint;
  Ref<Object> selectItemHint;  // lies over a cell of the bag
  Ref<Object> useItemHint;
  Ref<Object> closeWindowHint;
  Ref<Object> closePlayerWindowHint;

  FIELDS(takeAllHint, giveAllHint, selectItemHint, useItemHint, closeWindowHint, closePlayerWindowHint)

 private:
  void findHints();
  void lockAllBut(const Object* control);
  void unlockAll();
  void bagShown();
  void bagHidden() { SetAllHintsState(false); }

  std::array<Ref<Object>, 6> hintsArray;  // none before the start
  Ref<Object> parentSelectItemHint;
  bool locksOthers_ = false;
  std::vector<Ref<Object>> locked_;
};
