/*
 * Fills a tower button from its race, level and state, and passes taps to the owner's callback.
 * `race` must be set before either `Set`, since the name, the visibility of the level and, for a
 * given tower, the portrait depend on it.
 */
#include "Kelvo/screens/tower/TowerBtnWidget.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(TowerBtnWidget)

void TowerBtnWidget::select(bool val) {
  selected_ = val;
  SetSelected(val);
}
void TowerBtnWidget::SetSelected(bool val) { SceneHelper::setActive(on, val); }
void TowerBtnWidget::setEnabled(bool val) { SceneHelper::setActive(disable, !val); }

Ptr<const ChrData> TowerBtnWidget::chrData() const { return Data::GetChrData(race); }

// Shows the race of the button, not that of `info`.
void TowerBtnWidget::Set(const TowerInfo* info) {
  // The typed null selects the other overload, which hides the portrait. The stored level and `on`
  // stay as they were.
  if (!info) return Set(Ptr<const ChrData>());
  Set(chrData());
  SetLevel(info->level);
  // Lights `on` without changing `selected_`, so selected() may still return false.
  SceneHelper::setActive(on, true);
}

void TowerBtnWidget::Set(Ptr<const ChrData> chrdata) {
  SceneHelper::setActive(portrait, bool(chrdata));
  if (chrdata) GUIHelper::setSprite(portrait, chrdata->model().chricon);
  // Name and level label depend on the race alone, so they can stay visible when there is no data
  // for a portrait.
  if (tmp_NameTxt) tmp_NameTxt->setText(race.isAbsent() ? Text("") : MonsterDescTool::BuildName(race));
  SceneHelper::setActive(tmp_Level, !race.isAbsent());
}

void TowerBtnWidget::SetLevel(int level) {
  level_ = level;
  GUIHelper::setInt(tmp_Level, level);
}

void TowerBtnWidget::OnClick() {
  if (callback) callback(*this);
}

}  // namespace Kelvo
