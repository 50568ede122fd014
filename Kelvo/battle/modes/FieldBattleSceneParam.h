#pragma once
#include "Kelvo/battle/modes/BattleSceneParam.h"

namespace Kelvo {

// The rules of the open fields, and the ways from field to field.
//
// A way answers whether anything was sent, so whether the next field may come; `refused` is called when the server says
// no. The first callback is for the scene that comes next, whichever it is.
class FieldBattleSceneParam : public BattleSceneParam {
 public:
  bool pkMode = false;
  FIELDS(base<BattleSceneParam>(this), pkMode)

  // Asks the server to put the character back where it was.
  static bool GoBackToField(Callback<> postloadCallback, Callback<> refused = {});
  static bool GoToBattle(const Text& fieldId, bool useWarpPoint, const Text& portalId, Callback<> postloadCallback,
                         Callback<> refused = {});
  static bool GoToLocalWarp(const Text& fieldId, const Text& portalId, Callback<> postloadCallback,
                            Callback<> refused = {});
  // These two lead to a town when the field is closed.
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
