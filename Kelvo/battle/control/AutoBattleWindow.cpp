/*
 * Fills a window with the spawn areas of a field, preselects either all lines or the one nearest
 * to the hero, and on confirmation passes the selected areas to the callback that Set stored. The
 * feeding setting goes along if the window has a feeding widget.
 */
#include "Kelvo/battle/control/AutoBattleWindow.h"

#include <algorithm>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "Kelvo/screens/pets/AutoFeedingWidget.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo {

RECORDS(AutoBattleItem, AutoBattleWindow)

void AutoBattleItem::Set(const Text& fieldId, const NpcPointData& area) {
  if (area.npcType != NpcType::MonsterSpawnArea) return;
  if (m_itemName) m_itemName->setText(MonsterDescTool::BuildName(area.race));
  auto spawns = Data::table<SpawnInfoTable>();
  auto spawn = spawns ? spawns->find(fieldId, area.race) : nullptr;
  // Without a spawn row for this race, the icon and the level come from the area itself.
  auto row = Data::GetChrData(spawn ? spawn->race : area.race);
  SceneHelper::setActive(m_itemIcon, bool(row));
  if (m_itemIcon && row) GUIHelper::setSprite(m_itemIcon, row->model().chricon);
  int level = spawn ? spawn->level : area.level;
  // Levels below 1 count as unknown.
  if (level >= 1)
    GUIHelper::setLevel(m_itemLevel, level);
  else if (m_itemLevel)
    m_itemLevel->setText("??");
}

void AutoBattleWindow::plain(Node& node) { addParts(node, "nobodytofight", "Btn_All", "Btn_Start"); }

void AutoBattleWindow::Set(const Text& fieldId, const Vector3& heroPos, OnConfirmed onConfirm, bool reset) {
  if (loadAreas(fieldId, {NpcType::MonsterSpawnArea})) {
    auto nearest = std::ranges::min_element(areas_.lines(), {},
                                            [&](auto& area) { return MathHelper::CalcDist2DSq(area->pos, heroPos); });
    // Compares addresses, not distances, so of two equally near areas only one is selected.
    select([&](auto& area) { return m_selectAll || &area == nearest->get(); });
  }
  onConfirm_ = std::move(onConfirm);
  open<AutoBattleItem>(reset);
}

void AutoBattleWindow::DoInvalidate() {
  if (m_autoFeedingWidget) m_autoFeedingWidget->Invalidate();
  AreaSelectWindow::DoInvalidate();
}

void AutoBattleWindow::OnConfirm() {
  Close();
  // The window is already closed here, so confirming an empty selection just closes it and leaves
  // the callback uncalled.
  auto chosen = areas_.selected();
  if (chosen.isEmpty() || !onConfirm_) return;
  onConfirm_(chosen, m_autoFeedingWidget ? m_autoFeedingWidget->GetSetting() : nullptr);
}

}  // namespace Kelvo
