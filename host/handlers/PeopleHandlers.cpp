/*
 * Serves the profiles of players and lets them register a license, change their photo and report
 * others. Profiles are looked up through the host, so they don't depend on the other player being
 * in the same field. Requests that change something work on the session's own character and, if it
 * is in a field, tell the field about it, since quests and the other players there depend on it.
 */
#include "host/fields/Field.h"
#include "host/Goals.h"
#include "host/Handlers.h"
#include "host/Host.h"
#include "host/people/Families.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/guild/GuildMessages.h"
#include "KelvoBattleLib/messages/people/ChatMessages.h"
#include "KelvoBattleLib/messages/people/ProfileMessages.h"
#include "KelvoBattleLib/messages/session/CharacterMessages.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/util/Uid.h"

// Information about players, and their photos.
namespace host {

static Ref<GetAvatarGuild::Result> getAvatarGuild(ClientSession& session, const GetAvatarGuild& request) {
  auto reply = make<GetAvatarGuild::Result>();
  reply->teamId = request.teamId;
  reply->avatar = avatarOf(session.host, request.teamId);
  // Without a field or a fighter in it, the avatar goes out as avatarOf built it.
  auto* unit = session.field ? session.field->hero(request.teamId) : nullptr;
  if (!reply->avatar || !unit) return reply;
  reply->avatar->level = unit->Level();  // server-controlled fighters adapt to the battle
  // Must follow the new level, or the hash would still belong to the old one.
  reply->avatar->RecalcHash();
  return reply;
}

static Ref<GetDetailTeamInfo::Result> getDetailTeamInfo(ClientSession& session, const GetDetailTeamInfo& request) {
  auto& host = session.host;
  // An id of 0 means that the player is searched by name.
  auto team = request.id ? characterOf(host, request.id) : characterOf(host, request.name);
  // Rankings can contain made-up characters, which characterOf doesn't find. After a failed search
  // by name, the id passed here is 0.
  if (!team) team = Rankings::madeUp(request.id);
  if (!team) throw Refusal("UnknownError");
  auto reply = make<GetDetailTeamInfo::Result>();
  reply->teamInfo = detailsOf(host, *team);
  return reply;
}

static Ref<RegisterLicense::Result> registerLicense(ClientSession& session, const RegisterLicense& request) {
  auto& team = *session.team;
  checkTextLength(request.address);
  auto reply = make<RegisterLicense::Result>();
  // Uses the last eight digits of the id, padded with zeros: 123 becomes KV-00000123, and
  // 1,234,567,890 becomes KV-34567890.
  reply->license = format("KV-{0:00000000}", team.Id() % 100'000'000);
  request.writeTo(*team.team, reply->license);
  Goals::count(team, AchievementTaskType::RegisterLicense);
  auto isAsked = [](const QuestInfo&, const QuestTask& task) { return task.type == QuestTaskType::RegisterLicense; };
  if (session.field) session.field->advanceQuests(team.Id(), isAsked);
  return reply;
}

// Returns the id for uploading a photo. Guild marks with small ids are built in.
static Ref<RegisterPhoto::Result> registerPhoto(ClientSession&, const RegisterPhoto&) {
  auto reply = make<RegisterPhoto::Result>();
  // Nothing is stored under the id yet. A character only gets it through setPhoto.
  reply->uid = Uid::genUnique();
  return reply;
}

// Notifies all players in the field. The first photo is free.
static Ref<SetPhoto::Notify> setPhoto(ClientSession& session, const SetPhoto& request) {
  auto reply = make<SetPhoto::Notify>();
  if (session.team->team->photoUid != 0) {
    auto& price = *Data::table<GameParameters>()->licenseChangeCost;
    // Checked before anything changes, so a player who can't pay keeps both the points and the old
    // photo.
    if (session.team->getPoint(price.paymentType) < price.price) throw Refusal("UnknownError");
    session.team->reducePoint(price.paymentType, price.price, reply->points);
  }
  session.team->team->photoUid = request.photoUid;
  reply->teamId = session.team->Id();
  reply->photoUid = request.photoUid;
  // The other players get a copy, because the reply to the sender carries the new points and the
  // index of the request, which don't concern them. The sender is left out of the broadcast, as
  // the reply already tells the news.
  auto others = make<SetPhoto::Notify>(*reply);
  others->reqPacketIdx = -1;
  others->points = empty;
  if (session.field) session.field->sendToAll(others, reply->teamId);
  return reply;
}

static void badUserReport(ClientSession& session, const BadUserReport& request) {
  // May be null for an unknown id. The report is logged all the same, with "nobody" as the name.
  auto reported = characterOf(session.host, request.badUserId);
  Logger::log(format("{0} ({1}) reports {2} ({3})", session.team->Name(), session.team->Id(),
                     reported ? reported->Name() : Text("nobody"), request.badUserId));
}

Handlers peopleHandlers() {
  return handlers<getAvatarGuild, getDetailTeamInfo, registerLicense, registerPhoto, setPhoto, badUserReport>();
}

}  // namespace host
