#include "host/fields/Field.h"
#include "host/Goals.h"
#include "host/Handlers.h"
#include "host/Host.h"
#include "host/people/Families.h"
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

static Ref<GetAvatarGuild::Result> getAvatarGuild(Visitor& visitor, const GetAvatarGuild& request) {
  auto reply = make<GetAvatarGuild::Result>();
  reply->teamId = request.teamId;
  reply->avatar = avatarOf(visitor.host, request.teamId);
  return reply;
}

static Ref<GetDetailTeamInfo::Result> getDetailTeamInfo(Visitor& visitor, const GetDetailTeamInfo& request) {
  auto& host = visitor.host;
  auto* person = request.id ? host.people.find(request.id) : host.people.find(request.name);
  auto team = person       ? person->team
              : request.id ? host.accounts.character(request.id)
                           : host.accounts.character(request.name);
  if (!team) throw Refusal("UnknownError");
  auto reply = make<GetDetailTeamInfo::Result>();
  reply->teamInfo = detailsOf(*team, host.guilds.tieOf(team->Id()));
  *reply->teamInfo->avataFamilyStatus = familyStatusOf(host, team->Id());
  return reply;
}

static Ref<RegisterLicense::Result> registerLicense(Visitor& visitor, const RegisterLicense& request) {
  auto& team = *visitor.team;
  auto reply = make<RegisterLicense::Result>();
  reply->license = format("KV-{0:00000000}", team.Id() % 100'000'000);
  request.writeTo(*team.team, reply->license);
  Goals::count(team, AchievementTaskType::RegisterLicense);
  auto isAsked = [](const QuestInfo&, const QuestTask& task) { return task.type == QuestTaskType::RegisterLicense; };
  if (visitor.field) visitor.field->advanceQuests(team.Id(), isAsked);
  return reply;
}

// Returns the id for uploading a photo. Guild marks with small ids are built in.
static Ref<RegisterPhoto::Result> registerPhoto(Visitor&, const RegisterPhoto&) {
  auto reply = make<RegisterPhoto::Result>();
  reply->uid = Uid::genUnique();
  return reply;
}

// Notifies all players in the field. The first photo is free.
static Ref<SetPhoto::Notify> setPhoto(Visitor& visitor, const SetPhoto& request) {
  auto reply = make<SetPhoto::Notify>();
  if (visitor.team->team->photoUid != 0) {
    auto& price = *Data::table<GameParameters>()->licenseChangeCost;
    if (visitor.team->getPoint(price.paymentType) < price.price) throw Refusal("UnknownError");
    visitor.team->reducePoint(price.paymentType, price.price, reply->points);
  }
  visitor.team->team->photoUid = request.photoUid;
  reply->teamId = visitor.team->Id();
  reply->photoUid = request.photoUid;
  auto others = make<SetPhoto::Notify>(*reply);
  others->reqPacketIdx = -1;
  others->points = empty;
  if (visitor.field) visitor.field->tellAll(others, reply->teamId);
  return reply;
}

static void badUserReport(Visitor&, const BadUserReport& request) {
  Logger::log(format("{0} reports {1}", request.reporterId, request.badUserId));
}

Handlers peopleHandlers() {
  return handlers<getAvatarGuild, getDetailTeamInfo, registerLicense, registerPhoto, setPhoto, badUserReport>();
}

}  // namespace host
