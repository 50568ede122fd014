#pragma once
#include "Kelvo/battle/modes/BattleSceneParam.h"

namespace Kelvo {

// The mode of open fields, and the functions for travelling between fields.
//
// These functions return whether a request was sent, so that the next field may be loaded. `postloadCallback` runs
// after the next scene has been loaded, whichever it is. `refused` runs if the server refuses.
class FieldBattleSceneParam : public BattleSceneParam {
 public:
  bool pkMode = false;
  FIELDS(base<BattleSceneParam>(this), pkMode)

  // Requests to return the character to its previous field.
  static bool GoBackToField(Callback<> postloadCallback, Callback<> refused = {});
  static bool GoToBattle(const Text& fieldId, bool useWarpPoint, const Text& portalId, Callback<> postloadCallback,
                         Callback<> refused = {});
  static bool GoToLocalWarp(const Text& fieldId, const Text& portalId, Callback<> postloadCallback,
                            Callback<> refused = {});
  // These two lead to a town if the field is closed.
  static bool LeaveQuestDungeon(const Text& fieldId, Monster& hero, Callback<> postloadCallback,
                                Callback<> refused = {});
  static bool WarpToBattle(const Text& fieldId, bool useWarpPoint, const Text& npcId, Callback<> postloadCallback,
                           Callback<> refused = {});

  BattleType battleType() const override { return BattleType::Field; }
  void doInit() override;
  Routine initTest(Text fieldId) override;
  void onMonsterDie(Monster& monster) override;
  void save(FieldData& data) const override;
};

}  // namespace Kelvo
