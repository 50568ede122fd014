#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// The tooltip of a skill, in the half of the screen opposite the finger. There is only one.
class SkillDescWindow : public Component {
 public:
  Live<Label> tmp_name, tmp_desc;
  FIELDS(tmp_name, tmp_desc)
  void plain(Node& node);

  static Live<SkillDescWindow> Show();
  static void Hide();
  void Set(const MonsterInfo& caster, const SkillData& skill);

 private:
  static inline Live<SkillDescWindow> instance_;
};

// The name of a skill. Its template sets the text.
class SkillNameDisplayWidget : public Component {
 public:
  Live<Label> tmp_labelName;
  FIELDS(tmp_labelName)
  void show() { node().setActive(true); }
};

}  // namespace Kelvo
