/*
 * Lists what a field contains beside its map, on one tab for monsters and bosses and another for
 * shops and resources. Set or setEntityList supplies the data, RefreshList builds list_ from it
 * for the chosen tab, and the grid calls fill to bind each visible row to an entry. Rows turn
 * clicks into events, which the widget answers with a mark on the minimap, a walk to the place or
 * a tooltip. Rows are reused for different entries, so binding must reset whatever an earlier
 * entry left behind.
 */
#include "Kelvo/world/maps/FieldInfoWidget.h"

#include <algorithm>

#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/battle/control/HeroController.h"
#include "Kelvo/battle/control/MoveToBehaviour.h"
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/motion/WidgetFadeInEffect.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"
#include "Kelvo/world/maps/FieldDescTool.h"
#include "Kelvo/world/maps/MinimapWidget.h"
#include "Kelvo/world/maps/RegionMapWindow.h"
#include "KelvoBattleLib/battle/FieldObjects.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/fields/ResourceTable.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(FieldInfoListItem, FieldInfoListItem_FieldBoss, FieldInfoWidget)

// --- FieldInfoListItem

void FieldInfoListItem::plain(Node& node) {
  // The name lies between these margins: the left one clears the icon, the right one clears the
  // button and the column for the level or time.
  constexpr float button = 120, number = 110, left = look.icon + 2 * look.gap, right = button + number + 3 * look.gap;
  node.add<FitContent>();
  PlainParts::addBackground(node);
  selected = PlainParts::addPlate(node, "selected", PlainParts::chosen).node();
  selected->setActive(false);
  icon = addPlain<Image>(node, "icon");
  PlainParts::stretch(icon->node(), {0, 0.5f}, {0, 0.5f}, {look.gap, -look.icon / 2},
                      {-look.gap - look.icon, -look.icon / 2});
  tmp_name = addPlain<Label>(node, "tmp_name");
  PlainParts::stretch(tmp_name->node(), {0, 0}, {1, 1}, {left, 0}, {right, 0});
  // Both labels take the same column, 110 wide, left of the button. They don't collide because
  // SetBoss hides the level and SetMonster hides the time.
  for (auto* label : {&tmp_level, &tmp_time}) {
    *label = addPlain<Label>(node, label == &tmp_time ? "tmp_time" : "tmp_level");
    (*label)->side = TextSide::Right;
    PlainParts::stretch((*label)->node(), {1, 0}, {1, 1}, {-right + look.gap, 0}, {button + 2 * look.gap, 0});
  }
  Btn_MoveTo = addPlain<Button>(node, "Btn_GoThere");
  PlainParts::stretch(Btn_MoveTo->node(), {1, 0.5f}, {1, 0.5f}, {-button - look.gap, -look.line / 2},
                      {look.gap, -look.line / 2});
  for (auto [field, name] : {std::pair(&bossIcon, "Boss"), std::pair(&imgDice, "Dice")}) {
    auto& label = addPlain<PlainLabel>(node, name);
    label.setText(name);
    PlainParts::stretch(label.node(), {0, 0}, {1, 0}, {left, 0}, {right, -look.small - look.gap});
    label.setSize(look.small);
    label.colour = look.title;
    *field = label.node();
  }
  // Labels must not take hits themselves, or a click on the text would not reach the row or button
  // beneath.
  for (auto& label : node.getBelow<PlainLabel>(true)) label->hitTarget = false;
}

void FieldInfoListItem::onWake() {
  using Self = FieldInfoListItem;
  // A click on the row itself selects it; the button and the icon have their own handlers and
  // raise different events.
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &Self::OnClick);
  GUIHelper::AddButtonHandler(Btn_MoveTo, *this, [](Self& self) { self.onMoveTo.raise(self); });
  if (icon) GUIHelper::AddButtonHandler(Live<Node>(icon->node()), *this, [](Self& self) { self.onInfo.raise(self); });
}

void FieldInfoListItem::OnClick() {
  // LastSelected is shared by all rows, so one highlight moves between them. The old one is hidden
  // before the new one is shown; in the reverse order, a second click on the same row would remove
  // its highlight.
  if (LastSelected) SceneHelper::setActive(LastSelected->selected, false);
  LastSelected = *this;
  SceneHelper::setActive(selected, true);
  onSelect.raise(*this);
}

