#pragma once
#include <optional>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "Kelvo/devtools/TestClick.h"
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace KelvoBattleLib {
struct MailRewardItem;
struct TeamUniqueElementSchemaBase;
}  // namespace KelvoBattleLib

namespace Kelvo {

class DragHandler;
class ExpiredAlertWidget;
class ItemGradeWidget;
class ItemIconOptionSlotsWidget;

// The icon of anything that players can own, win or buy: an item, a stack, a pet, a vehicle, points, or any picture.
//
//   icon->Set(item);
//   icon->callback = Callback(*this, &ShopWindow::pick);  // replaces the tooltip
//
// Icons are pooled, so each Set() removes the previous content and all marks but the selection.
class ItemIconWidget : public Component {
 public:
  ENUM(State, Empty1, Empty2, Normal);
  ENUM(AddIcon, None, Up, Down, Plus, Minus, Disabled, NeedLevelUp);  // only one is shown at a time

  // Receives long presses, which otherwise open the tooltip.
  struct IHoldEventHandler {
    virtual ~IHoldEventHandler() = default;
    virtual void OnHold(ItemIconWidget& icon) = 0;
    virtual void OnRelease(ItemIconWidget& icon) = 0;
  };

  Live<Node> empty1, empty2, normal;                        // shown depending on State
  Live<Node> up, down, plus, minus, disabled, needLevelUp;  // shown depending on AddIcon
  Live<Image> bg, icon, edge;
  Live<ItemGradeWidget> gradeWidget;  // on the same node as `edge`
  Live<Label> tmp_num, tmp_strengthen, tmp_tier, tmp_name;
  Live<Label> tmp_noPicture;  // shows the name if there is no picture
  Live<Node> equipedMark, locked, fixedOn, locked02, damaged, selected, unidentified;
  Live<ExpiredAlertWidget> expiredAlert;
  Live<DragHandler> dragHandler;
  Live<ItemIconOptionSlotsWidget> optionSlots;
  int itemSchemaTier = 7, itemSchemaStrengthen = 10;  // items shine from this tier or level on
  float uiShinyWidth = 0.863f, uiShinySoftness = 0.788f, uiShinyBrightness = 0.131f, uiShinyGloss = 1;
  FIELDS(empty1, empty2, normal, up, down, plus, minus, disabled, needLevelUp, bg, icon, edge, gradeWidget, tmp_num,
         tmp_strengthen, tmp_tier, tmp_name, tmp_noPicture, equipedMark, locked, fixedOn, locked02, damaged, selected,
         unidentified, expiredAlert, dragHandler, optionSlots, itemSchemaTier, itemSchemaStrengthen, uiShinyWidth,
         uiShinySoftness, uiShinyBrightness, uiShinyGloss)
  void plain(Node& node);

  bool clickable = true;
  Callback<ItemIconWidget&> callback;

  // --- setting the content; null clears the icon

  virtual void Set(const Ref<ItemSchema>& item);  // for the race of the signed-in character
  void Set(const Ref<ItemSchema>& item, const RaceType& race);
  void Set(const Ref<MaterialSchema>& material, int num = -1);  // a negative num shows the size of the stack
  // For the bag: also shows whether the character can use the item, and when it expires.
  void Set(const Ref<IBelongItem>& entry);
  void Set(ItemType type, bool withGrade);
  void Set(ItemType type, int num);  // a stack
  void Set(ItemType type, int num, bool withGrade);
  void Set(const Ref<PetSchema>& pet);
  void Set(const Ref<VehicleSchema>& vehicle);
  void Set(const Ref<TeamUniqueElementSchemaBase>& record, const std::pair<TexturePath, TexturePath>& picture);
  void Set(const RewardItem& reward);
  void Set(const MailRewardItem& reward);
  void Set(const TexturePath& picture, int num);
  void SetWithVarient(const TexturePath& picture, const Text& varient, int num);
  void SetPoint(RewardType type, int64_t num);
  void SetCustom(ItemType type, const TexturePath& picture);
  void SetCustom(ItemType type, const std::pair<TexturePath, TexturePath>& picture);
  void Clear(State face = State::Empty1);

  // For selecting materials: shows whether a press adds or removes the stack. SetToPick() disables empty stacks.
  void SetToPick(ItemType type, int num, bool picked);
  void SetToFill(ItemType type, int num, int maxnum);

  // --- marks; each function changes only its own

  void SetAddIcon(AddIcon kind);
  void SetEquipedMark(bool on);
  void SetSelected(bool on);
  void SetLocked(bool on);
  void SetApplyResult(ApplyResult result);
  // Shows whether the item is better or worse than the equipped one.
  void SetInventoryLook(const TeamInfo& team, const ItemSchema& item);
  void SetStrengthen(int level);
  void SetTier(int tier);
  void SetStrengthen(bool visible, int level);
  void SetTier(bool visible, int tier);
  void SetGrade(bool visible, GradeType grade);
  void SetOptionSlotNum(bool visible, OptionSlotNum num);
  void ScaleGradeWidget(float scale);
  void SetNotAllowCheckStat();  // shows only the picture; a long press opens no tooltip
  void EnableItemIconUIShiny();
  void DisableItemIconUIShiny();

  // --- input

  void SetHoldEventHandler(Live<IHoldEventHandler> handler);
  void SetDisableHoldEvent();
  void SetDraggable(Live<ScrollView> scroll, Live<Rect> dragParent);

  // --- queries

  uint64_t ID() const;  // the type for a stack; 0 if nobody owns the content
  uint64_t teamId() const;
  int getOwnerLevel() const;
  ItemType itemType() const { return itemType_; }
  RewardType rewardType() const { return rewardType_; }
  bool withGrade() const { return withGrade_; }
  State state() const { return state_; }
  AddIcon addIcon() const { return addIcon_; }
  const Ref<ItemSchema>& item() const { return item_; }
  const Ref<MaterialSchema>& material() const { return material_; }
  const Ref<PetSchema>& pet() const { return pet_; }
  const Ref<VehicleSchema>& vehicle() const { return vehicle_; }
  const Ref<TeamUniqueElementSchemaBase>& commonSchema() const { return commonSchema_; }

  static TexturePath getPointRewardIconPath(RewardType type, bool background = true);
  static void SetPoint(RewardType type, Live<Image> image);

  void onWake() override;
  void onDisable() override;

 private:
  struct Numbers {
    int count = 0, strengthen = 0, tier = 0;
    OptionSlotNum slots{};
  };
  void begin();
  void setState(State state);
  void showItem(const ItemData& row, const RaceType& race, const Numbers& numbers, bool withGrade);
  void showGrade(const ItemData& row);
  void showPicture(bool isThere, const Text& name);
  void showNamed(const TexturePath& picture, GradeType grade, const Text& name);
  void OnTab();
  void OnHold();
  void OnRelease();
  void openTooltip();
  void requestCheatItems();

  State state_{};
  AddIcon addIcon_{};
  ItemType itemType_{};
  RewardType rewardType_ = RewardType::None;
  bool withGrade_ = false;
  Ref<ItemSchema> item_;
  Ref<MaterialSchema> material_;
  Ref<PetSchema> pet_;
  Ref<VehicleSchema> vehicle_;
  Ref<TeamUniqueElementSchemaBase> commonSchema_;

  bool allowCheckStat_ = true, ignoresHold_ = false, draggable_ = false, refuses_ = false;
  Live<IHoldEventHandler> holdHandler_;
  std::optional<TestClick> cheatClick_;
};

}  // namespace Kelvo
