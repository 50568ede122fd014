/*
 * Adds up damage and sends the ranking to the whole field. The first change starts a timer in
 * add(), and advance(), which Dungeon calls in each frame, sends when it has run out.
 */
#include "host/fields/DamageBoard.h"

#include <algorithm>

#include "host/fields/Field.h"
#include "KelvoBattleLib/messages/arena/RankMessages.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "TovakCoreLib/time/GameTime.h"

namespace host {

void DamageBoard::add(uint64_t id, float damage) {
  constexpr float interval = 2;  // seconds
  ranking_.Add(id, damage);
  // Later hits don't postpone it: hits at 0 and 1.5 seconds go out together at 2.
  if (!sendAt_) sendAt_ = GameTime::getGameTick() + GameTime::secToTicks(interval);
}

void DamageBoard::advance() {
  if (!sendAt_ || GameTime::getGameTick() < sendAt_) return;
  sendAt_ = 0;
  auto news = make<DamageRanking>();
  news->elems = clone(ranking_.GetListToBroadcast(false));
  std::ranges::stable_sort(news->elems, std::greater(), [](auto& elem) { return elem->dmg; });
  for (int i = 0; i < news->elems.size(); ++i) news->elems[i]->rank = uint32_t(i) + 1;
  field_.sendToAll(news);
}

}  // namespace host
