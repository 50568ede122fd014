#pragma once

namespace Kelvo {

// Stands around a change that may make the hero stronger; when it ends, the player is told by how much.
struct BattlePowerUpHelper {
  explicit BattlePowerUpHelper(bool isCosmetic);  // nobody grows by a change of clothes
  ~BattlePowerUpHelper();
  BattlePowerUpHelper(const BattlePowerUpHelper&) = delete;
  BattlePowerUpHelper& operator=(const BattlePowerUpHelper&) = delete;
};

}  // namespace Kelvo
