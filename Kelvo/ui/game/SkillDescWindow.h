#pragma once
#include "Kelvo/ui/windows/PopUpBase.h"

namespace KelvoBattleLib {
struct MonsterInfo;
struct SkillData;
}  // namespace KelvoBattleLib

namespace Kelvo {

// What a skill does, beside its picture.
class SkillDescWindow : public PopUpBase {
 public:
  static void Show(const Ref<MonsterInfo>& /*caster*/, const SkillData& /*skill*/, Live<Node> /*beside*/) {}
  static void Hide() {}
};

}  // namespace Kelvo
