#pragma once
#include <functional>
#include <optional>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/math/Vector3.h"

namespace KelvoBattleLib {
class BattleWorld;
}

namespace Kelvo {

// Shows the boundary of a battle area when the hero is near it. Open fields have none.
class BattleStageAreaEffect : public Component {
 public:
  static constexpr std::string_view resrcPath = "Effect/BattleStageAreaEffect";
  static inline Live<BattleStageAreaEffect> instance;

  using GetHeroPos = std::function<std::optional<Vector3>()>;
  static void Set(Ref<BattleWorld> world, GetHeroPos getHeroPos);  // replaces the existing instance
  void init(Ref<BattleWorld> world);
  void SetState(bool state);  // shows or hides the effect
  void onFrame() override;

 private:
  Ref<BattleWorld> world_;
  Live<Node> eff_;
  GetHeroPos getHeroPos_;
  bool state_ = false;
};

}  // namespace Kelvo
