/*
 * Builds the scene in which HUD tests run. The first fixture connects a battle camera, a second
 * camera for the canvas and a MainUI with a root for rising texts. The second adds tables, a
 * signed-in hero with a party and a guild, and a simulation with its WorldProxy. Its add methods
 * put a unit into the simulation first and then create the Combatant that shows it. The nodes are
 * made by member initialisers, so the constructors only have to connect them.
 */
#pragma once
#include "engine/ui/Label.h"
#include "engine/view/Camera.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/hud/CombatantHudPool.h"
#include "Kelvo/battle/hud/HudTextEntryPool.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/core/OptionManager.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/screens/social/party/PartyTest.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "KelvoBattleLib/battle/BattleChecks.h"
#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/people/PartyRecords.h"

namespace Kelvo {

// Fixture with a battle camera 10 units in front of the origin, which looks along z, and a canvas for the HUD.
struct HudTest : KelvoTest {
  HudTest() {
    module<AssetLoader>();
    follow = module<UIFollowTarget>();
    eye.setPos({0, 0, -10});
    eye.add<Camera>();
    BattleCamera::instance = eye.add<BattleCamera>();
    auto& uiCamera = create("uiCamera").add<Camera>();
    uiCamera.orthographic = true;
    // Clears the depth alone, so that the HUD is drawn over the picture of the battle instead of
    // replacing it.
    uiCamera.clear = Clear::Depth;
    uiCamera.order = 1;
    canvas.mode = CanvasMode::Camera;
    canvas.camera = uiCamera;
    MainUI::instance = ui;
    ui->uiCamera = uiCamera;
    ui->hudTextRoot = create("texts", &canvas.node());
    ui->hudTextRoot->add<Rect>();
    frame();
  }

  // Returns the texts above the units, such as "critical, 42, ", in the order of the pool.
  std::string risen() const {
    // Two entries that show 42 and 7 give "42, 7, ". An entry without active texts still adds its
    // space.
    std::string all;
    for (auto& entry : ui->hudTextRoot->getBelow<HUDTextEntry>(false)) {
      for (auto& text : entry->texts)
        if (text->node().active()) all += text->text().str() + ",";
      all += " ";
    }
    return all;
  }

  Live<UIFollowTarget> follow;
  Node& eye = create("eye");
  Canvas& canvas = create("canvas").add<Canvas>();
  Live<MainUI> ui = create("ui").add<MainUI>();
};

// Fixture with a real battle, whose units have plates.
struct FighterHudTest : HudTest {
  FighterHudTest() {
    module<OptionManager>();
    module<HUDVisibleManager>();
    module<CombatantHudPool>();
    module<HudTextEntryPool>();
    fight.put<ChrModelTable>("Crusader,,hero/skin,hero/bones\nWolf,,wolf/skin,wolf/bones\n");
    fight.put<ChrTable>("Crusader,TRUE,Crusader\nWolf,,Warrior\n");
    // The hero is 1 and his party has 2, so addPlayer(2, ...) makes a party member.
    signIn(1);
    partyOf({2});
    auto guild = make<GuildJoinStateSchema>();
    // A player added with guild 5 shares the hero's guild; the default of 0 in addPlayer does not.
    guild->guildId = 5;
    Session::instance->setGuildJoinState(guild);
    simul = make<BattleSimulation>(make<FieldBattleParam>(), &fight.field, BattleWorld::Options{});
    make<WorldProxy>(WorldProxy::Setup{.myTeamId = 1, .simul = simul});
  }
  // The instance is static, so without this the next test would still find the world of this
  // battle.
  ~FighterHudTest() override { WorldProxy::instance = nullptr; }

  // The uid of a player is the team id; the hero's is 1.
  Combatant& add(const Ref<MonsterInfo>& info, int side = 0, const Vector3& pos = {}) {
    // A unit without a team is a monster and gets the next free id, so two wolves never share one.
    info->Id = info->teamId ? info->teamId : ++lastMonster;
    // Team 1 marks the hero.
    auto fighter = Combatant::create(&fight.add(info, side, pos), WorldProxy::instance, info->teamId == 1, stage);
    fighter->show();
    return *fighter;
  }
  Combatant& addPlayer(uint64_t teamId, const char* name, int side = 0, const Vector3& pos = {}, uint64_t guild = 0) {
    auto info = WithBattle::infoOf("Crusader", 10);
    info->teamId = teamId;
    info->teamName = name;
    info->guildId = guild;
    return add(info, side, pos);
  }
  Combatant& addWolf(int level = 7, int side = 1, const Vector3& pos = {}) {
    return add(WithBattle::infoOf("Wolf", level), side, pos);
  }

  WithBattle fight;
  Ref<BattleSimulation> simul;
  Node& stage = create("stage");
  uint64_t lastMonster = Uid::genMon(EntityIdFlag::AI);
};

}  // namespace Kelvo
