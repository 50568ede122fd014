/*
 * Keeps no flag of its own: each conversion to bool asks the game client whether it still waits
 * for the stored request.
 */
#include "Kelvo/net/OpenRequest.h"

#include "Kelvo/net/GameClient.h"

namespace Kelvo {

OpenRequest& OpenRequest::operator=(Ref<NetMsgBase> request) {
  request_ = std::move(request);
  return *this;
}

OpenRequest::operator bool() const {
  auto client = GameClient::Instance();
  return request_ && client && client->isWaitingFor(*request_);
}

}  // namespace Kelvo
