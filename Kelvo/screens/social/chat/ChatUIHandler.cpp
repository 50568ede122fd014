#include "Kelvo/screens/social/chat/ChatUIHandler.h"

#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/screens/social/chat/ChatClient.h"
#include "KelvoBattleLib/tables/content/SocialTables.h"
#include "KelvoBattleLib/tables/Data.h"

namespace Kelvo {

static Live<Combatant> playerHere(uint64_t teamId) {
  return WorldProxy::instance ? WorldProxy::instance->findPlayerByTeamId(teamId) : nullptr;
}
// The balloon of a hidden player would seem to belong to somebody else.
static Live<Combatant> visiblePlayer(uint64_t teamId) {
  auto player = playerHere(teamId);
  return player && player->IsPlayerActive() ? player : nullptr;
}

void ChatUIHandler::onWake() {
  if (!ChatClient::Instance) return;
  ChatClient::Instance->OnChat.add(*this, &ChatUIHandler::OnChat);
  ChatClient::Instance->OnEmotion.add(*this, &ChatUIHandler::OnEmotion);
}

void ChatUIHandler::OnChat(const Ref<ChatLog>& log) {
  if (log->senderId == 0 || log->isSystemMsg || log->msg.isEmpty()) return;
  // The player's whispers aren't shown above him if the receiver is somewhere else.
  if (log->type == ChatType::Whisper && log->IsMyMsg() && !playerHere(log->receiver)) return;
  if (auto speaker = visiblePlayer(log->senderId)) speaker->SetChat(log->msg);
}

void ChatUIHandler::OnEmotion(uint64_t userId, const Text& emotionId) {
  if (auto player = visiblePlayer(userId)) player->showEmotion(Data::row<EmotionTable>(emotionId));
}

}  // namespace Kelvo
