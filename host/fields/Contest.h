#pragma once
#include <vector>

#include "host/fields/Dungeon.h"

namespace host {

class Host;

// Players against each other, until one is left. Who goes away is out. The server's own people take the places that are
// free, as strong as the first player.
class Contest : public Dungeon {
 public:
  static inline double patience = 20;  // seconds that one waits for other players

  using Dungeon::Dungeon;
  void gather(Host& host, uint64_t battleId) override;  // all who are on their way there
  int flagOf(uint64_t teamId) const override;
  void onDied(const Monster& unit, const Monster* killer) override;
  void onGoing(uint64_t teamId) override;

 protected:
  struct Fighter {
    Ref<TeamInfo> team;
    bool isPerson = false;  // whom the server plays
    bool isOut = false;
    uint64_t killer = 0;
  };
  virtual size_t size() const = 0;
  virtual void describe() = 0;                          // the battle, for clients
  virtual void onOut(Fighter& fighter, int place) = 0;  // the first place is for who is left at the end
  virtual bool decide() = 0;                            // whether the first fighter has won
  int remaining() const;
  void putOut(Fighter& fighter);

  Host* host_ = nullptr;
  std::vector<Fighter> fighters_;
  bool isComplete_ = false;  // all have come

 private:
  bool isAwaited() override;
  std::optional<PosRot> placeFor(Monster& hero) const override;
  std::optional<bool> outcome() override;
  bool hasPlayers() const;
  void wake();

  int64_t awaitedUntil_ = 0;
  bool hasBegun_ = false;
};

// Two of them, for points.
class Duel final : public Contest {
 public:
  using Contest::Contest;
  void onGoing(uint64_t teamId) override;

 private:
  size_t size() const override { return 2; }
  void describe() override;
  void onOut(Fighter&, int) override {}
  bool decide() override;
  Ref<NetMsgResult> settle(TeamInfo&) override { return result_; }

  Ref<NetMsgResult> result_;
};

// Many, in a storm that closes in.
class Showdown final : public Contest {
 public:
  using Contest::Contest;

 private:
  size_t size() const override { return 5; }
  void describe() override;
  void onOut(Fighter& fighter, int place) override;
  bool decide() override;
  void onFighting() override;
  Ref<NetMsgResult> settle(TeamInfo&) override { return nullptr; }  // each has heard of his end

  int blows_ = -1;  // of the storm
};

}  // namespace host
