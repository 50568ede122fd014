#include "KelvoBattleLib/battle/Cmd.h"

#include "KelvoBattleLib/battle/path/NavPath.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(Cmd, MoveToTargetCmd, UsePotionCmd, ResetPosCmd, OperateCmd, WarpToTargetCmd)

void MoveToTargetCmd::apply(int64_t, BattleWorld&) { throw Error("not built"); }
std::string MoveToTargetCmd::toText() const { throw Error("not built"); }
void UsePotionCmd::apply(int64_t, BattleWorld&) { throw Error("not built"); }
std::string UsePotionCmd::toText() const { throw Error("not built"); }
void ResetPosCmd::apply(int64_t, BattleWorld&) { throw Error("not built"); }
std::string ResetPosCmd::toText() const { throw Error("not built"); }
void OperateCmd::apply(int64_t, BattleWorld&) { throw Error("not built"); }
std::string OperateCmd::toText() const { throw Error("not built"); }
void WarpToTargetCmd::apply(int64_t, BattleWorld&) { throw Error("not built"); }
std::string WarpToTargetCmd::toText() const { throw Error("not built"); }
Bytes CmdSerializer::serialize(Cmd&) { throw Error("not built"); }
Ref<Cmd> CmdSerializer::deserialize(int, const Bytes&) { throw Error("not built"); }
void CmdSerializer::serialize(Cmd&, ISynchronizer&) { throw Error("not built"); }
Ref<Cmd> CmdSerializer::deserialize(ISynchronizer&) { throw Error("not built"); }

}  // namespace KelvoBattleLib
