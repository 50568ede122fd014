/*
 * Checks how states are added, removed, counted and serialized, and what they do to their unit.
 * The fixture starts a world for the server or a client, adds a hero and logs additions and
 * removals as a short text, which most tests compare. skillState() numbers its skills from 1 in
 * order of creation and uses the number as uid, so the log shows which state was meant. Tests that
 * compare several cases call restart() to begin with a fresh hero.
 */
#include "KelvoBattleLib/battle/units/StateManager.h"

#include "KelvoBattleLib/battle/BattleChecks.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/items/ItemSkillTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/units/MonsterStateTable.h"

namespace KelvoBattleLib {
namespace {

using enum MonsterStateType;
using Event = MonsterStateEventType;

class UnitStates : public WithBattle {
 protected:
  // The table has to be there before the world starts and states look up their rows.
  UnitStates() {
    put<MonsterStateTable>("Stun,,true,true,true,true\nSlow,icons/slow,true\nBerserker,,true\nFlagHolder,,true\n");
    restart(Authority::Server);
  }
  // A new world has its own events and units, so the log must subscribe again and "hero" must be
  // replaced. Pointers to earlier units are stale afterwards.
  void restart(Authority side) {
    start(side);
    subscription_ = world->events.addEventCallback(log_);
    hero = &add("Crusader");
  }
  // Returns the changes since the last call: "+1 -1 " if state 1 was added and removed. States that were removed
  // together are one word.
  std::string takeLog() { return std::exchange(log_.text, {}); }

  // State of a new skill that no other state uses.
  template <class Edit>
  AbnormalStateInfo skillState(MonsterStateType type, float keepTime, Edit edit) {
    auto row = make<SkillData>();
    row->raceType = RaceType("Wolf");
    row->skillType = ++lastSkill_;
    row->skillicon = TexturePath("icons/wolf.png");
    row->oper1 = make<SkillOperation>();
    auto oper = make<SkillAbnormalStateOpData>();
    oper->abnormalStateType2 = type;
    // The edit runs before the row enters the table, so states see the finished operation.
    edit(*oper);
    row->oper1->abnormalStateOp = oper;
    table<SkillTable>()->Add(row);
    AbnormalStateInfo info;
    // The uid equals the skill type, so the third skill of a test appears as 3 in the log.
    info.uid = uint64_t(lastSkill_);
    info.skillData = table<SkillTable>()->GetSkillByLevel(row->GetId(), 2);
    info.skillOperation = info.skillData->oper1;
    info.keepTime = keepTime;
    return info;
  }
  AbnormalStateInfo skillState(MonsterStateType type, float keepTime = 10) {
    return skillState(type, keepTime, [](auto&) {});
  }
  static Ref<const SkillBuffUnit> unit(MonsterAbilityType type, float points) {
    return make<SkillBuffUnit>(type, Amount::Point(points));
  }

  Monster* hero = nullptr;

