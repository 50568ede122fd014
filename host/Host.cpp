#include "host/Host.h"

#include <algorithm>
#include <random>

#include "host/Characters.h"
#include "host/Events.h"
#include "host/fields/Contest.h"
#include "host/Goals.h"
#include "host/Sales.h"
#include "KelvoBattleLib/messages/session/SignInMessages.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace host {

static constexpr double frame = 0.05;

Host::Host(const HostOptions& options)
    : journal(options.folder),
      accounts(journal),
      books(journal),
      people(*this),
      parties(*this),
      guilds(*this),
      guildBattles(*this),
      unions(*this),
      rooms(*this),
      rankings(*this),
      timetable(*this),
      line(options.line),
      news(options.news),
      fullBags(options.fullBags),
      passedTutorials(options.passedTutorials),
      managers(options.managers) {
  auto greet = [this](Link& link) { return std::make_unique<Visitor>(*this, link); };
  loginPort = loop.listen(options.address, options.loginPort, greet);
  gameAddress = options.address + ':' + std::to_string(loop.listen(options.address, options.gamePort, greet));
  loop.post([this] { FieldData::unionChecker = &unions; });
  loop.every(frame, [this] { advance(); });
  loop.every(1, [this] {
    for (auto* visitor : std::vector(visitors)) {
      visitor->moveUpInLine();
      visitor->watchTime();
    }
    parties.tellStates();
    guildBattles.advance();
    timetable.tellChanges();
    for (auto* visitor : visitors) {
      if (!visitor->team) continue;
      Goals::turnDay(*visitor->team);
      Events::turnDay(*visitor);
    }
  });
  loop.every(60, [this] { countMinute(); });
  loop.every(10, [this] {
    for (auto* visitor : visitors) visitor->keep();
  });
}

// Returns an unpredictable random number.
static int64_t secret() {
  static std::random_device device;
  return int64_t(uint64_t(device()) << 31 | device()) + 1;
}

int64_t Host::issueTicket(uint64_t userNid) { return tickets_[userNid] = secret(); }

bool Host::takeTicket(uint64_t userNid, int64_t ticket) {
  auto found = tickets_.find(userNid);
  if (found == tickets_.end() || found->second != ticket) return false;
  tickets_.erase(found);
  return true;
}

int Host::newKey() { return int(secret() % 0x7fff'fffe) + 1; }

Visitor* Host::findPlayer(uint64_t userNid) const {
  auto found = std::ranges::find_if(visitors, [&](auto* one) { return one->isPlayer() && one->id() == userNid; });
  return found == visitors.end() ? nullptr : *found;
}

Visitor* Host::findTeam(uint64_t teamId) const {
  auto found = std::ranges::find_if(visitors, [&](auto* one) { return one->team && one->team->Id() == teamId; });
  return found == visitors.end() ? nullptr : *found;
}

void Host::tell(uint64_t teamId, const Ref<NetMsgResult>& news) const {
  if (auto* player = findTeam(teamId)) player->Send(news);
}

void Host::tellAll(const Ref<NetMsgResult>& news) const {
  for (auto* visitor : visitors)
    if (visitor->team) visitor->Send(news);
}

Field& Host::field(const Text& id, uint64_t battleId) {
  auto& field = fields_[battleId ? format("{0} of {1}", id, battleId) : id.str()];
  if (!field) {
    auto row = Data::row<FieldTable>(id);
    if (!row) throw Error("there is no field " + id.str());
    field = std::make_unique<Field>(row);
    field->battleId = battleId;
    field->timeScale = timeScale_;
    people.settle(*field);
    if (auto* dungeon = field->dungeon()) dungeon->gather(*this, battleId);
  }
  return *field;
}

Field* Host::fieldOf(uint64_t teamId) const {
  for (auto& [id, field] : fields_)
    if (field && field->team(teamId)) return field.get();
  return nullptr;
}

void Host::setTimeScale(float scale) {
  timeScale_ = scale;
  for (auto& [id, field] : fields_)
    if (field) field->timeScale = scale;
  auto news = make<ServerInfo>();
  news->Add("timescale", toText(scale));
  tellAll(news);
}

void Host::countMinute() {
  for (auto* visitor : visitors) {
    if (!visitor->team) continue;
    Goals::count(*visitor->team, AchievementTaskType::PlayTimeTotal);
    if (visitor->field && visitor->field->data().type == BattleType::NormalDungeon)
      Goals::count(*visitor->team, AchievementTaskType::NormalDungeonTime);
  }
}

void Host::tellGoals() {
  for (auto& deed : Goals::takeDeeds()) Events::count(*this, deed);
  for (auto& [teamId, news] : Goals::takeNews()) {
    auto* player = findTeam(teamId);
    if (!player) continue;
    save(*player->account);
    for (auto& message : news) player->Send(message);
  }
}

bool Host::save(const Account& account) {
  sendParcels();
  accounts.note(account);
  return books.save();
}

bool Host::sendParcels() {
  auto parcels = takeParcels();
  for (auto& [teamId, goods] : parcels) sendByMail(*this, teamId, goods);
  return !parcels.empty();
}

void Host::advance() {
  for (auto& [id, field] : fields_) {
    try {
      if (field) field->advance();
    } catch (...) {
      Logger::exception("in the field " + id);
    }
  }
  tellGoals();
  if (sendParcels()) books.save();
  std::erase_if(fields_, [this](auto& entry) {
    auto* field = entry.second.get();
    return !field || (!field->awaitsAnyone() && std::ranges::find(visitors, field, &Visitor::field) == visitors.end());
  });
}

}  // namespace host
