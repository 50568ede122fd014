/*
 * Draws one skill of the tree with colours for its level and requirements, and reports taps and
 * drags to the window. Set stores the level in effects_, looks up the row and updates the look;
 * skillLevel reads the level back from there, so no second copy can differ. The checks go to
 * SkillTreeTable with the current team, and the equipped mark follows the set of slots that is
 * shown. While a drag starts, the marks are hidden and then restored.
 */
#include "Kelvo/screens/characters/skills/SkillTreeIcon.h"

#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ShortcutSlotDataMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/ui/controls/DragHandler.h"
#include "Kelvo/ui/game/SkillIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/skills/SkillLevelValueTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(SkillTreeIcon)

using SceneHelper::setActive;

// --- colours and plain template

static constexpr Colour colourOf(uint32_t rgb) {
  // Shifts bind tighter than the mask, so each part is moved down first and then cut to 8 bits.
  // 0x00ccff gives 0, 204 / 255 = 0.8 and 1.
  return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, 1};
}

// The order of the cases matters: unmet requirements win over any level, and level 0 is tested
// before the highest one. With a maximum of 5, level 3 gets the last pair and level 5 the one
// above it.
SkillTreeIcon::LevelColors SkillTreeIcon::getLevelColors(bool canLevelUp, int level, int maxLevel) {
  if (!canLevelUp) return {colourOf(0x666666), colourOf(0x888888)};
  if (level == 0) return {colourOf(0x666666), colourOf(0xcccc99)};
  if (level == maxLevel) return {colourOf(0x00ccff), colourOf(0xffffff)};
  return {colourOf(0x0099cc), colourOf(0x99ffff)};
}

Colour SkillTreeIcon::getBorderColor(bool isPassive, bool canLevelUp) {
  if (!canLevelUp) return {0.5f, 0.5f, 0.5f, 1};
  return isPassive ? Colour{0.6f, 0.8f, 0, 1} : Colour{1, 1, 1, 1};
}

void SkillTreeIcon::plain(Node& node) {
  using namespace PlainParts;
  constexpr Vector2 size{64, 64};
  constexpr float disc = 1000;  // large enough to make a circle, like the skill icon
  node.add<FitContent>();
  Rect::of(node).setSize(size);
  // The discs are stacked from large to small, 76, 68 and 64 wide, so each shows as a rim around
  // the next. Adding them in another order would cover the smaller ones.
  auto& chosen = addPicture(node, "selected", {}, size + Vector2(12, 12), look.title);
  chosen.round = disc;
  selected = chosen.node();
  border = addPicture(node, "border", {}, size + Vector2(4, 4), {1, 1, 1, 1});
  border->round = disc;
  icon = addPlain<SkillIconWidget>(node, "icon");
  Rect::of(icon->node()).setSize(size);
  stretch(icon->levelBg->node(), {0.3f, 0}, {1, 0.32f});  // also shows the highest level
  auto& mark = addPicture(node, "equiped", {size.x / 2 - 6, size.y / 2 - 6}, {16, 16}, {0.35f, 0.9f, 0.45f, 1});
  mark.round = 8;
  equiped = mark.node();
}

// --- content

void SkillTreeIcon::onWake() {
  if (icon)
    icon->callback.add(*this, [](SkillTreeIcon& self, SkillIconWidget&) { self.onSelectedCallback.raise(self); });
}

void SkillTreeIcon::initEffects(const Live<Node>& levelUp, const Live<Node>& reset) {
  effects_.init(levelUp, reset, icon ? icon->icon : nullptr);
}

void SkillTreeIcon::Set(const RaceType& race, int level) {
  // Must come before DoInvalidate, which reads the level through skillLevel.
  effects_.setLevel(level);
  skillData_ = Data::table<SkillTable>()->GetSkillByLevel(race, skillType, uint8_t(level));
  DoInvalidate();
}

void SkillTreeIcon::SetSelected(bool isSelected) {
  selected_ = isSelected;
  setActive(selected, isSelected);
}

// `flag` selects the conditions to test, and the skill passes if none of them is reported back.
// Without a row or a team the answer is no.
bool SkillTreeIcon::canLevelUp(SkillUpgradeCheckFlag flag) const {
  auto team = Session::getTeamInfo();
  return skillData_ && team &&
         Data::table<SkillTreeTable>()->isUpgradable(*team, *skillData_, flag) == SkillUpgradeCheckFlag::None;
}

bool SkillTreeIcon::meetsRequirements() const {
  using enum SkillUpgradeCheckFlag;
  return canLevelUp(SkillUpgradeCheckFlag(int(ReqSkill) | int(ReqLevel)));
}

bool SkillTreeIcon::isEquipped() const {
  auto slots = ShortcutSlotDataMgr::Instance;
  // The same skill can be marked for one set and not for the other, so the icon has to be updated
  // when the tab changes.
  return slots && slots->IsSkillRegistered(skillType, slots->shownSkillPreset());
}

void SkillTreeIcon::DoInvalidate() {
  // For an unknown skill the icon keeps its previous look, and no effect is played.
  if (!skillData_) return;
  bool can = meetsRequirements();
  int maxLevel = Data::table<SkillLevelValueTable>()->getMaxLevel(skillData_->raceType, skillType);
  if (icon) {
    icon->Set(skillData_, skillLevel(), true);
    GUIHelper::setGrayScale(icon->icon, !can);
    auto colors = getLevelColors(can, skillLevel(), maxLevel);
    if (icon->tmp_level) icon->tmp_level->colour = colors.text;
    if (icon->levelBg) icon->levelBg->colour = colors.background;
  }
  if (border) border->colour = getBorderColor(skillData_->isPassive(), can);
  setActive(equiped, isEquipped());
  effects_.play();
}

// --- dragging

int SkillTreeIcon::GetDragData(Node& dragged) {
  // Returns 0 for a node that isn't a skill of the tree.
  auto icon = dragged.get<SkillTreeIcon>();
  return icon ? icon->skillType : 0;
}

// Hides the marks, so that they aren't copied for the dragged icon.
void SkillTreeIcon::onPreDragStarted() {
  setActive(selected, false);
  setActive(equiped, false);
  onDragStartedCallback.raise(*this);
}

void SkillTreeIcon::onPostDragStarted() {
  // selected_ still holds the selection, as the start of the drag hid just the node. The other
  // mark is worked out anew.
  setActive(selected, selected_);
  setActive(equiped, isEquipped());
}

}  // namespace Kelvo
