#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace Kelvo {

class ItemIconWidget;
class UIPoolingObjectHolder;

// A character's slot for one kind of equipment.
class ItemSlotWidget : public WidgetBase {
 public:
  ItemSlotType slotType{};
  Live<Node> selected;          // shown while the details of its item are open
  Live<Node> locked;            // shown if the character's class doesn't use the slot
  Live<Node> appearanceCopied;  // shown if another costume replaces the look of this one
  Live<Label> tmp_place;        // name of the slot, shown while it is empty
  Live<UIPoolingObjectHolder> poolingObjectHolder;
  FIELDS(slotType, selected, locked, appearanceCopied, tmp_place, poolingObjectHolder)
  void plain(Node& node);

  Callback<ItemSlotWidget&> callback;

  // `allowCheckStat` is false if another player hides the stats of his items.
  void SetMonster(const Ref<MonsterInfo>& who, int weddingRingType, bool allowCheckStat,
                  Callback<ItemSlotWidget&> onClick);
  void Set(const Ref<ItemSchema>& item, const RaceType& race, bool isHaveAppearanceItem);
  void Set(ItemType type, const RaceType& race);
  static bool IsHaveAppearance(const Ref<ItemSchema>& item, const MonsterInfo& who);
  void SetInteractable(bool val);
  void OnClick() {
    if (callback) callback(*this);
  }
  void Select() { OnClick(); }

  const Ref<ItemSchema>& item() const { return item_; }
  ItemType matType() const { return matType_; }
  RaceType raceType() const { return raceType_; }
  Live<ItemIconWidget> icon() const { return icon_; }

  void DoInvalidate() override;
  void onWake() override;

 private:
  Live<ItemIconWidget> icon_;  // taken from the pool
  Ref<ItemSchema> item_;
  ItemType matType_{};  // item type that is shown without an owned item
  RaceType raceType_;
  bool isHaveAppearanceItem_ = false, allowCheckStat_ = true;
};

}  // namespace Kelvo
