/*
 * Builds a battle scene on the field "town" in which tests can place NPCs and tap them. The
 * constructor sets up tables, camera, modules and stage, and open() enters the field and puts the
 * WorldProxy and the HeroController on top. npc() looks in the proxy, so it needs an earlier
 * open(). leave() takes the proxy and its root node away, and open() calls it first, so a test may
 * open the town repeatedly.
 */
#pragma once
#include "engine/ui/TestFinger.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/control/HeroTest.h"
#include "Kelvo/battle/hud/UIFollowTarget.h"
#include "Kelvo/battle/modes/BattleSceneParam.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/battle/scene/BattleStage.h"
#include "Kelvo/core/MainUIModule.h"
#include "Kelvo/effects/sound/SilentPlayer.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/world/field/FieldSettingNpc.h"
#include "Kelvo/world/npcs/LobbyNpc.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"

namespace Kelvo {

// Places the hero and NPCs in a town, together with the main screen.
struct TownTest : HeroTest {
  struct Rules : BattleSceneParam {
    BattleType battleType() const override { return BattleType::Field; }
    Live<DungeonUI> getUI() const override { return nullptr; }
  };
  struct Sounds : SilentPlayer {
    using SilentPlayer::PlaySfx;
    Live<SfxHandle> PlaySfx(const Text& id, bool) override {
      heard += id.str() + " ";
      return nullptr;
    }
    std::string heard;
  };

  TownTest() {
    battle.put(make<GameParameters>());
    battle.put<LevelTable>("monsterV2\n,1,100\n,2,200\n");
    auto& eye = create("eye");
    eye.add<Camera>();
    BattleCamera::instance = eye.add<BattleCamera>();
    BattleCamera::instance->setEnabled(false);  // keeps the position that the test sets
    module<AssetLoader>();
    withTexts();
    module<UIFollowTarget>();
    module<MainUIModule>();
    SoundPlayer::Instance = sounds;
    ModuleManager::OnBattleStageInit(fields->Get("town"));
    frame();
  }
  ~TownTest() override { leave(); }

  // Adds an NPC to both the design data and the map of the town.
  FieldSettingNpc& place(NpcType type, const char* id, const Vector3& pos = {}, const char* race = "Crusader") {
    // The map object made below gets a clone of this point, so a later change to one doesn't reach
    // the other.
    auto& point = asMutable(asMutable(fields->Get("town")).npcs.add(make<NpcPointData>()));
    point.id = id;
    point.npcType = type;
    point.pos = pos;
    point.race = KelvoBattleLib::RaceType(race);
    return *FieldSettingNpc::create(stage.node(), point);
  }
  void open() {
    leave();
    enter("town");
    root = create("world");
    proxy = make<WorldProxy>(WorldProxy::Setup{hero->Id(), rules, simul, root});
    proxy->init();
    battle.world->events.onEntityAdded.raise(*hero, EntitySpawn());  // the proxy must know the existing units first
    controller = make<HeroController>(hero, proxy, handler, nullptr);
    if (auto panel = MainUI::heroControlWidget()) panel->init(hero, proxy, handler, controller);
    frame();
  }
  void leave(bool rebooting = false) {
    // There is no proxy before the first open() or after an earlier leave(), so open() and the
    // destructor can call this unconditionally.
    if (!proxy) return;
    // The proxy was set up with `root`, so it is released before that node is destroyed.
    proxy->Release(rebooting);
    proxy = nullptr;
    destroyNow(*root);
  }
  LobbyNpc& npc(const char* id) { return *proxy->findNpc(id); }
  // Touches the NPC at its position on the screen.
  void tapOn(LobbyNpc& npc) {
    auto camera = BattleCamera::instance->node().get<Camera>();
    // The camera moves first because the conversion to screen coordinates depends on it. An NPC at
    // (1, 0, 2) puts it at (6, 3, -8), and the tap aims one unit above the NPC's position.
    camera->node().setWorldPos(npc.getPos() + Vector3(5, 3, -10));
    tap(camera->worldToScreen(npc.getPos() + Vector3::up));
  }

  // Members are initialised in this order, so `stage` has to stand before `rules`, which hangs
  // below its node.
  EventSystem& events = create("events").add<EventSystem>();
  BattleStage& stage = create("stage").add<BattleStage>();
  Rules& rules = create("rules", &stage.node()).add<Rules>();
  Sounds& sounds = create("sounds").add<Sounds>();
  Live<Node> root;
  Ref<WorldProxy> proxy;
};

}  // namespace Kelvo
