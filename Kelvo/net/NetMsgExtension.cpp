#include "Kelvo/net/NetMsgExtension.h"

#include "KelvoBattleLib/messages/Message.h"

namespace Kelvo::NetMsgExtension {

void Request(const Ref<NetMsgBase>&) {}
void RequestReply(Ref<NetMsgBase>, int, GameClient::ReplyCallback, ErrorCallback, int, bool, Live<GameClient>) {}
Handle RequestCoroutine(Ref<NetMsgBase>, int, GameClient::ReplyCallback) { return {}; }

}  // namespace Kelvo::NetMsgExtension
