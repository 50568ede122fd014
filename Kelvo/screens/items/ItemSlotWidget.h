#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace Kelvo {

class ItemIconWidget;
class UIPoolingObjectHolder;

// Slot of a character for one kind of equipment.
class ItemSlotWidget : public WidgetBase {
 public:
  ItemSlotType slotType{};
  Live<Node> selected;          // while its item is open in the detail window
  Live<Node> locked;            // nobody of this class uses the place
  Live<Node> appearanceCopied;  // another costume is seen in place of this one
  Live<Label> tmp_place;        // what belongs there, while it is empty
  Live<UIPoolingObjectHolder> poolingObjectHolder;
  FIELDS(slotType, selected, locked, appearanceCopied, tmp_place, poolingObjectHolder)
  static void plain(Node& node);

  Callback<ItemSlotWidget&> callback;

  // Other players may keep to themselves what their things can do.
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
  Live<ItemIconWidget> icon_;  // from the pool
  Ref<ItemSchema> item_;
  ItemType matType_{};  // a kind that nobody owns
  RaceType raceType_;
  bool isHaveAppearanceItem_ = false, allowCheckStat_ = true;
};

}  // namespace Kelvo
