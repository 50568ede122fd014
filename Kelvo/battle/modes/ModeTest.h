#pragma once
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/modes/BattleSceneParam.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleController.h"
#include "Kelvo/battle/widgets/DungeonResult.h"
#include "Kelvo/core/MainUIModule.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/battle/BattleChecks.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/units/LevelDifferenceTables.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"

namespace Kelvo {

// Runs a battle with the rules of a mode, and sends the messages of the server:
//   auto& rules = begin<ArenaBattleSceneParam>(make<ArenaBattleParam>());
struct ModeTest : KelvoTest {
  static constexpr uint64_t me = 900;
  struct Battle : WithBattle {
    Battle() {
      put<LevelDifferReduceTable>("0,1,1,1,1\n");
      put(make<GameParameters>());
      put<LevelTable>("monsterV2\n,1,100\n,2,200\n");
    }
  };

  ModeTest() { team = signIn(me); }
  ~ModeTest() override { releaseWorld(); }

  // For tests of pop-ups and windows. Call it after the field has been set.
  void showMainScreen() {
    module<AssetLoader>();
    withTexts();
    module<MainUIModule>();
    ModuleManager::OnBattleStageInit(field.get());
    frame();
  }
  // Creates the field of the next battle, with a main screen.
  template <class Data>
  Data& inField(BattleType type) {
    releaseWorld();
    auto data = make<Data>();
    data->id = "cave";
    data->type = type;
    data->sizex = data->sizez = 20;
    field = data;
    showMainScreen();
    team->inventory = make<Inventory>(me);
    return *data;
  }
  template <class Mode>
  Mode& begin(Ref<BattleParam> param) {
    leave();
    auto& rules = create("rules").add<Mode>();
    mode = rules;
    controller = create("controller").add<BattleController>();
    controller->start(controller->init(field.get(), mode));  // stops at the missing login module
    BattleSnapshot snapshot;
    snapshot.starttick = GameTime::getGameTick();
    snapshot.timeScale = 1;
    controller->build(field.get(), param, snapshot);
    battle.world = &mode->simul()->world();
    mode->start();
    return rules;
  }
  // Also releases the world that otherwise stays until the next battle. Needed before the field is replaced.
  void releaseWorld() {
    leave();
    WorldProxy::instance = nullptr;
  }
  void leave() {
    if (!controller) return;
    controller->Release(false);
    destroyNow(controller->node());
    destroyNow(mode->node());
  }
  Live<Combatant> enter(uint64_t uid, int side = 0) {
    auto info = Battle::infoOf("Crusader");
    info->Id = info->teamId = uid;
    return controller->worldProxy()->findCombatant(&battle.add(info, side));
  }

  void prepare(int area, bool needPause = false) {
    auto push = make<AreaPreparedNotify>();
    push->area = area;
    push->needPause = needPause;
    controller->OnMsg(push);
  }
  void areaBegins(int area, int64_t startTick = -1) {
    auto push = make<AreaStartedNotify>();
    push->area = area;
    push->startTick = startTick;
    controller->OnMsg(push);
  }
  void areaEnds(int area, int winner) {
    auto push = make<AreaEndedNotify>();
    push->area = area;
    push->winTeamFlag = winner;
    controller->OnMsg(push);
  }
  void dies(uint64_t uid) {
    auto push = make<MonsterDieNotify>();
    push->deadMonsterUid = uid;
    controller->OnMsg(push);
  }
  void revives(uint64_t uid) {
    auto push = make<Revive::StartNotify>();
    push->monsterUid = uid;
    push->hpRate = push->mpRate = 1;
    controller->OnMsg(push);
  }
  // Returns the outcome that the result window shows: "won", "lost" or an empty text.
  std::string ending(const Ref<NetMsgResult>& push) {
    controller->OnMsg(push);
    advanceTime(9);
    auto window = WindowManager::get<DungeonResult>(false);
    return !window || !window->isActive() ? "" : window->success->active() ? "won" : "lost";
  }
  void advanceTime(float seconds) {
    for (float passed = 0; passed < seconds - 0.05f; passed += 0.1f) frame();
  }

  Ref<FieldData> field = make<FieldData>();
  Battle battle;
  Ref<TeamInfo> team;
  Live<BattleController> controller;
  Live<BattleSceneParam> mode;
};

}  // namespace Kelvo
