/*
 * Declares classes and enumerations in their own namespaces, then lifts each into the global one,
 * so that a header can name them in pointers, references and signatures without including their
 * definitions. A name is therefore written twice, and the `using` must come after the declaration,
 * since it can only name what is already declared. Code that calls a member, derives from a class
 * or deletes an object still needs the full header. As the names become global, another global
 * class of the same name would clash wherever this is included.
 */
#pragma once

// The classes of the inventory that the whole game speaks of, declared once and known everywhere without their
// namespaces. Whoever only holds or passes one needs no other header.

namespace Framework::General {
class InputManager;
class ITriggerCallbacks;
class Player;
class PlayerManager;
// The namespace must be the one of the definition, as in trigger_base.h. Elsewhere this would
// declare a second class that is never completed.
class TriggerBase;
}  // namespace Framework::General

namespace Framework::General::UI {
class UIWindow;
}  // namespace Framework::General::UI

namespace Framework::Inventory {
class AreaStatAffector;
// An enumeration declared this way has `int` beneath it and can be held by value at once, though
// its values are unknown until the definition is included. A definition with another underlying
// type would not compile.
enum class BlueprintCategory;
class BoxTrigger;
class BoxUI;
class CharacterUI;
class ConsumableInventoryItem;
class CraftingBlueprint;
class CraftingCategory;
class CraftingLayoutTrigger;
enum class EquipmentName;
class EquippableInventoryItem;
class EquippableSlot;
class ExtendsBoxTrigger;
class IInventoryItemContainer;
class InventoryItemBase;
class InventoryManager;
class InventoryPlayer;
class InventoryUI;
class IStat;
// Keep `struct` or `class` as in the definition: some compilers warn when they differ, and
// Microsoft's puts the keyword into linked names.
struct ItemAmountRow;
class ItemCollectionBase;
class ItemCollectionSlotUI;
class ItemManager;
enum class ItemName;
enum class ItemNameCategory;
class ItemShape;
class SkillbarUI;
class StatDecorator;
class StatDefinition;
}  // namespace Framework::Inventory

namespace Corvane::Inventory {
class CraftingLayout;
class CraftingWindowLayout;
class CraftingWindowStandard;
class HPManager;
class InventoryItemPercentageLootGenerator;
class InventoryWindow;
class ItemCollectionSlot;
struct ItemRecord;
class MechanismTrigger;
class ObjectSaverLoader;
class ShareManager;
struct SlotDrag;
class WindowBesideBag;
}  // namespace Corvane::Inventory

using Corvane::Inventory::CraftingLayout;
using Corvane::Inventory::CraftingWindowLayout;
using Corvane::Inventory::CraftingWindowStandard;
using Corvane::Inventory::HPManager;
using Corvane::Inventory::InventoryItemPercentageLootGenerator;
using Corvane::Inventory::InventoryWindow;
using Corvane::Inventory::ItemCollectionSlot;
using Corvane::Inventory::ItemRecord;
using Corvane::Inventory::MechanismTrigger;
using Corvane::Inventory::ObjectSaverLoader;
using Corvane::Inventory::ShareManager;
using Corvane::Inventory::SlotDrag;
using Corvane::Inventory::WindowBesideBag;
using Framework::General::InputManager;
using Framework::General::ITriggerCallbacks;
using Framework::General::Player;
using Framework::General::PlayerManager;
using Framework::General::TriggerBase;
using Framework::General::UI::UIWindow;
using Framework::Inventory::AreaStatAffector;
using Framework::Inventory::BlueprintCategory;
using Framework::Inventory::BoxTrigger;
using Framework::Inventory::BoxUI;
using Framework::Inventory::CharacterUI;
using Framework::Inventory::ConsumableInventoryItem;
using Framework::Inventory::CraftingBlueprint;
using Framework::Inventory::CraftingCategory;
using Framework::Inventory::CraftingLayoutTrigger;
using Framework::Inventory::EquipmentName;
using Framework::Inventory::EquippableInventoryItem;
using Framework::Inventory::EquippableSlot;
using Framework::Inventory::ExtendsBoxTrigger;
using Framework::Inventory::IInventoryItemContainer;
using Framework::Inventory::InventoryItemBase;
using Framework::Inventory::InventoryManager;
using Framework::Inventory::InventoryPlayer;
using Framework::Inventory::InventoryUI;
using Framework::Inventory::IStat;
using Framework::Inventory::ItemAmountRow;
using Framework::Inventory::ItemCollectionBase;
using Framework::Inventory::ItemCollectionSlotUI;
using Framework::Inventory::ItemManager;
using Framework::Inventory::ItemName;
using Framework::Inventory::ItemNameCategory;
using Framework::Inventory::ItemShape;
using Framework::Inventory::SkillbarUI;
using Framework::Inventory::StatDecorator;
using Framework::Inventory::StatDefinition;
