#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
class BossMark;
struct SpawnInfoData;
}  // namespace KelvoBattleLib

namespace Kelvo {

class RegionMapWindow;
class SmartGrid;
class TabMenu;
class TabMenuGroup;

// An entry in the description of a field: monsters, a boss, a shop or a resource.
class FieldInfoListItem : public Component {
 public:
  static inline Live<FieldInfoListItem> LastSelected;

  Live<Label> tmp_name, tmp_level;
  Live<Button> Btn_MoveTo;
  Live<Node> imgDice;  // shown if players can roll dice for the boss's reward
  Live<Image> icon;
  Live<Node> bossIcon;
  Live<Label> tmp_time;  // remaining time until the boss disappears
  Live<Node> selected;
  FIELDS(tmp_name, tmp_level, Btn_MoveTo, imgDice, icon, bossIcon, tmp_time, selected)
  void plain(Node& node);

  Event<FieldInfoListItem&> onMoveTo, onSelect, onInfo;

  void SetMonster(const Text& fieldId, Ref<const NpcPointData> point);
  void SetBoss(Ref<BossMark> boss);
  const Ref<BossMark>& boss() const { return boss_; }
  const Ref<const NpcPointData>& point() const { return point_; }
  Ptr<const SpawnInfoData> spawnInfoData() const { return spawnInfoData_; }
  bool isBoss() const { return bool(boss_); }
  Vector3 position() const;
  void OnClick();
  void onWake() override;

 private:
  void showSpawn(const Text& fieldId);
  void showResource();
  void showShop();

  Ref<BossMark> boss_;
  Ref<const NpcPointData> point_;
  Ptr<const SpawnInfoData> spawnInfoData_;
};

class FieldInfoListItem_FieldBoss : public FieldInfoListItem {
 public:
  FIELDS(base<FieldInfoListItem>(this))
};

// A list of what a field contains, next to its large map.
class FieldInfoWidget : public WidgetBase {
 public:
  struct ListItem {  // either an NPC point or a boss
    Ref<const NpcPointData> npcPoint;
    Ref<BossMark> bossMark;
  };

  Live<Label> tmp_fieldname, title;
  Live<Rect> container;
  Live<SmartGrid> infoListGrid;
  Live<TabMenu> Tab_Monster, Tab_Npc;
  Live<Image> pkMark;
  FIELDS(tmp_fieldname, title, container, infoListGrid, Tab_Monster, Tab_Npc, pkMark)
  void plain(Node& node);

  void Set(Ptr<const FieldData> fieldData);
  void setEntityList(const List<Ref<Entity>>& list);
  const List<ListItem>& list() const { return list_; }
  void OnTabChanged(TabMenu& tab);
  void OnSelect(FieldInfoListItem& row);
  void OnMoveTo(FieldInfoListItem& row);
  void OnInfo(FieldInfoListItem& row);
  void OnWarp();

  void DoInvalidate() override;
  bool Close() override;

 private:
  void RefreshList();
  void fill(int index, FieldInfoListItem& row);
  Live<RegionMapWindow> region() const;
  void showTarget(const Vector3& place, float seconds);

  Ref<TabMenuGroup> tabs_;
  List<ListItem> list_ = empty;
  Ptr<const FieldData> fieldData_;
  Text bossFieldId_;  // field to which bosses_ belongs
  List<Ref<BossMark>> bosses_ = empty;
};

}  // namespace Kelvo
