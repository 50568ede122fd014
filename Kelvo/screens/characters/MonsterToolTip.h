#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace KelvoBattleLib {
struct SpawnInfoData;
}

namespace Kelvo {

class MonsterAttributeDetailWidget;
class MonsterAttributeIcon;
class RewardItemProvider;
class SmartGrid;

// Tooltip of a monster with its attributes and possible drops. It covers everything else, and closes when the linked
// node is hidden or destroyed.
class MonsterToolTip : public WidgetBase {
 public:
  Live<Image> icon;
  Live<Label> tmp_name, lv, desc;
  Live<MonsterAttributeIcon> monsterAttributeIcon;
  Live<MonsterAttributeDetailWidget> attributeDetail;  // opened by clicking monsterAttributeIcon
  Live<Node> rewardsObj;
  Live<SmartGrid> rewardGrid;
  FIELDS(icon, tmp_name, lv, desc, monsterAttributeIcon, attributeDetail, rewardsObj, rewardGrid)
  void plain(Node& node);

  using WidgetBase::Show;
  // These do nothing if the monster has no table row.
  void Show(const Monster& who, Live<Node> linked);
  void Show(const Text& spawnInfoId, Live<Node> linked);
  void Show(RaceType race, Live<Node> linked);  // uses the first spawn entry of this race
  void Show(const ChrData& chr, Ptr<const SpawnInfoData> spawn, int level, Live<Node> linked);
  void Hide() { Show(false); }
  void onWake() override;

 private:
  void SetInfo(int level);
  void SetRewards(const List<Text>& rewardIds, const List<Text>& more);
  void OnShowAttribute();

  Ptr<const ChrData> chr_;
  Ref<RewardItemProvider> provider_;
};

}  // namespace Kelvo
