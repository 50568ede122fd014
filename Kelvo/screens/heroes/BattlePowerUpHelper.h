#pragma once
#include <memory>

namespace KelvoBattleLib {
class MonsterAbilityContext;
}

namespace Kelvo {

// Stands around a change that may make the hero stronger; when it ends, the player is told by how much. Whatever fails
// in the comparison, the change goes on.
class BattlePowerUpHelper {
 public:
  explicit BattlePowerUpHelper(bool isCosmetic);  // nobody grows by a change of clothes
  ~BattlePowerUpHelper();
  BattlePowerUpHelper(const BattlePowerUpHelper&) = delete;
  BattlePowerUpHelper& operator=(const BattlePowerUpHelper&) = delete;

 private:
  void show() const;
  std::unique_ptr<const KelvoBattleLib::MonsterAbilityContext> ctxBefore_;  // none for a cosmetic change
};

}  // namespace Kelvo
