#pragma once
#include <memory>

namespace KelvoBattleLib {
class MonsterAbilityContext;
}

namespace Kelvo {

// Shows how a change affects the hero's battle power. Create it before the change; its destructor shows the difference.
// Errors in the comparison are logged, and don't affect the change.
class BattlePowerUpHelper {
 public:
  explicit BattlePowerUpHelper(bool isCosmetic);  // a cosmetic change isn't shown
  ~BattlePowerUpHelper();
  BattlePowerUpHelper(const BattlePowerUpHelper&) = delete;
  BattlePowerUpHelper& operator=(const BattlePowerUpHelper&) = delete;

 private:
  void show() const;
  std::unique_ptr<const KelvoBattleLib::MonsterAbilityContext> ctxBefore_;  // null for a cosmetic change
};

}  // namespace Kelvo
