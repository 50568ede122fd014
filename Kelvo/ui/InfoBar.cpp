/*
 * Looks up the player's currency amounts and controls which of them the bar shows. The static
 * InfoBar calls work on one shared reference, which SetInstance() replaces; until it is set, Set()
 * does nothing.
 */
#include "Kelvo/ui/InfoBar.h"

#include "engine/ui/Label.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(InfoBarItem, InfoBar)

static Live<InfoBar> infobar;

int64_t InfoBarItem::getValue(ValueType type) {
  auto info = Session::getTeamInfo();
  // Without team info the result is 0, which callers can't tell from an empty balance.
  if (!info) return 0;
  switch (type) {
    case ValueType::Gold:
      return info->team->gold;
    case ValueType::Crystal:
      return info->getPoint(RewardType::Crystal);
    case ValueType::WarpPoint:
      return info->team->warppoint;
    case ValueType::Topaz:
      return info->team->topaz;
    case ValueType::Mileage:
      return info->userPoints->mileage;
    case ValueType::SkillPoint:
      return info->getSkillPoint();
    case ValueType::JobPoint:
      return 0;
    case ValueType::MasteryPoint:
      return info->getMasteryPoint();
    case ValueType::ArenaPoint:
      return info->team->arenapoint;
    case ValueType::SkyLight:
      return info->team->skylight;
    case ValueType::WrappingPaper:
      return info->getWrappingPaperPoint();
  }
  // Reached only by a value outside the cases above.
  return 0;
}
void InfoBarItem::Invalidate() {}
void InfoBar::SetInstance(Live<InfoBar> bar) { infobar = bar; }
void InfoBar::SetActive(bool on) { SceneHelper::setActive(infobar, on); }
void InfoBar::Set(const List<InfoBarItem::ValueType>& shows) {
  if (!infobar) return;
  // Each call replaces the previous selection: items whose type isn't listed are switched off, so
  // an empty list hides them all.
  for (auto& item : infobar->items) SceneHelper::setActive(item, shows.contains(item->valueType));
}
void InfoBar::Refresh() {}

}  // namespace Kelvo
