/*
 * Keeps a single list of cooldowns, which gathering extends through `AddCooltime` and each message
 * from the server replaces as a whole.
 */
#include "Kelvo/screens/items/gathering/HarvestManager.h"

#include "Kelvo/net/GameClient.h"
#include "KelvoBattleLib/model/progress/HarvestInfo.h"

namespace Kelvo {

void HarvestManager::init() {
  static const auto manager = std::make_unique<HarvestManager>();
  // The static manager survives a second call of `init`, so its old cooldowns must be dropped
  // here.
  manager->list_.clear();
  manager->listen();
  instance = *manager;
}

void HarvestManager::listen() {
  if (auto client = GameClient::Instance()) client->addReceiveFilter(*this);
}

bool HarvestManager::IsInCooltime(uint64_t npcUid) { return HarvestInfo::IsInCooltime(list_, npcUid); }
void HarvestManager::AddCooltime(uint64_t npcUid, float seconds) { HarvestInfo::AddCooltime(list_, npcUid, seconds); }

void HarvestManager::OnMsg(const Ref<NetMsgResult>& message) {
  auto news = message.as<HarvestCooltimesNotify>();
  if (!news) return;
  list_.clear();
  list_.addAll(news->cooltimes);
}

}  // namespace Kelvo
