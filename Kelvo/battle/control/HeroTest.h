#pragma once
#include "Kelvo/battle/control/HeroController.h"
#include "Kelvo/battle/control/SkillUseHandler.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/net/GameClient.h"
#include "KelvoBattleLib/battle/BattleChecks.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/units/LevelDifferenceTables.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo {

// Records the requests instead of sending them.
struct TestUseHandler : SkillUseHandler {
  using SkillUseHandler::SkillUseHandler;
  std::vector<Ref<NetMsgBase>> sent;
  Callback<SelectSkill::Result&> onSelected;  // callback for the reply to the last skill request

  void send(const Ref<NetMsgBase>& request) override { sent.push_back(request); }
  void send(const Ref<SelectSkill>& request, Callback<SelectSkill::Result&> reply) override {
    sent.push_back(request);
    onSelected = std::move(reply);
  }
  // Returns all requests of the type T since the last call.
  template <class T>
  std::vector<Ref<T>> take() {
    std::vector<Ref<T>> found;
    std::erase_if(sent, [&](auto& request) {
      auto match = request.template as<T>();
      if (match) found.push_back(match);
      return bool(match);
    });
    return found;
  }
};

// A hero with a HeroController in small fields. Town, road and lake are connected in a row, each 60 cells wide, with
// warp points 25 to the left and right of the centre. There is a shop at the lake.
struct HeroTest : KelvoTest {
  static constexpr float border = 25, frameLength = 0.05f;

  HeroTest() {
    team = signIn(1000);  // an id that no other unit gets
    GameClient::CreateTestGameClient();
    battle.put<LevelDifferReduceTable>("0,1,1,1,1\n");
    battle.put<VehicleTable>("horse,,,,9\n");
    battle.put(fields);
    for (auto* id : {"town", "road", "lake"}) {
      auto field = make<FieldData>();
      field->id = id;
      field->type = BattleType::Field;
      field->sizex = field->sizez = 60;
      fields->Add(field);
    }
    point("town", NpcType::WarpPointIn, "road", {border, 0, 0});
    point("road", NpcType::WarpPointIn, "town", {-border, 0, 0});
    point("road", NpcType::WarpPointIn, "lake", {border, 0, 0});
    point("lake", NpcType::WarpPointIn, "road", {-border, 0, 0});
    point("lake", NpcType::NpcShop, "shop", {10, 0, 10});
    skill(0).isDefault = true;
  }
  ~HeroTest() override {
    if (controller) controller->clear();
    HeroController::ClearBehaviour();
    WorldProxy::instance = nullptr;
  }

  uint64_t point(const char* fieldId, NpcType type, const char* arg, const Vector3& pos) {
    auto& added = asMutable(asMutable(fields->Get(fieldId)).npcs.add(make<NpcPointData>()));
    added.id = format("{0}_{1}", fieldId, arg);
    added.npcType = type;
    added.arg = arg;
    added.pos = pos;
    return added.uid();
  }
  // Adds a skill that the hero has after the next enter(). It hits almost immediately, within a range of 5.
  SkillData& skill(int type) {
    auto row = make<SkillData>();
    row->raceType = RaceType("Crusader");
    row->skillType = type;
    row->maxDist = 5;
    row->useChance = 1;
    row->postActionDelay = 0.3f;
    row->oper0 = make<SkillOperation>();
    row->oper0->timings = {0.1f};
    row->oper0->damageOp = make<SkillDamageOpData>();
    row->oper0->damageOp->attrType = AttributeType::Physical;
    row->oper0->damageOp->dmgRate = 1;
    skills.add(row);
    return *row;
  }
  void putSkills() {
    auto& table = skillTables.add(make<SkillTable>());
    for (auto& row : skills) table->Add(row);
    battle.put(table);
  }
  Ref<MonsterInfo> heroInfo() const {
    auto info = WithBattle::infoOf("Crusader");
    info->Id = Session::teamId();
    for (auto& row : skills) {
      auto known = info->skillInfos.add(make<MonsterSkillInfo>());
      known->skillType = row->skillType;
      known->skillLevel = 1;
    }
    return info;
  }

  // Lets the hero enter a field with a new controller, as the main screen does.
  void enter(const char* fieldId, const Vector3& pos = {}, Authority authority = Authority::Server) {
    auto former = controller;
    if (former) former->clear();
    putSkills();
    auto& row = *Data::GetChrData(RaceType("Crusader"));
    asMutable(Ptr(&row)).moveSpeed2 = 1;
    asMutable(Ptr(&row)).sight = 8;
    simul = make<BattleSimulation>(make<FieldBattleParam>(), fields->Get(fieldId),
                                   BattleWorld::Options{.authority = authority});
    battle.world = &simul->world();
    hero = &battle.add(heroInfo(), 0, pos);
    handler = make<TestUseHandler>(simul);
    auto proxy = make<WorldProxy>(WorldProxy::Setup{.myTeamId = hero->Id(), .simul = simul});
    controller = make<HeroController>(hero, proxy, handler, nullptr);
    if (former) controller->setAutoAction(former->AutoAction(), former->AutoActiveSkill());
  }
  void run(float seconds) {
    for (float passed = 0; passed < seconds; passed += frameLength) {
      battle.step(frameLength);
      frame(frameLength);
      controller->update();
    }
  }
  // Returns whether the condition became true within that time.
  bool runUntil(const std::function<bool()>& isSo, float seconds = 60) {
    for (float passed = 0; passed < seconds && !isSo(); passed += frameLength) run(frameLength);
    return isSo();
  }
  float distTo(const Vector3& pos) const { return MathHelper::CalcDist2D(hero->getPos(), pos); }

  WithBattle battle;
  Ref<FieldTable> fields = make<FieldTable>();
  List<Ref<SkillData>> skills = empty;
  List<Ref<SkillTable>> skillTables = empty;  // keeps old rows, as the game does, since buttons may still show them
  Ref<TeamInfo> team;
  Ref<BattleSimulation> simul;
  Ref<Monster> hero;
  Ref<TestUseHandler> handler;
  Ref<HeroController> controller;
};

}  // namespace Kelvo
