#include "host/Field.h"
#include "host/Handlers.h"
#include "host/Host.h"
#include "KelvoBattleLib/messages/guild/GuildMessages.h"
#include "KelvoBattleLib/messages/people/ProfileMessages.h"
#include "KelvoBattleLib/messages/session/CharacterMessages.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"

// What players can know of each other.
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
  return reply;
}

// Everybody in the field hears of it.
static Ref<SetPhoto::Notify> setPhoto(Visitor& visitor, const SetPhoto& request) {
  visitor.team->team->photoUid = request.photoUid;
  auto reply = make<SetPhoto::Notify>();
  reply->teamId = visitor.team->Id();
  reply->photoUid = request.photoUid;
  auto others = make<SetPhoto::Notify>(*reply);
  others->reqPacketIdx = -1;
  if (visitor.field) visitor.field->tellAll(others, reply->teamId);
  return reply;
}

Handlers peopleHandlers() { return handlers<getAvatarGuild, getDetailTeamInfo, setPhoto>(); }

}  // namespace host
