#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace engine {
class Image;
class Label;
}  // namespace engine
namespace KelvoBattleLib {
struct SkillData;
}

namespace Kelvo {

// The picture of a skill with its level.
class SkillIconWidget : public Component {
 public:
  Live<Image> icon;
  Live<Label> tmp_level;
  FIELDS(icon, tmp_level)

  void Set(const SkillData& skill, int level, bool showMaxLevel);
};

}  // namespace Kelvo
