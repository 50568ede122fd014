#pragma once
#include "KelvoBattleLib/battle/units/DamageRank.h"
#include "KelvoBattleLib/messages/Message.h"

// Rankings, and kills of players by players in the open world.
namespace KelvoBattleLib {

struct AvatarGuildSchema;
struct RankSchema;

ENUM(RankType, Level, BattlePower, InfTower, Arena, ShowDownSingle, JobLevel);

struct Rank_GetInfo : Request<1230> {
  RankType rankType{};
  FIELDS(named("rankSid", rankType))

  struct Result : Reply<1232> {
    uint32_t myRanking = 0;
    float myRankPoint = 0;
    List<Ref<RankSchema>> topRanks;
    FIELDS(myRanking, myRankPoint, topRanks)
  };
};

// Damage of each player in the current battle.
struct DamageRanking : Push<1345> {
  List<Ref<DamageRank::Elem>> elems;
  FIELDS(elems)
};

struct PvpStateNotify : Push<1417> {
  Ref<AvatarGuildSchema> killer;
  Ref<AvatarGuildSchema> victim;
  FIELDS(killer, victim)
};

// Sets whether the character attacks other players.
struct SetPKState : Request<1264> {
  bool pkState = false;
  FIELDS(pkState)
};

}  // namespace KelvoBattleLib
