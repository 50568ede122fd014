/*
 * Copies server messages about castles, guild PvP, the field guide and other characters into the
 * DataStore. The handlers that raise an event store the new phase and its end first, so listeners
 * already find the new state in the store.
 */
#include "Kelvo/core/data/DataStoreHandlers.h"
#include "KelvoBattleLib/messages/guild/GuildBattleMessages.h"
#include "KelvoBattleLib/messages/quests/FieldGuideMessages.h"
#include "KelvoBattleLib/messages/session/CharacterMessages.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo::DataStoreHandlers {

// The event is raised once per castle, with the phases before and after the message. Without
// castles the phase changes but no event is raised. While one castle is reported, those after it
// in the list still have their old state.
static void onCastles(DataStore& store, CastleStateNotify& message) {
  auto before = std::exchange(store.castleBattlePhase, message.phase);
  store.castleBattlePhaseEndSec = message.phaseEndSec;
  for (auto& castle : message.castles) {
    store.putCastle(castle);
    store.CastleStateChanged.raise(before, message.phase, castle);
  }
}

static void onGuildPvP(DataStore& store, GuildPvPStateNotify& message) {
  Logger::log(format("onGuildPvPState {0}", message.phase));
  store.guildPvPPhase = message.phase;
  store.guildPvPPhaseEndSec = message.phaseEndSec;
  store.guildPvPSeason = message.season;
  store.GuildPvPStateChanged.raise(message.phase);
}

static void onFieldguide(DataStore& store, FieldguideStateNotify& message) {
  Logger::log(format("onFieldguideState {0}", message.phase));
  store.fieldguidePhase = message.phase;
  store.fieldguidePhaseEndSec = message.phaseEndSec;
  store.FieldguideStateChanged.raise(message.phase);
}

// A result without a team leaves the store as it is.
static void onOtherChar(DataStore& store, GetDetailTeamInfo::Result& message) {
  if (message.teamInfo) store.putOtherChar(message.teamInfo);
}

MessageHandlers seasonHandlers() { return messageHandlers<onCastles, onGuildPvP, onFieldguide, onOtherChar>(); }

}  // namespace Kelvo::DataStoreHandlers
