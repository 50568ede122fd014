#include "Kelvo/screens/dungeons/DungeonDifficulties.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/dungeons/DungeonStages.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/world/maps/FieldDescTool.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/ContentParameters.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(DungeonDifficultyBtn, BossDungeonLevel)

void showDifficultyDots(const List<Live<Image>>& dots, int idx) {
  for (int i = 0; i < dots.size(); ++i) {
    if (!dots[i]) continue;
    SceneHelper::setActive(dots[i], idx >= i);
    dots[i]->colour = FieldDescTool::getDifficultyColor(idx);
  }
}

void DungeonDifficultyBtn::onWake() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &DungeonDifficultyBtn::OnClick);
}

void DungeonDifficultyBtn::Set(const Ref<const DungeonDifficulty>& data) {
  data_ = data;
  if (tmp_text) tmp_text->setText(LocalStringMgr::getString("difficulties", std::to_string(data->idx)));
  GUIHelper::setInt(tmp_battlePower, data->recommendedBattlePower);
  showDifficultyDots(areaDots, data->idx);
}

void DungeonDifficultyBtn::setSelected(bool on) { SceneHelper::setActive(over, on); }

void DungeonDifficultyBtn::OnClick() {
  if (callback && data_) callback(data_->idx);
}

// Shows the name of the difficulty instead of an icon.
void BossDungeonLevel::plain(Node& node) {
  auto row = DungeonStages::plainRow(node);
  limitLevel = row.right;
  selected = row.selected;
  row.picture->node().setActive(false);
  row.name->node().setActive(false);
  constexpr int difficulties = 5;
  for (int i = 0; i < difficulties; ++i) {
    auto& name = PlainParts::addText(node, "difficulty", {}, {}, look.normal);
    PlainParts::stretch(name.node(), {0, 0}, {1, 1}, {2 * look.gap, 0}, {90, 0});
    name.side = TextSide::Left;
    PlainParts::localize(name, "difficulties", std::to_string(i));
    difficultyIcons.add(name.node());
  }
  locked = PlainParts::addPlate(node, "locked", {0, 0, 0, 0.5f}).node();
}

void BossDungeonLevel::onWake() { GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &BossDungeonLevel::OnClick); }

static bool reaches(int level) {
  auto team = Session::getTeamInfo();
  return team && team->level() >= level;
}

void BossDungeonLevel::Set(const BossDungeonData& stage, int idx, bool isSelected, Callback<int> onSelected) {
  idx_ = idx;
  limitLevel_ = stage.limitLevels.get(idx);
  callback_ = std::move(onSelected);
  GUIHelper::setLevel(limitLevel, limitLevel_);
  SceneHelper::setActive(selected, isSelected);
  SceneHelper::setActive(locked, !reaches(limitLevel_));
  for (int i = 0; i < difficultyIcons.size(); ++i) SceneHelper::setActive(difficultyIcons[i], i == idx);
}

void BossDungeonLevel::OnClick() {
  if (callback_ && reaches(limitLevel_)) callback_(idx_);
}

int LimitLevelProvider::count() { return stage ? stage->limitLevels.size() : 0; }

void LimitLevelProvider::Set(int idx, Node& cell) {
  if (auto level = cell.get<BossDungeonLevel>()) level->Set(*stage, idx, idx == difficulty, OnSelected);
}

}  // namespace Kelvo