// A boss is asked for its position at each call, while a point has a fixed place. Either SetBoss
// or SetMonster must have run before, as one of the two has to be set.
Vector3 FieldInfoListItem::position() const { return boss_ ? boss_->getPos() : point_->pos; }

static void showIconOf(Live<Image> icon, RaceType race) {
  // A race without a row in the character table hides the icon, so that a reused row doesn't keep
  // the picture of its former entry.
  auto row = Data::GetChrData(race);
  SceneHelper::setActive(icon, bool(row));
  if (row) GUIHelper::setSprite(icon, row->model().chricon);
}

void FieldInfoListItem::SetBoss(Ref<BossMark> boss) {
  boss_ = std::move(boss);
  // Exactly one of boss_ and point_ is set after binding; isBoss and position rely on this.
  point_ = nullptr;
  SceneHelper::setActive(tmp_level, false);
  SceneHelper::setActive(tmp_time, true);
  UITimeUpdater::SetRemainTime(tmp_time, boss_->despawnTime, true);
  SceneHelper::setActive(bossIcon, true);
  if (tmp_name) tmp_name->setText(MonsterDescTool::BuildName(boss_->bossType));
  SceneHelper::setActive(imgDice, false);
  showIconOf(icon, boss_->bossType);
}

void FieldInfoListItem::SetMonster(const Text& fieldId, Ref<const NpcPointData> point) {
  point_ = std::move(point);
  boss_ = nullptr;
  // Cleared for every kind of point, since only showSpawn fills it again. Otherwise a shop in a
  // reused row would open the tooltip of the monster shown there before.
  spawnInfoData_ = nullptr;
  SceneHelper::setActive(bossIcon, false);
  SceneHelper::setActive(tmp_time, false);
  if (point_->npcType == NpcType::MonsterSpawnArea)
    showSpawn(fieldId);
  else if (point_->npcType == NpcType::ResourceSpawnArea || point_->npcType == NpcType::FishingSpawnArea)
    showResource();
  else if (NpcPointDataUtil::IsShop(point_->npcType))
    showShop();
}

void FieldInfoListItem::showSpawn(const Text& fieldId) {
  // The spawn table is searched by field and race together, so the same monster can have another
  // level or reward in another field.
  if (auto spawns = Data::table<SpawnInfoTable>()) spawnInfoData_ = spawns->find(fieldId, point_->race);
  if (tmp_name) tmp_name->setText(MonsterDescTool::BuildName(point_->race));
  SceneHelper::setActive(tmp_level, true);
  SceneHelper::setActive(imgDice, spawnInfoData_ && !spawnInfoData_->rewardIdByDice.isEmpty());
  if (spawnInfoData_) {
    GUIHelper::setLevel(tmp_level, spawnInfoData_->level);
    return showIconOf(icon, spawnInfoData_->race);
  }
  SceneHelper::setActive(icon, false);
  if (point_->level >= 1)
    GUIHelper::setLevel(tmp_level, point_->level);
  else if (tmp_level)
    tmp_level->setText("??");
}

void FieldInfoListItem::showResource() {
  ItemType item{};
  // A resource whose id is also an item type gets the item's name, and any other shows its raw id.
  // The icon doesn't depend on this: it comes from the resource table.
  bool isItem = tryParseEnum(point_->resourceId, true, item);
  if (tmp_name) tmp_name->setText(isItem ? ItemDescTool::BuildName(item, true, false) : point_->resourceId);
  SceneHelper::setActive(tmp_level, false);
  SceneHelper::setActive(imgDice, false);
  auto resource = Data::row<ResourceTable>(point_->resourceId);
  SceneHelper::setActive(icon, bool(resource));
  if (resource) GUIHelper::setSprite(icon, resource->icon);
}

void FieldInfoListItem::showShop() {
  auto& named = point_->dispName;
  // A display name set on the point takes precedence over the name of its race.
  if (tmp_name)
    tmp_name->setText(named.isEmpty() ? MonsterDescTool::BuildName(point_->race) : MonsterDescTool::BuildName(named));
  SceneHelper::setActive(tmp_level, false);
  SceneHelper::setActive(imgDice, false);
  // Shops without an image of their own fall back to the icon of the shopkeeper's race.
  if (point_->shopIconImage.isAbsent()) return showIconOf(icon, point_->race);
  SceneHelper::setActive(icon, true);
  GUIHelper::setSprite(icon, point_->shopIconImage);
}

