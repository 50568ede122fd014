#pragma once
#include <optional>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {
struct EventRewardItemUnit;
}

namespace Kelvo {

class LabelLocalFormat;

// A day of a calendar, with its first reward.
class EventDataRewardListItem : public Component {
 public:
  ENUM(EventDataRewardState, Received, CanReceive, NotAvail);
  struct EventDataListItem {
    int day = 0;  // starts at 1
    bool isToday = false;
    EventDataRewardState state{};
    Ref<EventRewardItemUnit> reward;
  };
  static constexpr float plainHeight = 120;

  Live<Node> selected;
  Live<Button> Btn_Reward;
  Live<Image> icon;
  List<Live<Image>> daybg = empty;  // backgrounds for today, and for all other days
  Live<Label> tmp_day;
  Live<LabelLocalFormat> fmtDay;
  Live<Label> tmp_num, tmp_level, tmp_strengthen;
  List<Live<Node>> disabled = empty;     // cover a claimed reward
  Live<Node> fxReceiveToday, fxReceive;  // effects on a claimable reward
  FIELDS(selected, Btn_Reward, icon, daybg, tmp_day, fmtDay, tmp_num, tmp_level, tmp_strengthen, disabled,
         fxReceiveToday, fxReceive)
  void plain(Node& node);

  // Hides the cell if there is no data.
  void initListItem(std::optional<EventDataListItem> data, Callback<int> callback);
  void onSelectChange(int day);
  void Clear();

  // These show any item instead of a calendar day. Points have item types below 0.
  void Set(const EventRewardItemUnit& reward);
  void Set(ItemType type, int num);
  void Set(ItemType type);
  void Set(const RewardItem& reward);  // ignores rewards other than items, gold and crystals
  void Set(const Ref<ItemSchema>& data);
  void Set(const Ref<MaterialSchema>& mat, int num);  // a negative `num` shows the number in the stack
  void SetStrengthen(int level);
  const Ref<MaterialSchema>& material() const { return material_; }
  const Ref<ItemSchema>& item() const { return item_; }

  void onWake() override;

 private:
  void DoSet(ItemType itemType, int num, int strengthen);
  void onRewardRequest();
  void OnTab();
  void OnHold() { OnTab(); }
  void OnRelease() {}

  std::optional<EventDataListItem> data_;
  Callback<int> callback_;
  ItemType itemType_{};
  Ref<MaterialSchema> material_;
  Ref<ItemSchema> item_;
};

}  // namespace Kelvo
