/*
 * Lets players roll for loot. offer() opens a die and announces it, roll() adds one value per
 * player, and advance() hands the loot out once the time is up. Several dice can be open at once,
 * each with its own end, and Dungeon::finish() waits until none is left.
 */
#include "host/fields/Dice.h"

#include <algorithm>

#include "host/Characters.h"
#include "host/fields/Field.h"
#include "KelvoBattleLib/messages/dungeons/DungeonMessages.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/random/MersenneTwister.h"
#include "TovakCoreLib/time/GameTime.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

namespace host {

bool Dice::Die::hasRolled(uint64_t teamId) const {
  return std::ranges::find(rolls, teamId, &Roll::teamId) != rolls.end();
}

void Dice::offer(const Ref<RewardInfo>& loot) {
  constexpr int rollingTime = 15;  // seconds
  auto& die = open_.emplace_back(Die{.id = Uid::genUnique(), .loot = loot});
  die.endsAt = GameTime::getGameTick() + GameTime::secToTicks(rollingTime);
  auto news = make<DiceStartNotify>();
  news->diceId = die.id;
  news->reward = loot;
  news->endTime = TimeUtil::GetCurrentUSec() + rollingTime;
  die.news = news;
  field_.sendToAll(news);
}

void Dice::sendOpenRolls(uint64_t teamId) {
  for (auto& die : open_)
    if (!die.hasRolled(teamId)) field_.saveAndSend(teamId, die.news);
}

void Dice::roll(uint64_t teamId, uint64_t diceId) {
  auto die = std::ranges::find(open_, diceId, &Die::id);
  auto team = field_.team(teamId);
  // Ignores late rolls for a closed die, teams that have left and second attempts.
  if (die == open_.end() || !team || die->hasRolled(teamId)) return;
  auto news = make<DiceRollReq::Result>();
  news->diceId = diceId;
  news->teamName = team->Name();
  news->diceVal = MersenneTwister::Range(1, 101);
  field_.sendToAll(news);
  die->rolls.push_back({teamId, news->diceVal});
  constexpr float look = 1;  // seconds to show the last roll
  // Once all players have rolled, there is no need to wait longer. The minimum keeps an earlier
  // end: with 0.4 seconds left, it stays at 0.4.
  if (die->rolls.size() >= field_.players().size())
    die->endsAt = std::min(die->endsAt, GameTime::getGameTick() + GameTime::secToTicks(look));
}

void Dice::advance() {
  // One time for both steps, so that exactly the dice given out are removed.
  int64_t now = GameTime::getGameTick();
  for (auto& die : open_)
    if (now >= die.endsAt) give(die);
  std::erase_if(open_, [=](auto& die) { return now >= die.endsAt; });
}

void Dice::give(Die& die) {
  // Must come before the search for the best roll, or a player who has left could win.
  std::erase_if(die.rolls, [&](auto& roll) { return !field_.team(roll.teamId); });
  // Returns the first of equal values: of 70, 95 and 95, the second roll wins.
  auto best = std::ranges::max_element(die.rolls, {}, &Die::Roll::value);
  auto winner = best == die.rolls.end() ? nullptr : field_.team(best->teamId);
  if (winner) takeReward(*winner, die.loot, BattleRewardMailSender{field_.data().id});
  auto news = make<DiceResultNotify>();
  news->diceId = die.id;
  // 0 tells the clients that nobody gets the loot.
  news->teamId = winner ? winner->Id() : 0;
  news->reward = die.loot;
  if (winner) field_.saveAndSend(winner->Id(), news);
  field_.sendToAll(news, news->teamId);
}

}  // namespace host