// --- FieldInfoWidget

void FieldInfoWidget::plain(Node& node) {
  node.add<FitContent>();
  skipPlainFields(node, {"Tab_Monster", "Tab_Npc", "tmp_fieldname", "pkMark", "container"});  // the window has its own
  node.add<Image>().bare = look.panel;
  title = addPlain<Label>(node, "title");
  title->colour = look.title;
  PlainParts::stretch(title->node(), {0, 1}, {1, 1}, {look.gap, -look.line}, {look.line, 0});
  auto& close = addPlain<Button>(node, "Btn_Close").node();
  close.add<CloseWindowBtn>();
  PlainParts::stretch(close, {1, 1}, {1, 1}, {-look.line, -look.line});
  infoListGrid = addPlain<SmartGrid>(node, "infoListGrid");
  PlainParts::stretch(infoListGrid->scroll->node(), {0, 0}, {1, 1}, {}, {0, look.line + look.gap});
}

Live<RegionMapWindow> FieldInfoWidget::region() const { return getParent<RegionMapWindow>(); }

// Shows the given field, which must not be null because RefreshList reads it at once. Calling it
// again with the same field updates the entries but keeps the scroll position.
void FieldInfoWidget::Set(Ptr<const FieldData> fieldData) {
  if (!tabs_) {
    tabs_ = TabMenuGroup::create(List<Live<TabMenu>>{Tab_Monster, Tab_Npc});
    // The first tab is selected before the handler is attached, because OnTabChanged needs
    // fieldData_, which is still null on the first call.
    tabs_->setSelected(Tab_Monster);
    tabs_->OnTabChanged.add(*this, &FieldInfoWidget::OnTabChanged);
  }
  // Compared before the assignment below, after which the two would be equal every time.
  bool isOther = fieldData_ != fieldData;
  fieldData_ = fieldData;
  RefreshList();
  // The grid gets a function for the count instead of a number, so later refreshes see the current
  // size of list_.
  infoListGrid->show<FieldInfoListItem>(
      *this, [](FieldInfoWidget& self) { return self.list_.size(); }, &FieldInfoWidget::fill);
  if (isOther) infoListGrid->setPos(0);
  Invalidate();
}

void FieldInfoWidget::fill(int index, FieldInfoListItem& row) {
  row.node().setActive(list_.has(index));
  if (!list_.has(index)) return;
  auto& item = list_[index];
  // This must come before the row is bound, while it still holds its former entry. A row that gets
  // a different entry loses its highlight; one that keeps its entry stays highlighted.
  if (row.boss() != item.bossMark || row.point() != item.npcPoint) SceneHelper::setActive(row.selected, false);
  if (item.bossMark)
    row.SetBoss(item.bossMark);
  else
    row.SetMonster(fieldData_->id, item.npcPoint);
  for (auto [event, action] :
       {std::pair(&row.onMoveTo, &FieldInfoWidget::OnMoveTo), std::pair(&row.onSelect, &FieldInfoWidget::OnSelect),
        std::pair(&row.onInfo, &FieldInfoWidget::OnInfo)}) {
    // A row is filled again at each refresh, so old handlers are removed first; otherwise one
    // click would act several times.
    event->clear();
    event->add(*this, action);
  }
}

void FieldInfoWidget::setEntityList(const List<Ref<Entity>>& list) {
  // The bosses are stored with the field they were reported for, so that RefreshList leaves them
  // out once another field is shown. Set must have been called before.
  bossFieldId_ = fieldData_->id;
  bosses_ = empty;
  for (auto& entity : list)
    if (auto boss = entity.as<BossMark>()) bosses_.add(boss);
  RefreshList();
  DoInvalidate();
}

