#include "Kelvo/net/GameClient.h"

#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/protocol/Shields.h"
#include "KelvoBattleLib/tables/Data.h"

namespace Kelvo {

Live<GameClient> GameClient::Instance() { return {}; }
GameClient& GameClient::CreateTestGameClient() { return create("gameclient").add<GameClient>(); }
void GameClient::Init() {}
void GameClient::Connect(bool, const Text&) {}
void GameClient::Disconnect(DisconnectType) {}
bool GameClient::IsConnected(bool) const { return {}; }
bool GameClient::IsConnecting(bool) const { return {}; }
Text GameClient::GetLastError(bool) const { return {}; }
void GameClient::ResetIOBound(bool) {}
void GameClient::SetDisconnectingGlobalServer(bool) {}
bool GameClient::isOnline() const { return {}; }
void GameClient::setAuthKey(Secret<int>) {}
const Secret<Text>& GameClient::deviceId() {
  static const Secret<Text> id;
  return id;
}
ClientPacketShield& GameClient::packetShield() {
  static ClientPacketShield shield(Data::shield());
  return shield;
}
void GameClient::addReceiveFilter(Live<IReceiveFilter>) {}
void GameClient::removeReceiveFilter(Live<IReceiveFilter>) {}
void GameClient::Request(Ref<NetMsgBase>, int, ReplyCallback, ErrorCallback, int) {}
Ref<GameClient::PacketsBase> GameClient::packets(int code, Ref<PacketsBase> (*make)()) {
  if (!packets_.has(code)) packets_.set(code, make());
  return packets_.get(code);
}

}  // namespace Kelvo
