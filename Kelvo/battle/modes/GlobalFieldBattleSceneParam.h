#pragma once
#include "Kelvo/battle/modes/BattleSceneParam.h"

namespace KelvoBattleLib {
struct DamageRanking;
struct GlobalField_Result;
struct GlobalFieldData;
}  // namespace KelvoBattleLib

namespace Kelvo {

class GlobalFieldUI;

// The mode of the field that several servers share for a limited time.
class GlobalFieldBattleSceneParam : public BattleSceneParam {
 public:
  FIELDS(base<BattleSceneParam>(this))
  Ptr<const GlobalFieldData> data() const;

  BattleType battleType() const override { return BattleType::GlobalField; }
  Routine initTest(Text) override { co_return; }
  void doInit() override;
  void doStart() override;
  void onMonsterDie(Monster& monster) override;

 private:
  void OnGameResult(GlobalField_Result& message);
  void OnDamageRanking(DamageRanking& message);
  Live<GlobalFieldUI> m_ui;
};

}  // namespace Kelvo
