#pragma once
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/messages/guild/GuildUnionMessages.h"

namespace Kelvo {

// Sends a leader's request about a union with another guild. DataStore shows `answer` as a toast when the reply
// arrives.
template <class M>
void sendUnionRequest(const Ref<M>& request, DataStore::UnionAction action, GuildNewsType answer, const Text& guildName,
                      Callback<> onReply, Callback<> onError = {}) {
  DataStore::instance->setUnionCallback(
      action, [=] { Toast::ShowMsg(Toast::KeyWithParam2("uniontype", toText(answer), {guildName})); });
  Callback<typename M::Result&> replied = [onReply](auto&) {
    if (onReply) onReply();
  };
  ErrorCallback refused = [=](const ReqError&) {
    if (DataStore::instance) DataStore::instance->takeUnionCallback(action);
    if (onError) onError();
  };
  NetMsgExtension::Request(request, replied, refused);
}

}  // namespace Kelvo
