#include "Kelvo/net/WebPlatformClient.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(PacketPlatformPrecheck, PacketPlatformLogin, PacketSignInWithApple)

void WebPlatformRequest::insertParam(const Text&, const Text&) {}
Routine WebPlatformClient::Init() { co_return; }
void WebPlatformClient::post(const WebPlatformRequest&, bool, Ref<Record>, Callback<Record&>, Callback<Text>) {}

}  // namespace Kelvo
