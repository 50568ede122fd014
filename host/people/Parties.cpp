/*
 * Keeps the parties in a stored book and tells members what changes. Requests alter a party's
 * lists of members and guests, pass its id on to the character's unit where membership changes,
 * and then send the whole list anew. Once a second, sendStates sends the members' states and
 * withdraws invitations to guests who have gone offline. Separately, companions_ remembers the
 * dungeon list last sent to each player, so that it is repeated only after a change. A stored
 * party has at least one member, since remove deletes it with the last; reading members[0] relies
 * on this.
 */
#include "host/people/Parties.h"

#include "host/fields/Dungeon.h"
#include "host/Handlers.h"
#include "host/Host.h"
#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/people/PartyMessages.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/GuildParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/util/Uid.h"

namespace host {

struct PartyBook : Record {
  static constexpr const char* file = "parties";
  List<Ref<Party>> parties = empty;
  FIELDS(parties)
};

RECORDS(Party, PartyBook)

// --- membership

List<Ref<Party>>& Parties::all() const { return host_.books.open<PartyBook>().parties; }

// Looks at members only, so a character who is merely invited counts as being in no party. The
// first match is enough, because create and join turn away characters who already have a party.
Ref<Party> Parties::find(uint64_t teamId) const {
  return all().getIf([&](auto& party) { return party->members.contains(teamId); });
}
Ref<Party> Parties::ledBy(uint64_t teamId) const {
  auto party = find(teamId);
  return party && party->members[0] == teamId ? party : nullptr;
}
uint64_t Parties::idOf(uint64_t teamId) const {
  auto party = find(teamId);
  return party ? party->id : 0;
}

Ref<PartyMemberState> Parties::stateOf(uint64_t teamId) const {
  auto state = make<PartyMemberState>();
  state->teamId = teamId;
  auto* field = host_.fieldOf(teamId);
  auto* hero = field ? field->hero(teamId) : nullptr;
  auto* bot = host_.bots.find(teamId);
  // A player whose client loads a field has no hero, but is online.
  state->setOnline(isOnline(host_, teamId));
  // A bot without a unit is described from its saved record, with full HP and MP as ratios of 1.
  if (!hero && bot) {  // no player is in its field
    state->level = uint8_t(bot->team->level());
    state->setHp(1);
    state->setMp(1);
    state->fieldId = bot->team->team->savedFieldId;
    state->channelNumber = 0;
  }
  // For a player who is still loading, only the id and the online flag have been set. The field id
  // keeps its default, by which a receiver can tell that he is between fields.
  if (!hero) return state;
  state->level = uint8_t(hero->Level());
  state->setHp(hero->getCurHpRatio());
  state->setMp(hero->getCurMpRatio());
  auto effects = hero->hasState();
  state->buffs = effects.buff;
  state->debuffs = effects.debuff;
  state->setFlagHolder(effects.flagHolder);
  state->battleStateId = field->param()->id;
  state->fieldId = field->data().id;
  state->channelNumber = host_.channels.get(teamId);
  state->setPosition(hero->getPos());
  return state;
}

// --- notifications

void Parties::send(const Party& party, const Ref<NetMsgResult>& news) const {
  for (auto member : party.members) host_.send(member, news);
}

static Ref<PartyMember> memberOf(uint64_t teamId, Ref<PartyMemberState> state) {
  auto member = make<PartyMember>();
  member->teamId = teamId;
  member->state = std::move(state);
  return member;
}

void Parties::sendMembers(const Party& party) const {
  auto news = make<PartyStateNotify>();
  news->members = empty;
  for (auto member : party.members) news->members.add(memberOf(member, stateOf(member)));
  // A null state distinguishes guests from members in the same list.
  for (auto guest : party.invited) news->members.add(memberOf(guest, nullptr));
  send(party, news);
}

static Ref<PartyMemberStateNotify> newsOf(PartyType type, const Ref<PartyMemberState>& state) {
  auto news = make<PartyMemberStateNotify>();
  news->partyType = type;
  news->teamId = state->teamId;
  news->state = state;
  return news;
}

void Parties::sendStates() {
  for (auto& party : all()) {
    for (auto member : party->members) send(*party, newsOf(PartyType::Field, stateOf(member)));
    // Iterates over a copy, since decline removes the guest from party->invited.
    for (auto guest : List(party->invited))
      if (!isOnline(host_, guest)) decline(guest, party->id);  // nobody would answer
  }
  for (auto* session : host_.sessions)
    if (session->team) sendCompanions(session->team->Id());
}

// Starts with all players of the dungeon's field and drops those on another side. In a PK area,
// players outside the character's own party go too, so somebody without a party is left alone
// there and gets an empty result.
std::vector<uint64_t> Parties::companionsOf(uint64_t teamId) const {
  auto* field = host_.fieldOf(teamId);
  auto* dungeon = field ? field->dungeon() : nullptr;
  if (!dungeon) return {};
  auto players = field->players();
  auto party = idOf(teamId);
  bool isPk = field->data().isPKArea();  // only the player's own party is on the same side
  std::erase_if(players, [&](auto id) {
    return dungeon->flagOf(id) != dungeon->flagOf(teamId) || (isPk && id != teamId && (!party || idOf(id) != party));
  });
  return players.size() > 1 ? players : std::vector<uint64_t>();
}

// Sends the member list only when it has changed, since clients switch to it, and otherwise the state of each member.
void Parties::sendCompanions(uint64_t teamId) {
  auto now = companionsOf(teamId);
  if (now.empty()) return endCompanions(teamId);
  // Stores the new list and compares the previous one with it in one step. The comparison includes
  // the order, so the same players in another order count as a change.
  if (std::exchange(companions_[teamId], now) == now) {
    for (auto id : now) host_.send(teamId, newsOf(PartyType::Dungeon, stateOf(id)));
    return;
  }
  auto news = make<PartyStateNotify>();
  news->partyType = PartyType::Dungeon;
  news->members = empty;
  for (auto id : now) news->members.add(memberOf(id, stateOf(id)));
  host_.send(teamId, news);
}

void Parties::endCompanions(uint64_t teamId) {
  // The exchange forgets the list, so a second call sends nothing. The notice names the player
  // himself, because it is his own view of the temporary party that ends.
  if (std::exchange(companions_[teamId], {}).empty()) return;
  auto news = make<PartyMemberLeaveNotify>();
  news->partyType = PartyType::Dungeon;
  news->teamId = teamId;
  host_.send(teamId, news);
}

void Parties::updateHeroParty(uint64_t teamId) const {
  if (auto* field = host_.fieldOf(teamId)) field->setParty(teamId, idOf(teamId));
}

// Forgetting the companions first makes the next sendStates send their full list instead of single
// states, which a client without the list couldn't place. It must happen for players without a
// party too, hence before the early return.
void Parties::onReady(uint64_t teamId) {
  // The player comes from another field, or the client has reconnected and no longer has the list.
  endCompanions(teamId);
  auto party = find(teamId);
  if (!party) return;
  updateHeroParty(teamId);
  sendMembers(*party);
}

// --- inviting and joining

void Parties::create(uint64_t leader) {
  if (find(leader)) return;
  auto& party = all().add(make<Party>());
  party->id = Uid::genUnique();
  party->members.add(leader);
  updateHeroParty(leader);
  sendMembers(*party);
}

void Parties::invite(uint64_t leader, uint64_t teamId) {
  if (!isOnline(host_, teamId)) throw Refusal("party.offline");
  auto party = ledBy(leader), taken = find(teamId);
  // Also thrown if the inviting player leads no party, since party is then null and differs from
  // the guest's.
  if (taken && taken != party) throw Refusal("party.taken");
  // Guests count towards the limit, so the party can't become too large even if all of them
  // accept. These cases end without a message.
  if (!party || taken || party->invited.contains(teamId) ||
      party->members.size() + party->invited.size() >= Data::table<GameParameters>()->party->maxPartyNum)
    return;
  // The leader hears at once that the guest's options rule out invitations. The guest is neither
  // listed nor asked.
  if (!allows(host_, teamId, &OptionSchema::allowInvite)) return notifyDeclined(leader, teamId, true);
  party->invited.add(teamId);
  sendMembers(*party);
  auto call = make<PartyInvite::Notify>();
  call->partyId = party->id;
  call->invitor = leader;
  if (auto team = host_.accounts.character(leader)) call->invitorName = team->Name();
  call->invitationChannelNumber = host_.channels.get(leader);
  host_.send(teamId, call);
  // The callback keeps the party's id instead of the Ref, since the party may be gone when the bot
  // answers. Both join and decline look it up again and check the invitation.
  if (auto* bot = host_.bots.find(teamId))
    host_.bots.decide(*bot, [this, teamId, id = party->id](bool agrees) {
      if (agrees)
        join(teamId, id);
      else
        decline(teamId, id);
    });
}

void Parties::cancel(uint64_t leader, uint64_t teamId) {
  auto party = ledBy(leader);
  if (!party || !party->invited.remove(teamId)) return;
  auto news = make<PartyInviteCancel::Notify>();
  news->partyId = party->id;
  host_.send(teamId, news);
  sendMembers(*party);
}

bool Parties::join(uint64_t teamId, uint64_t partyId) {
  auto party = all().getIf([&](auto& one) { return one->id == partyId; });
  // The removal comes last, so that an invitation is used up only if the other checks have passed.
  // It also makes a second answer to the same invitation fail.
  if (!party || find(teamId) || !party->invited.remove(teamId)) return false;
  party->members.add(teamId);
  updateHeroParty(teamId);
  sendMembers(*party);
  return true;
}

void Parties::decline(uint64_t teamId, uint64_t partyId) {
  auto party = all().getIf([&](auto& one) { return one->id == partyId; });
  if (!party || !party->invited.remove(teamId)) return;
  notifyDeclined(party->members[0], teamId, false);
  sendMembers(*party);
}

void Parties::notifyDeclined(uint64_t leader, uint64_t teamId, bool byOption) const {
  auto news = make<PartyInviteRejectUser::Notify>();
  news->byOption = byOption;
  if (auto team = characterOf(host_, teamId)) news->targetName = team->Name();
  host_.send(leader, news);
}

// --- leaving

void Parties::remove(Party& party, uint64_t teamId) {
  // Sent before the member is taken out, so that he receives the notice as well.
  auto news = make<PartyMemberLeaveNotify>();
  news->teamId = teamId;
  send(party, news);
  bool wasLeader = party.members[0] == teamId;
  party.members.remove(teamId);
  // With the members A, B and C, where A leads and B is offline, A's leaving gives B, C; C is
  // found at place 1 and swapped to the front. Place 0 needs no swap, and with -1 nobody is online
  // and the order stays.
  if (int next = party.members.indexIf([this](auto id) { return isOnline(host_, id); }); wasLeader && next > 0)
    std::swap(party.members[0], party.members[next]);  // somebody who is offline couldn't invite anybody
  // Has to follow the removal, so that idOf returns 0 and the unit loses its party.
  updateHeroParty(teamId);
  if (!party.members.isEmpty()) return sendMembers(party);
  for (auto guest : party.invited) {
    auto over = make<PartyInviteCancel::Notify>();
    over->partyId = party.id;
    host_.send(guest, over);
  }
  // Drops the book's reference to the party. Callers hold a Ref of their own, which keeps the
  // object alive until remove returns.
  all().removeIf([&](auto& one) { return one.get() == &party; });
}

void Parties::leave(uint64_t teamId) {
  if (auto party = find(teamId)) remove(*party, teamId);
}

void Parties::ban(uint64_t leader, uint64_t teamId) {
  auto party = ledBy(leader);
  if (!party || teamId == leader || !party->members.contains(teamId)) return;
  remove(*party, teamId);
  host_.tell(teamId, "You have been removed from the party.");
}

void Parties::setMaster(uint64_t leader, uint64_t teamId) {
  auto party = ledBy(leader);
  int place = party ? party->members.indexIf([&](auto id) { return id == teamId; }) : -1;
  // Covers three cases: the caller leads no party or the other isn't a member (-1), or he already
  // leads it (0).
  if (place <= 0) return;
  std::swap(party->members[0], party->members[place]);
  sendMembers(*party);
}

}  // namespace host
