#pragma once

#include <optional>

#include "engine/widgets/controls/pointer.h"
#include "game/environment/minigames/gameplay.h"

class Rectangle;
class Sound;

// An act that is done by dragging its widget onto a target. The widget never leaves the rectangle that it lies on.
class DragAndDropPuzzle : public Gameplay, public PointerListener {
 public:
  void ChangeSortingOrder(int delta, bool isNew);
  virtual bool targetPositionTest(Vector3 position) const;  // a place of the world

  void onPress(PointerEvent& event) override;
  // The press has it already; nothing behind it is to be dragged.
  void onDragStart(PointerEvent&) override {}
  void onDrag(PointerEvent& event) override;
  void onRelease(PointerEvent& event) override;

  Ref<Rectangle> targetPosition;
  Ref<Sound> soundStartDrag;
  int layerOrderDelta = 0;  // by which it is raised over the others while it is held

  FIELDS(targetPosition, soundStartDrag, layerOrderDelta)

 protected:
  virtual bool onPanStarted();  // whether the finger has it now
  virtual void onPanCompleted();
  virtual bool DragnDropStarted() { return true; }   // whether it may be taken
  virtual bool DragnDropCanceled() { return true; }  // it is let go; whether it goes back to where it lay
  void onComplete() override;
  // Among the widgets beside it, the higher one lies on top; of equals the later one.
  void setSortingOrder(int order);

 private:
  std::optional<int> finger_;
  Vector2 grip_;  // from the finger to its middle
  Vector3 startPosition;
  int sortingOrder_ = 0;
  bool isOrderChanged = false;
};

// A piece of a torn note. It grows in the hand, snaps into its place, and elsewhere stays where it is dropped.
class PuzzlesPieceDragAndDrop : public DragAndDropPuzzle {
 public:
  void onCreate() override { setSortingOrder(startOrderInLayer); }

  float scale = 0.75f;         // of a loose piece
  int startOrderInLayer = 13;  // loose
  int endOrderInLayer = 11;    // in its place
  Ref<Sound> soundCancel;
  Ref<Sound> completeSound;

  FIELDS(scale, startOrderInLayer, endOrderInLayer, soundCancel, completeSound)

 protected:
  bool DragnDropStarted() override;
  bool DragnDropCanceled() override;
};
