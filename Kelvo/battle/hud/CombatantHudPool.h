#pragma once
#include "Kelvo/battle/hud/CombatantHud.h"

namespace Kelvo {

// Keeps unused plates for reuse.
class CombatantHudPool : public Module<CombatantHudPool> {
 public:
  static constexpr std::string_view bossPath = "Ui/Combat/CombatantHUD_Boss",
                                    monsterPath = "Ui/Combat/CombatantHUD_Monster",
                                    playerPath = "Ui/Combat/CombatantHUD_Player";

  Live<CombatantHud> Get(CombatantHud::HudType type);  // returns an unused plate, or a new one
  void Release(CombatantHud& hud);
  void Reserve();  // creates the plates that a field needs
  void Reserve(CombatantHud::HudType type, int size);
  void ClearPools();

  Routine Init() override;
  void Release() override { ClearPools(); }
  void OnBattleStageInit(Ptr<const FieldData> fieldData) override;
  void OnBattleStageRelease(SceneType next, Ptr<const FieldData> nextField) override;

 private:
  static Live<Node> hudRoot();
  static Live<CombatantHud> create(CombatantHud::HudType type, Live<Node> parent);
  List<Live<CombatantHud>>& getPool(CombatantHud::HudType type);
  Dict<CombatantHud::HudType, List<Live<CombatantHud>>> poolTable = empty;
};

}  // namespace Kelvo
