#pragma once
#include <cmath>
#include <functional>
#include <map>
#include <vector>

#include "host/Quests.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/model/TeamInfo.h"

namespace KelvoBattleLib {
class Referee;
struct GuildJoinStateSchema;
}  // namespace KelvoBattleLib

namespace host {

class Dungeon;
class FieldNews;
class Gathering;
class Wildlife;

// Running field with everybody who is in it. It needs no connection: what players have to hear goes to a function of
// theirs, and its time is that of the game's clock. All of a field is in sight.
class Field {
 public:
  using Tell = std::function<void(const Ref<NetMsgResult>&)>;

  // Whoever leaves comes back to such a field. Everything else is over for him when he does.
  static bool isKept(const FieldData& field);

  explicit Field(Ptr<const FieldData> data);
  ~Field();

  // His hero and his pet stand here from now on, or still do if they are awaiting him. He knows those who are there
  // from the snapshot. `changed` is called when the field has changed his records by itself.
  void enter(
      const Ref<TeamInfo>& team, Tell tell, std::function<void()> changed = [] {}, uint64_t partyId = 0,
      const Ref<GuildJoinStateSchema>& guild = nullptr);
  void leave(uint64_t teamId);
  void await(uint64_t teamId, std::function<void()> changed);  // his link is lost: he may come back for a minute
  void expect(uint64_t teamId);  // he is on his way back, and has his records as they are now
  bool awaitsAnyone() const;
  void keep(uint64_t teamId);  // writes into his records where he is, and how well
  Monster* hero(uint64_t teamId) const;
  PosRot placeBeside(const PosRot& place, uint64_t teamId) const;  // or right there, when no other hero stands in it
  Ref<TeamInfo> team(uint64_t teamId) const;                       // none when he isn't here
  std::vector<uint64_t> players() const;                           // the ids of their characters

  uint64_t battleId = 0;  // of a dungeon
  float timeScale = 1;    // game seconds in one of the clock

  const FieldData& data() const { return *data_; }
  const Ref<BattleParam>& param() const { return simulation_->param(); }
  BattleSimulation& simulation() const { return *simulation_; }
  Ref<BattleSnapshot> snapshot() const;
  void advance();

  void tellAll(const Ref<NetMsgResult>& message, uint64_t except = 0);
  void tellChanged(uint64_t teamId, const Ref<NetMsgResult>& message);  // to him alone, when his records are safe
  void command(Ref<Cmd> cmd);                                           // now, and told to everybody
  void revive(uint64_t teamId, const Vector3& pos);
  void recallPet(uint64_t teamId);                     // the one that he has chosen, in place of any other
  void tellAnew(Monster& unit);                        // all that clients know of it
  void tellRecovered(const Monster& unit);             // by itself, not by a skill
  void renewHero(uint64_t teamId, bool heal = false);  // his records tell another level, or what else he wears
  void strike(Monster& unit, Monster& killer);         // dead
  bool advanceQuests(uint64_t teamId, TaskTest fits);  // and tells him; false when no task of his fits
  void setParty(uint64_t teamId, uint64_t partyId);    // 0 for none
  void setGuild(uint64_t teamId, const Ref<GuildJoinStateSchema>& guild);
  Gathering& gathering() const { return *gathering_; }
  Wildlife& wildlife() const { return *wildlife_; }
  Dungeon* dungeon() const { return dungeon_.get(); }  // none in an open field

  // Callbacks of the field's units.
  void onHit(Monster& attacker, Monster& target, float damage);
  void onDied(Monster& unit, Monster* killer);

 private:
  struct Player {
    Ref<TeamInfo> team;
    Tell tell;
    std::function<void()> changed;
    uint64_t partyId = 0;
    Ref<GuildJoinStateSchema> guild;
    float sinceFight = INFINITY;  // seconds; who comes has rested
    float sinceRest = 0;
    bool reviving = false;
    int64_t awaitedUntil = 0;               // game tick; 0 while his link stands
    std::vector<Ref<NetMsgResult>> missed;  // what has changed his records meanwhile
  };
  static Ref<MonsterInfo> heroInfo(const Player& player);
  void callPet(TeamInfo& team, Monster& master);
  void sendPetHome(uint64_t teamId);
  void rest(Player& player, Monster& hero, float seconds);
  void finishRevival(Player& player, Monster& hero);
  void tellLevel(const TeamInfo& team);
  void reward(Monster& dead);
  void give(Player& player, Monster& dead);

  const Ptr<const FieldData> data_;
  Ref<BattleSimulation> simulation_;
  std::unique_ptr<Referee> referee_;
  std::unique_ptr<FieldNews> news_;
  std::unique_ptr<Dungeon> dungeon_;
  std::unique_ptr<Wildlife> wildlife_;
  std::unique_ptr<Gathering> gathering_;
  std::map<uint64_t, Player> players_;
  std::map<uint64_t, std::map<uint64_t, float>> wounds_;  // of a monster, by the players who dealt them
  std::map<uint64_t, uint64_t> doomed_;                   // and by whose one punch
  int64_t lastTick_ = 0;
};

}  // namespace host