// Rebuilds list_ from the field's points and the stored bosses, without touching the grid; callers
// refresh it afterwards. The order of the add calls is the order on screen: shops, then resources,
// then fishing areas.
void FieldInfoWidget::RefreshList() {
  list_ = empty;
  auto add = [&](auto test) {
    for (auto& point : WorldProxy::npcPointsOf(*fieldData_))
      if (test(point->npcType)) list_.add({.npcPoint = point});
  };
  auto is = [](NpcType type) { return [type](NpcType other) { return other == type; }; };
  if (tabs_ && Tab_Npc && tabs_->selected() == Tab_Npc) {
    add(NpcPointDataUtil::IsShop);
    add(is(NpcType::ResourceSpawnArea));
    add(is(NpcType::FishingSpawnArea));
    return;
  }
  add(is(NpcType::MonsterSpawnArea));
  // Sorting must precede the insertion of bosses, whose entries have no npcPoint to read a level
  // from. It is stable, so levels 12, 5, 12 become 5, 12, 12 with the two equal ones in their
  // former order.
  std::ranges::stable_sort(list_, {}, [](const ListItem& item) { return item.npcPoint->level; });
  if (bossFieldId_ != fieldData_->id) return;
  // Inserting at i puts the bosses above the monsters in their given order; inserting each at 0
  // would reverse them.
  for (int i = 0; i < bosses_.size(); ++i) list_.insert(i, {.bossMark = bosses_[i]});
}

void FieldInfoWidget::DoInvalidate() {
  // Set creates tabs_ and assigns the field, so before the first Set this test also keeps the null
  // tabs_ from being used below.
  if (!fieldData_) return;
  if (tmp_fieldname) tmp_fieldname->setText(FieldDescTool::buildFieldName(fieldData_->id));
  auto tab = tabs_->selected() == Tab_Monster ? Tab_Monster : Tab_Npc;
  if (title && tab) title->setText(tab->getText());
  SceneHelper::setActive(pkMark, fieldData_->pkMode);
  infoListGrid->Refresh(true);
}

void FieldInfoWidget::OnTabChanged(TabMenu&) {
  RefreshList();
  DoInvalidate();
  // Choosing a tab while the list is hidden opens it again and replays the window's fade-in
  // effects.
  if (!isActive()) {
    node().setActive(true);
    if (auto window = region())
      for (auto& effect : window->widgetFadeInEffects)
        if (effect) effect->Play();
  }
  // The new tab has different entries, so the old scroll position has no meaning for it.
  infoListGrid->setPos(0);
}

bool FieldInfoWidget::Close() {
  // With no tab selected, choosing the former one counts as a change again, and OnTabChanged can
  // reopen the list.
  if (tabs_) tabs_->setSelected(nullptr);
  return WidgetBase::Close();
}

// --- clicks on an entry

static constexpr float markSeconds = 5, untilArrival = 999;  // in seconds; untilArrival means until the hero arrives

// Marks a place on the minimap of the enclosing window; without a window or minimap nothing
// happens.
void FieldInfoWidget::showTarget(const Vector3& place, float seconds) {
  auto window = region();
  if (window && window->minimap) window->minimap->ShowTmpMark(MinimapMark::MarkType::TmpTarget, place, seconds);
}

void FieldInfoWidget::OnSelect(FieldInfoListItem& row) { showTarget(row.position(), markSeconds); }

void FieldInfoWidget::OnMoveTo(FieldInfoListItem& row) {
  constexpr float usual = -1;
  if (auto controller = MainUI::heroController())
    controller->Behave(make<MoveToBehaviour>(fieldData_->id, row.position(), usual, false, nullptr, nullptr));
  // The target is marked even if there is no controller to start the walk.
  showTarget(row.position(), untilArrival);
}

void FieldInfoWidget::OnInfo(FieldInfoListItem& row) {
  auto window = region();
  if (!window) return;
  // The boss is tested first because SetBoss leaves spawnInfoData_ from an earlier monster in
  // place. Shops and resources have neither, so they open no tooltip.
  if (row.isBoss())
    window->ShowMonsterToolTip(*row.boss(), row.node());
  else if (row.spawnInfoData())
    window->ShowMonsterToolTip(*row.spawnInfoData(), row.node());
}

void FieldInfoWidget::OnWarp() { FieldBattleSceneParam::GoToBattle(fieldData_->id, false, {}, {}); }

}  // namespace Kelvo
