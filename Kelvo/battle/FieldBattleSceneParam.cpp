/*
 * Sends the server a request to return to the field.
 */
#include "Kelvo/battle/FieldBattleSceneParam.h"

#include "Kelvo/core/UnifiedSceneBase.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "KelvoBattleLib/messages/world/FieldMessages.h"

namespace Kelvo {

void FieldBattleSceneParam::GoBackToField(Callback<> postloadCallback) {
  // Stored before the request, so that it is in place whenever the answer comes. It replaces a
  // callback still stored there.
  UnifiedSceneManager::postLoadCallback = std::move(postloadCallback);
  NetMsgExtension::Request(make<WarpToField>());
}

}  // namespace Kelvo
