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
    int day = 0;  // from 1 on
    bool isToday = false;
    EventDataRewardState state{};
    Ref<EventRewardItemUnit> reward;
  };
  static constexpr float plainHeight = 120;

  Live<Node> selected;
  Live<Button> Btn_Reward;
  Live<Image> icon;
  List<Live<Image>> daybg = empty;  // of today, and of all others
  Live<Label> tmp_day;
  Live<LabelLocalFormat> fmtDay;
  Live<Label> tmp_num, tmp_level, tmp_strengthen;
  List<Live<Node>> disabled = empty;     // over what was taken
  Live<Node> fxReceiveToday, fxReceive;  // on what can be taken
  FIELDS(selected, Btn_Reward, icon, daybg, tmp_day, fmtDay, tmp_num, tmp_level, tmp_strengthen, disabled,
         fxReceiveToday, fxReceive)
  static void plain(Node& node);

  void initListItem(std::optional<EventDataListItem> data, Callback<int> callback);  // without data it is hidden
  void onSelectChange(int day);
  void Clear();

  // Any other thing. Points are item types below 0.
  void Set(const EventRewardItemUnit& reward);
  void Set(ItemType type, int num);
  void Set(ItemType type);
  void Set(const RewardItem& reward);  // things, gold and crystals
  void Set(const Ref<ItemSchema>& data);
  void Set(const Ref<MaterialSchema>& mat, int num);  // below 0 for as many as there are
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
