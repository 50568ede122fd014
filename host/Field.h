#pragma once
#include <functional>
#include <map>
#include <vector>

#include "host/Base.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/model/TeamInfo.h"

namespace host {

// One field with everybody who is in it. It needs no connection: what players have to hear goes to a function of
// theirs, and its time is that of the game's clock.
class Field {
 public:
  using Tell = std::function<void(const Ref<NetMsgResult>&)>;

  explicit Field(Ptr<const FieldData> data);
  ~Field();

  // His hero stands from here on. He knows those who are there from the snapshot.
  void enter(const Ref<TeamInfo>& team, Tell tell);
  void leave(uint64_t teamId);
  Monster* hero(uint64_t teamId) const;
  bool isEmpty() const { return players_.empty(); }

  const Ref<BattleParam>& param() const { return simulation_->param(); }
  BattleSimulation& simulation() const { return *simulation_; }
  Ref<BattleSnapshot> snapshot() const;
  void advance();

  void tellAll(const Ref<NetMsgResult>& message, uint64_t except = 0);

 private:
  struct Player {
    Ref<TeamInfo> team;
    Tell tell;
  };
  void listen();

  const Ptr<const FieldData> data_;
  Ref<BattleSimulation> simulation_;
  std::map<uint64_t, Player> players_;
  std::vector<Subscription> heard_;
};

}  // namespace host
