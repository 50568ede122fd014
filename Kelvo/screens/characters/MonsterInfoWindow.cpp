/*
 * Presents a monster in two ways: a window for a monster in battle, with its level and drops, and
 * a small panel with just the name and description of a race. The window fills itself from the
 * monster's info and from the table rows that belong to it. The panel is one shared instance,
 * loaded under the popup root when first needed and merely hidden afterwards. Show places it and
 * returns it, and the caller then fills it with Set.
 */
#include "Kelvo/screens/characters/MonsterInfoWindow.h"

#include "engine/platform/Input.h"
#include "engine/view/Screen.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/ui/game/HeroPortraitWidget.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/game/RewardWidget.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/CloseBtn.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(MonsterInfoWindow, MonsterDescWindow)

void MonsterInfoWindow::Set(const Monster& monster) {
  Show(true);
  CloseBtn::OnShowWindow(*this, true);  // the shared close button closes it
  auto& info = monster.info();
  if (!info) return;
  auto write = [](Live<Label> label, const Text& text) {
    if (label) label->setText(text);
  };
  if (portrait) portrait->Set(info->raceType, false, false);
  write(tmp_name, MonsterDescTool::BuildName(info->raceType));
  GUIHelper::setInt(tmp_level, monster.Level());
  if (auto chr = info->data()) write(tmp_tribe, MonsterDescTool::BuildRaceGroupName(toText(chr->raceGroupType)));
  write(tmp_attproperty, MonsterDescTool::BuildMagicAttrName(*info));
  write(tmp_specialability, "-----");
  if (!rewardGrid) return;
  // Cleared before the spawn lookup, so a monster without a spawn row gets an empty grid and not
  // the drops of the one before.
  RewardWidget::ClearGrid(*rewardGrid);
  auto spawn = Data::row<SpawnInfoTable>(info->spawnInfoId);
  if (!spawn) return;
  auto rewardIds = spawn->rewardIds;
  rewardIds.add(spawn->rewardIdByRank);
  using enum RewardWidget::GridOption;
  // The grid was emptied once above. Clearing it for each reward would leave just the last one.
  for (auto& id : rewardIds)
    RewardWidget::SetGrid(id, *rewardGrid, RewardWidget::RewardPointType::NoBg, ItemOnly, {.clearGrid = false});
}

// --- MonsterDescWindow

void MonsterDescWindow::plain(Node& node) {
  using namespace PlainParts;
  setFixedLayout(node, {look.column, 160});
  node.get<Image>()->bare = look.panel;
  node.get<Image>()->round = look.round;
  tmp_name = addText(node, "tmp_name", {}, {}, look.large);
  // Anchors count from the bottom, so the name gets the top 30% of the height, 48 of 160, and the
  // description the 112 below.
  stretch(tmp_name->node(), {0, 0.7f}, {1, 1}, {look.margin, 0}, {look.margin, 0});
  tmp_desc = addText(node, "tmp_desc", {}, {}, look.small);
  tmp_desc->setWraps(true);
  stretch(tmp_desc->node(), {0, 0}, {1, 0.7f}, {look.margin, look.gap}, {look.margin, 0});
}

Live<MonsterDescWindow> MonsterDescWindow::Show() {
  // Without a main UI or an asset loader there is no place or source for the panel. The caller
  // then gets null and must check for it before calling Set.
  if (!instance) {
    auto ui = MainUI::instance;
    if (!ui || !AssetLoader::Instance) return nullptr;
    auto path = ResourcePath("Ui/MonsterDescWindow.template");
    instance = AssetLoader::Instance->LoadUI<MonsterDescWindow>(path, ui->popupRoot, false);
    if (!instance) return nullptr;
  }
  instance->node().setActive(true);
  // The panel goes to the half opposite the pointer. On a screen 1000 wide, x = 700 centres it at
  // a quarter of the width, and x = 500 at three quarters, since the exact middle counts as left.
  bool isRight = input().pointer().pos.x > float(screen.width) / 2;
  Vector2 place{isRight ? 0.25f : 0.75f, 0.5f};
  auto& rect = Rect::of(instance->node());
  // With a central pivot, both anchors on one point and no offset, the middle of the panel lands
  // on that point whatever its size.
  rect.setPivot(Vector2::one * 0.5f);
  rect.setAnchors(place, place);
  rect.setAnchoredPos({});
  return instance;
}

void MonsterDescWindow::Hide() { SceneHelper::setActive(instance, false); }

void MonsterDescWindow::Set(RaceType race) {
  if (tmp_name) tmp_name->setText(MonsterDescTool::BuildName(race));
  if (tmp_desc) tmp_desc->setText(MonsterDescTool::BuildDesc(race));
}
void MonsterDescWindow::Set(const MonsterInfo& monster) { Set(monster.raceType); }

}  // namespace Kelvo
