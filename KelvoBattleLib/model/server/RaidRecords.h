#pragma once
#include "KelvoBattleLib/Base.h"

// A raid in which players earn points. Only servers store it.
namespace KelvoBattleLib {

struct RaidParticipantSchema : Object {
  Text teamName;
  int score = 0;
  bool rewardCompleted = false;
  int battleRemainCount = 0;

  // Returns a negative value if a ranks above b, and a positive one if it ranks below.
  static int comparison(const RaidParticipantSchema& a, const RaidParticipantSchema& b) {
    return (a.score < b.score) - (a.score > b.score);
  }
};

struct RaidSchema : Object {
  Text Id;
  int raidType = 0;
  Text creator;
  int64_t clearLimitTime = 0;
  List<Ref<RaidParticipantSchema>> participants = empty;
  int totalPoint = 0;
  int totalDamage = 0;
  int shield1 = 0, shield2 = 0, shield3 = 0, shield4 = 0, shield5 = 0;
  int maxNumParticipants = 0;
  int decEnergyAmount = 0;
  int battleLimitCount = 0;

  // Shield indices start at 0.
  int getShield(int idx) const {
    auto shield = shieldAt(idx);
    return shield ? this->*shield : 0;
  }
  void setShield(int idx, int amt) {
    if (auto shield = shieldAt(idx)) this->*shield = amt;
  }
  Ref<RaidParticipantSchema> find(const Text& teamName) const {
    return participants.getIf([&](auto& participant) { return participant->teamName == teamName; });
  }

 private:
  static int RaidSchema::* shieldAt(int idx) {
    static constexpr int RaidSchema::* shields[] = {&RaidSchema::shield1, &RaidSchema::shield2, &RaidSchema::shield3,
                                                    &RaidSchema::shield4, &RaidSchema::shield5};
    return idx >= 0 && idx < 5 ? shields[idx] : nullptr;
  }
};

struct RaidGuildRankInfo {
  int rank = 0;
  Text guildName;
  int totalPoint = 0;
  int totalDamage = 0;
};
struct RaidMemberRankInfo {
  int rank = 0;
  Text teamName;
  int point = 0;
  int battleCount = 0;
};
struct GuildRankInfo {
  Text guildName;
  int score = 0;
};

}  // namespace KelvoBattleLib