 private:
  struct StateLog : IWorldEventCallback {
    std::string text;
    void onMonsterStateAdd(Monster&, MonsterState& added) override { text += "+" + std::to_string(added.id()) + " "; }
    void onMonsterStateRemove(Monster&, const List<Ref<MonsterState>>& removed) override {
      for (auto& state : removed) text += "-" + std::to_string(state->id());
      text += " ";
    }
  } log_;
  // Declared after the log and therefore destroyed before it, so the events don't keep a callback
  // that is gone.
  Subscription subscription_;
  int lastSkill_ = 0;
};

// Each case starts with the stun of 2 seconds, which is why each log begins with "+1". The two
// expected texts differ where time decides, since just the server ends states by time. The numbers
// are 1 for the stun, 2 for the buff, 3 for the counted, 4 for the shielded and 5 for the endless
// state.
TEST_F(UnitStates, AreAddedAndRemovedForTheRightReasons) {
  auto stun = skillState(Stun, 2), buff = skillState(None);
  auto again = stun;
  // Same skill as the stun but another uid, to show that the skill decides what is replaced.
  again.uid = 9;
  auto counted = skillState(None, 10, [](auto& oper) {
    oper.eventType = Event::OnAttack;
    // Two attacks end this state; other events don't count.
    oper.eventCount = 2;
  });
  auto shielded = skillState(None), endless = skillState(Slow, -1);
  const struct {
    const char* what;
    std::function<void(StateManager&)> act;
    const char *server, *client;
  } cases[] = {
      {"another skill stacks", [&](auto& states) { states.addSkillState(buff); }, "+1 +2 ", "+1 +2 "},
      {"the same skill renews", [&](auto& states) { states.addSkillState(again); }, "+1 -1 +9 ", "+1 -1 +9 "},
      {"half of the time taken", [](auto& states) { states.reduceDebuffTime(0.5f); }, "+1 ", "+1 "},
      {"all of the time taken", [](auto& states) { states.removeAbnormal(1); }, "+1 -1 ", "+1 -1 "},
      {"time runs", [](auto& states) { states.updateTime(1.5f); }, "+1 ", "+1 "},
      {"time runs out",
       [](auto& states) {
         states.updateTime(2);
         states.updateTime(1);
       },
       "+1 -1 ", "+1 "},
      {"removed by the server",
       [](auto& states) {
         // A client still holds the expired stun here, so removing it by uid works there too. The
         // unknown uid 77 is ignored.
         states.updateTime(2);
         states.removeStates(List<uint64_t>{1, 77});
       },
       "+1 -1 ", "+1 -1 "},
      {"events are used up",
       [&](auto& states) {
         states.addSkillState(counted);
         for (auto event : {Event::OnAttack, Event::OnBeAttacked, Event::OnAttack}) {
           // Both states are still there before the third event, so neither the first attack nor
           // being attacked has ended the counted one.
           EXPECT_EQ(states.getAllState().size(), 2);
           states.updateEvent(event, hero);
         }
       },
       "+1 +3 -3 ", "+1 +3 -3 "},
      {"a broken shield, after time",
       [&](auto& states) {
         shielded.shield = make<MonsterShield>(ShieldType::All, 5.f);
         states.addSkillState(shielded);
         states.updateTime(0.1f);
         // The state shares this shield, so it notices the change at its next update.
         shielded.shield->hp = 0;
         states.updateTime(0.1f);
       },
       "+1 +4 -4 ", "+1 +4 "},
      {"a broken shield, after an event",
       [&](auto& states) {
         // Without any HP from the start, the shield ends its state at the first event, even
         // though the event has nothing to do with it.
         shielded.shield = make<MonsterShield>(ShieldType::All, 0.f);
         states.addSkillState(shielded);
         states.updateEvent(Event::OnAttack, hero);
       },
       "+1 +4 -4 ", "+1 +4 -4 "},
      {"unlimited time",
       [&](auto& states) {
         // On a client the expired stun survives as well: its time is below 0, so
         // reduceDebuffTime() skips it like an endless one.
         states.addSkillState(endless);
         states.updateTime(1e6f);
         states.reduceDebuffTime(1);
       },
       "+1 +5 -1 ", "+1 +5 "},
      {"nothing to remove",
       [](auto& states) {
         // Each call misses for one reason: no such type, another skill, another race, a stun that
         // comes from a skill and not a legacy state, and no shield.
         states.removeState(Slow);
         states.removeStates(RaceType("Wolf"), 2);
         states.removeStates(RaceType("Crusader"), 1);
         states.removeLegacyStates(Stun);
         states.removeAllShields();
       },
       "+1 ", "+1 "},
  };
  for (auto side : {Authority::Server, Authority::Client})
    for (auto& c : cases) {
      restart(side);
      hero->states.addSkillState(stun);
      c.act(hero->states);
      EXPECT_EQ(takeLog(), side == Authority::Server ? c.server : c.client) << c.what << ' ' << nameOf(side);
    }
}

// Each unit gets five states: 1 is good and cast by unit 50, 2 is bad, 3 belongs to a skill that
// starts with the battle, 4 is a legacy state and 5 comes from an item. The text of a case names
// those that its call removes.
TEST_F(UnitStates, AreRemovedByKind) {
  put<ItemSkillTable>("7,1,,,,10,true\n");
  auto good = skillState(None, 10, [](auto& oper) { oper.isGood = true; }), bad = skillState(Stun);
  good.caster = 50;
  auto innate = skillState(None, -1);
  // This trigger makes the state static: it isn't taken as a bad one, but removeAllAbnormalState()
  // still removes it.
  asMutable(Ptr(innate.skillData.get())).triggerType = MonsterSkillTriggerType::OnBattleStarted;
  const std::pair<const char*, std::function<void(StateManager&)>> cases[] = {
      {"-1 ", [](auto& states) { states.removeGoodBufs(); }},
      {"-2 ", [](auto& states) { states.removeBadBufs(); }},
      {"-1 ", [](auto& states) { states.removeStateByCaster(50); }},
      {"-2-3 ", [](auto& states) { states.removeStateByCaster(0); }},
      {"-2-4 ", [](auto& states) { states.removeState(Stun); }},
      {"-4 ", [](auto& states) { states.removeLegacyStates(Stun); }},
      {"-4 ", [](auto& states) { states.removeAllShields(); }},
      {"-1-2-3-4 ", [](auto& states) { states.removeAllAbnormalState(); }},
      {"-5 +6 ", [](auto& states) { states.addItemSkillState(6, *Data::row<ItemSkillTable>(7), 1); }},
  };
  for (auto& [gone, act] : cases) {
    restart(Authority::Server);
    for (auto* info : {&good, &bad, &innate}) hero->states.addSkillState(*info);
    // The shield has no HP left but still counts for removeAllShields().
    hero->addLegacyState({.uid = 4, .type = Stun, .shield = make<MonsterShield>(ShieldType::Magic, 0.f)});
    // This item state is permanent, so neither removeGoodBufs() nor removeAllAbnormalState() takes
    // it. Another item state with the same buff type does replace it.
    EXPECT_EQ(hero->states.addItemSkillState(5, *Data::row<ItemSkillTable>(7), 10), 5u);
    EXPECT_EQ(takeLog(), "+1 +2 +3 +4 +5 ");
    EXPECT_TRUE(hero->states.hasBadState());
    act(hero->states);
    EXPECT_EQ(takeLog(), gone);
  }
}

// The same kinds of removal, but reached through the result of an operation. The expected text
// lists uid and remaining time of the states that are left.
TEST_F(UnitStates, AreTakenBySpecialEffects) {
  auto bad = skillState(Stun), good = skillState(None, 10, [](auto& oper) { oper.isGood = true; });
  auto innate = skillState(None, -1);
  asMutable(Ptr(innate.skillData.get())).triggerType = MonsterSkillTriggerType::OnBattleStarted;
  const struct {
    SpecialEffectType type;
    float arg;
    const char* left;
  } cases[] = {
      {SpecialEffectType::RemoveGoodBufs, 0, "1:6 3:-1 "},          {SpecialEffectType::RemoveBadBufs, 0, "2:6 3:-1 "},
      {SpecialEffectType::ReduceDebuffTime, 0.5f, "1:1 2:6 3:-1 "},  // by half of the whole time
      {SpecialEffectType::ReduceDebuffTime, 0.6f, "2:6 3:-1 "},     {SpecialEffectType::RemoveAbnormal, 1, "2:6 3:-1 "},
  };
  for (auto& c : cases) {
    restart(Authority::Server);
    for (auto* info : {&bad, &good, &innate}) hero->states.addSkillState(*info);
    // Leaves 6 of 10 seconds. Half of the total time then brings the stun to 1, and a share of 0.6
    // brings it to 0, which ends it. The endless state stays at -1.
    hero->states.updateTime(4);
    OperationResult result;
    result.specialEffect = make<SpecialEffectInfo>(c.type, c.arg, 0.f);
    hero->executeOperationResult(hero, result, true);
    std::string left;
    for (auto& state : hero->states.getAllState()) left += format("{0}:{1:F0} ", state->id(), state->KeepTime());
    EXPECT_EQ(left, c.left) << nameOf(c.type) << ' ' << c.arg;
  }
}

// The three states count as one buff, one flag and one debuff.
TEST_F(UnitStates, AreCountedAsBuffsAndDebuffs) {
  hero->states.addSkillState(skillState(Berserker, 10, [](auto& oper) { oper.isGood = true; }));
  hero->states.addSkillState(skillState(FlagHolder));
  hero->states.addSkillState(skillState(None));
  auto counts = hero->hasState();
  EXPECT_EQ(counts.buff, 1);
  EXPECT_EQ(counts.debuff, 1);
  EXPECT_TRUE(counts.flagHolder);
  // A state without a type is active, yet another may be added; a second Berserker may not.
  EXPECT_TRUE(hero->states.canAddState(None));
  EXPECT_TRUE(hero->states.canAddState(Stun));
  EXPECT_FALSE(hero->states.canAddState(Berserker));
}

// The factors of several states multiply, whether they come from a skill or are legacy states, and
// the scale returns to exactly 1 without them.
TEST_F(UnitStates, ChangeTheTimeScaleOfTheirUnit) {
  hero->states.addSkillState(skillState(Slow));
  EXPECT_EQ(hero->getTimeScale(), parameters->slowStateRate);
  hero->addLegacyState({.uid = 9, .type = Berserker});
  EXPECT_EQ(hero->getTimeScale(), parameters->slowStateRate * parameters->berserkerStateRate);
  hero->states.removeAllAbnormalState();
  EXPECT_EQ(hero->getTimeScale(), 1);
}

TEST_F(UnitStates, ChangeAbilitiesWhileActive) {
  float maxHp = hero->getMaxHp(), maxMp = hero->getMaxMp(), speed = hero->getMoveSpeed();
  auto more = unit(MonsterAbilityType::MaxHp, 100);
  auto first = skillState(None, 10, [&](auto& oper) {
    oper.units = {more, unit(MonsterAbilityType::MaxMp, 100), unit(MonsterAbilityType::MoveSpeed, 2)};
  });
  hero->states.addSkillState(first);
  // Uses the same unit object as the skill state, so that it is active twice: 100 + 100 + 50 =
  // 250. Removing one state must take away just one of the two, which leaves 150.
  hero->addLegacyState({.uid = 9, .units = {more, unit(MonsterAbilityType::MaxHp, 50)}});
  EXPECT_FLOAT_EQ(hero->getMoveSpeed(), speed + 2);
  EXPECT_FLOAT_EQ(hero->getMaxHp(), maxHp + 250);
  auto same = infoOf("Crusader");
  same->Id = hero->Id();
  // New info means new abilities, which must include the active states again.
  hero->resetInfo(same);  // such as after a change of equipment
  EXPECT_FLOAT_EQ(hero->getMaxHp(), maxHp + 250);
  EXPECT_FLOAT_EQ(hero->getMoveSpeed(), speed + 2);
  // Full HP and MP, so that the lower maximum after the removal has something to cut.
  hero->setCurHp(hero->getMaxHp());
  hero->setCurMp(hero->getMaxMp());
  // Collects log lines to show that the buffs were removed without any message.
  LogLines log;
  hero->states.removeStates({first.uid});
  EXPECT_EQ(hero->getCurMp(), maxMp);
  EXPECT_EQ(hero->getMoveSpeed(), speed);
  EXPECT_FLOAT_EQ(hero->getMaxHp(), maxHp + 150);
  EXPECT_EQ(hero->getCurHp(), hero->getMaxHp());
  hero->states.removeStates(List<uint64_t>{9});
  EXPECT_FLOAT_EQ(hero->getMaxHp(), maxHp);
  EXPECT_EQ(log.take(), std::vector<std::string>());
}

TEST_F(UnitStates, PotionsRestoreTheirRestAtTheEnd) {
  // Row 7 names 100 points and a duration of 10, and its state tracks 10. Row 8 likewise tracks 5%
  // of the maximum MP rather than 50%.
  put<ItemSkillTable>("7,10,,,,10,,HpHeal,100\n8,11,,,,10,,MpHeal,50%\n9,10,,,,1,,HpHeal,300%,MaxHp,5\n");
  auto drink = [&](int id) {
    auto row = Data::row<ItemSkillTable>(id);
    hero->states.addItemSkillState(uint64_t(id), *row, row->duration);
    return Ref<MonsterState>(hero->states.getItemSkillStateByItemSkillId(id));
  };
  hero->setCurHp(5);
  auto potion = drink(7);
  // Takes 3 of the 10, which leaves 7 for the end.
  EXPECT_EQ(potion->checkRemainValue(3), 3);
  EXPECT_EQ(potion->potion()->checkRemain, 7);
  // The potion runs out and restores the rest: 5 + 7 = 12.
  hero->states.updateTime(10);
  EXPECT_EQ(hero->getCurHp(), 12);
  // The ended state still hands out its 7 when asked for 8, and then nothing. Asking doesn't
  // change the HP of the unit.
  EXPECT_EQ(potion->checkRemainValue(8), 7);
  EXPECT_EQ(potion->checkRemainValue(8), 0);
  EXPECT_EQ(hero->getCurHp(), 12);

  // At most the maximum HP, which the state itself raises.
  auto strong = drink(9);
  EXPECT_EQ(strong->potion()->checkRemain, hero->getMaxHp());
  // The raise of 5 ends before the rest is restored, so HP stops at the ordinary maximum.
  hero->states.removeAllAbnormalState();
  EXPECT_EQ(hero->getCurHp(), hero->getMaxHp());

  hero->setCurMp(0);
  drink(8);
  drink(7);
  // The unit dies with both potions active: the MP potion still pays out its 5%, but the HP potion
  // doesn't.
  hero->setCurHp(0);
  hero->states.removeAllAbnormalState();
  EXPECT_FLOAT_EQ(hero->getCurMp(), hero->getMaxMp() * 0.05f);
  EXPECT_TRUE(hero->IsDead());  // the rest of the potion doesn't revive the unit
}

// A state can answer an attack by putting another state on the attacker. The counted event is a
// different one here, which shows that the answer doesn't depend on it.
TEST_F(UnitStates, AddStatesToAttackers) {
  auto thorns = skillState(None, 10, [](auto& oper) {
    oper.eventType = Event::OnAttack;
    oper.onBeAttackedStateType = Slow;
    oper.onBeAttackedStateDuration = 3;
  });
  for (auto side : {Authority::Server, Authority::Client}) {
    restart(side);
    bool server = side == Authority::Server;
    auto& wolf = add("Wolf", 1);
    hero->states.addSkillState(thorns);
    // Neither attacking nor being attacked without a known attacker causes an answer.
    hero->states.updateEvent(Event::OnAttack, hero);
    hero->states.updateEvent(Event::OnBeAttacked, nullptr);
    EXPECT_EQ(hero->states.getAllState().size(), 1);
    // The hero also attacks itself, so its list of states grows while updateEvent() is going
    // through it. Just the server adds the answer.
    for (auto* attacker : {&wolf, hero}) {
      hero->states.updateEvent(Event::OnBeAttacked, attacker);
      auto* answer = attacker->states.getState(Slow);
      ASSERT_EQ(answer != nullptr, server);
      if (answer) EXPECT_EQ(answer->KeepTime(), 3);
    }
  }
}

// The states are 1 and 3 for the stuns, 2 and 4 for the slows. Removing the stuns calls the chain,
// which removes the slows and so is called again inside. That inner call finds nothing more, which
// ends the recursion.
TEST_F(UnitStates, CallbackCanRemoveFurtherStates) {
  struct Chain : IWorldEventCallback {
    void onMonsterStateRemove(Monster& unit, const List<Ref<MonsterState>>& removed) override {
      unit.states.removeState(Slow);
      // Set after the nested removal: the inner call stores 4 and the outer one then 3, which
      // shows that the outer group is unharmed.
      last = removed.last()->id();
    }
    uint64_t last = 0;
  } chain;
  auto listening = world->events.addEventCallback(chain);
  for (auto type : {Stun, Slow, Stun, Slow}) hero->states.addSkillState(skillState(type));
  // Drops the additions, so that the next log holds just the removals.
  takeLog();
  hero->states.removeState(Stun);
  EXPECT_EQ(takeLog(), "-1-3 -2-4 ");
  EXPECT_EQ(chain.last, 3u);
  EXPECT_TRUE(hero->states.getAllState().isEmpty());
}

// Lets the states of a unit be written and read on their own, since the helpers for bytes work on
// records.
struct Stored : Record {
  explicit Stored(StateManager& manager) : states(manager) {}
  StateManager& states;
  void sync(ISynchronizer& s) override { states.sync(s); }
};

TEST_F(UnitStates, AreSerializedInSnapshots) {
  put<ItemSkillTable>("7,10,,,,10,true,HpHeal,100\n");
  auto info = skillState(Slow, 10, [](auto& oper) {
    oper.eventCount = 3;
    oper.units = {unit(MonsterAbilityType::MaxHp, 100)};
  });
  info.caster = 50;
  info.shield = make<MonsterShield>(ShieldType::Magic, 8.f);
  hero->states.addSkillState(info);
  hero->states.addItemSkillState(8, *Data::row<ItemSkillTable>(7), 10);
  hero->addLegacyState({.uid = 9, .type = Slow, .isGood = true, .units = {unit(MonsterAbilityType::MaxHp, 50)}});
  // Leaves 6 of 10 seconds, which the snapshot has to carry.
  hero->states.updateTime(4);
  auto bytes = toBytes(*make<Stored>(hero->states));

  auto& other = add("Crusader");
  takeLog();
  Stored stored(other.states);
  fromBytes(bytes, stored);
  // Reading raises no events, although the unit has new states.
  EXPECT_EQ(takeLog(), "");
  EXPECT_EQ(toBytes(stored), bytes);
  EXPECT_FLOAT_EQ(other.getMaxHp(), hero->getMaxHp());
  auto& state = *other.states.getState(Slow);
  EXPECT_TRUE(state.isSkillOf(RaceType("Wolf"), 1));
  // The caster isn't part of the snapshot, so 50 becomes 0.
  EXPECT_EQ(state.source().caster(), 0u);
  EXPECT_EQ(state.KeepTime(), 6);
  EXPECT_EQ(state.Shield()->hp, 8);
  // Name and icon come from the row of the skill, and for the legacy state below from the table of
  // state types.
  EXPECT_EQ(state.NameKey(), "Wolf.1");
  EXPECT_EQ(state.Icon().path(), "icons/wolf.png");
  EXPECT_EQ(other.states.getAllState()[1]->potion()->checkRemain, 10);
  EXPECT_EQ(other.states.getAllState()[2]->NameKey(), "Slow");
  EXPECT_EQ(other.states.getAllState()[2]->Icon().path(), "icons/slow.png");

  struct Broken : Record {
    List<Ref<MonsterState>> states = {nullptr};
    void sync(ISynchronizer& s) override { s("m_states", states); }
  };
  fromBytes(toBytes(*make<Broken>()), stored);  // a missing state is skipped
  EXPECT_TRUE(other.states.getAllState().isEmpty());

  // If the rows are missing, states have no effect but still last.
  put(make<ItemSkillTable>());
  put(make<SkillTable>());
  auto& stranger = add("Crusader");
  Stored unknown(stranger.states);
  fromBytes(bytes, unknown);
  for (int i : {0, 1}) {
    auto& left = *stranger.states.getAllState()[i];
    EXPECT_EQ(left.getType(), None);
    EXPECT_TRUE(left.units().isEmpty());
    EXPECT_TRUE(left.NameKey().isAbsent());
    EXPECT_TRUE(left.Icon().isAbsent());
    EXPECT_FALSE(left.source().effStateId());
    EXPECT_FALSE(left.source().isPermanent());
  }
  // The buff type is known from the row alone, so the item state can't be found by it.
  EXPECT_EQ(stranger.states.getItemSkillState(10), nullptr);
  // Both states had 6 seconds left and end together in one group. The legacy state isn't among
  // them.
  stranger.states.updateTime(6);
  EXPECT_EQ(takeLog(), "-1-8 ");
}

}  // namespace
}  // namespace KelvoBattleLib
