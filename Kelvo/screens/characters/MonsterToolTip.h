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

// Tooltip of a monster: its traits, and what it may leave behind. It lies over everything, and goes with whatever it is
// linked to.
class MonsterToolTip : public WidgetBase {
 public:
  Live<Image> icon;
  Live<Label> tmp_name, lv, desc;
  Live<MonsterAttributeIcon> monsterAttributeIcon;
  Live<MonsterAttributeDetailWidget> attributeDetail;  // opens from there
  Live<Node> rewardsObj;
  Live<SmartGrid> rewardGrid;
  FIELDS(icon, tmp_name, lv, desc, monsterAttributeIcon, attributeDetail, rewardsObj, rewardGrid)
  static void plain(Node& node);

  using WidgetBase::Show;
  // Nothing happens for what has no row.
  void Show(const Monster& who, Live<Node> linked);
  void Show(const Text& spawnInfoId, Live<Node> linked);
  void Show(RaceType race, Live<Node> linked);  // as it spawns first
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
