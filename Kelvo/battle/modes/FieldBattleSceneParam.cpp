#include "Kelvo/battle/modes/FieldBattleSceneParam.h"

#include "Kelvo/core/UnifiedSceneBase.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "KelvoBattleLib/messages/world/FieldMessages.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(FieldBattleSceneParam)

bool FieldBattleSceneParam::GoBackToField(Callback<> postloadCallback, Callback<>) {
  UnifiedSceneManager::postLoadCallback = std::move(postloadCallback);
  NetMsgExtension::Request(make<WarpToField>());
  return true;
}

bool FieldBattleSceneParam::GoToBattle(const Text&, bool, const Text&, Callback<>, Callback<>) { return false; }
bool FieldBattleSceneParam::GoToLocalWarp(const Text&, const Text&, Callback<>, Callback<>) { return false; }
bool FieldBattleSceneParam::LeaveQuestDungeon(const Text&, Monster&, Callback<>, Callback<>) { return false; }
bool FieldBattleSceneParam::WarpToBattle(const Text&, bool, const Text&, Callback<>, Callback<>) { return false; }

}  // namespace Kelvo
