#pragma once

#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"
#include "game/core/names/short_names.h"
#include "game/crafting/table/blueprint_rules.h"
#include "game/inventory/collections/object_saver_loader.h"

namespace Corvane::Inventory {

// One job of a desk, as long as its window is open. Only the moment at which it began is saved, so that it goes on
// while the window or the game is closed.
class TableLine : public Component {
 public:
  static constexpr const char* kFinished = "UpdateItemDetailsBlueprint";
  static constexpr float kUnfinishedAlpha = 0.35f;  // of the picture of what is still being made

  Ref<Blueprint> blueprint;  // none while it is idle
  int catID = -1;            // of the blueprint's crafting category
  float timeDuration = 0;
  float counter = 0;  // seconds left

  bool Busy() const { return blueprint; }
  bool isDone() const { return Busy() && counter <= 0; }
  float progress() const;
  int CountCostSpeedUp() const;

  // Takes up the job that the desk of that saver has; without a saver, that of the last one again.
  void Init(ObjectSaverLoader* saver);
  void Clear();  // forgets it, and leaves what is saved
  void FinishNow();
  void Empty();

  void onFrame() override;
  void onPause(bool paused) override;

 protected:
  struct Job {
    int catID;
    int itemID;
    int began;
  };

  virtual std::optional<Job> load() = 0;
  virtual void save(const Job& job) = 0;
  virtual float leastSeconds() const { return 0; }
  virtual void replacedProduct() {}  // the saved one has no blueprint any more
  virtual void showState() {}

  void begin(Blueprint& made, int categoryID);

  Ref<ObjectSaverLoader> oSL;

 private:
  void take(Blueprint* made, int categoryID);
  void saveAs(int began);
};

// A line on which a desk assembles something.
class InventoryAssemblyLine : public TableLine {
 public:
  int num = 0;
  Ref<Image> selectedImage;
  Ref<Image> disabledImage;
  Ref<Image> icon;      // of a line that is free
  Ref<Image> iconItem;  // of what is made on it
  Ref<Image> flag;      // it is done
  Ref<Label> timer;
  Ref<Slider> slider;

  bool Disabled() const { return _disabled; }  // the desk's level is too low for it
  void SetDisabled(bool disabled);
  void Start(Blueprint& made, int categoryID) { begin(made, categoryID); }
  void Repaint(int currentLine);

  FIELDS(num, selectedImage, disabledImage, icon, iconItem, flag, timer, slider)

 protected:
  std::optional<Job> load() override;
  void save(const Job& job) override;
  void showState() override;

 private:
  bool _disabled = false;
};

// The line on which a desk repairs. The thing exists only here until it is picked up.
class InventoryRepairLine : public TableLine {
 public:
  static constexpr float kLeastSeconds = 5;

  // The thing as it will be afterwards.
  void Start(Blueprint& made, int categoryID, const InventoryItemBase& mended);
  InventoryItemBase& CreateItem() const;

 protected:
  std::optional<Job> load() override;
  void save(const Job& job) override;
  float leastSeconds() const override { return kLeastSeconds; }
  void replacedProduct() override { record_ = {}; }

 private:
  RepairLine record_;
};

// What a desk's lines hold, also while nobody looks: things that are done or being repaired, and the parts of those
// that are still being made.
std::vector<ItemRecord> thingsOnLines(const std::string& desk);

// Chooses the tier in which a unique weapon is assembled.
class InventoryTierLine : public Component {
 public:
  int num = 0;  // one less than its tier
  Ref<Image> selectedImage;

  void Repaint(int currentLine);

  FIELDS(num, selectedImage)
};

}  // namespace Corvane::Inventory
