#pragma once
#include "engine/view/Colour.h"
#include "Kelvo/ui/game/LevelEffects.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/skills/SkillTreeTable.h"

namespace Kelvo {

class DragHandler;
class SkillIconWidget;

// A skill in the tree. `skillType` is set by the template.
class SkillTreeIcon : public WidgetBase {
 public:
  int skillType = 0;
  Live<SkillIconWidget> icon;
  Live<Node> selected, equiped;  // the latter is shown while the skill is in a slot
  Live<Image> border;
  Live<DragHandler> dragHandler;
  FIELDS(skillType, icon, selected, equiped, border, dragHandler)
  void plain(Node& node);

  struct LevelColors {
    Colour text, background;
    friend bool operator==(const LevelColors&, const LevelColors&) = default;
  };
  static LevelColors getLevelColors(bool canLevelUp, int level, int maxLevel);
  static Colour getBorderColor(bool isPassive, bool canLevelUp);

  Event<SkillTreeIcon&> onSelectedCallback, onDragStartedCallback;

  void initEffects(const Live<Node>& levelUp, const Live<Node>& reset);  // samples for LevelEffects
  void Set(const RaceType& race, int level);
  void SetSelected(bool isSelected);
  // Row of the skill at its current level; null if the skill is unknown.
  Ptr<const SkillData> skillData() const { return skillData_; }
  int skillLevel() const { return effects_.level(); }
  bool canLevelUp(SkillUpgradeCheckFlag flag) const;
  bool meetsRequirements() const;  // checks required skills and character level, but not skill points

  // Callbacks for templates with draggable icons.
  static int GetDragData(Node& dragged);
  void onPreDragStarted();
  void onPostDragStarted();

  void DoInvalidate() override;
  void onWake() override;

 private:
  bool isEquipped() const;

  LevelEffects effects_;
  Ptr<const SkillData> skillData_;
  bool selected_ = false;
};

}  // namespace Kelvo
