#pragma once
#include "engine/view/Colour.h"
#include "Kelvo/ui/game/LevelEffects.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/skills/SkillTreeTable.h"

namespace Kelvo {

class DragHandler;
class SkillIconWidget;

// A skill in the tree. Its template says which.
class SkillTreeIcon : public WidgetBase {
 public:
  int skillType = 0;
  Live<SkillIconWidget> icon;
  Live<Node> selected, equiped;  // the latter while it is on a button
  Live<Image> border;
  Live<DragHandler> dragHandler;
  FIELDS(skillType, icon, selected, equiped, border, dragHandler)
  static void plain(Node& node);

  struct LevelColors {
    Colour text, background;
    friend bool operator==(const LevelColors&, const LevelColors&) = default;
  };
  static LevelColors getLevelColors(bool canLevelUp, int level, int maxLevel);
  static Colour getBorderColor(bool isPassive, bool canLevelUp);

  Event<SkillTreeIcon&> onSelectedCallback, onDragStartedCallback;

  void initEffects(const Live<Node>& levelUp, const Live<Node>& reset);  // samples
  void Set(const RaceType& race, int level);
  void SetSelected(bool isSelected);
  const Ref<const SkillData>& skillData() const { return skillData_; }  // at its level; none for an unknown skill
  int skillLevel() const { return effects_.level(); }
  bool canLevelUp(SkillUpgradeCheckFlag flag) const;
  bool meetsRequirements() const;  // those that no points can make up for

  // For a template that lets icons be dragged.
  static int GetDragData(Node& dragged);
  void onPreDragStarted();
  void onPostDragStarted();

  void DoInvalidate() override;
  void onWake() override;

 private:
  bool isEquipped() const;

  LevelEffects effects_;
  Ref<const SkillData> skillData_;
  bool selected_ = false;
};

}  // namespace Kelvo
