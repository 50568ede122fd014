#pragma once
#include "engine/ui/Pointer.h"
#include "engine/ui/TestFinger.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/control/HeroTest.h"
#include "Kelvo/core/MainUIModule.h"
#include "Kelvo/net/ScriptedServer.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"

namespace Kelvo {

// Shows the main screen in small fields with maps, and a hero that can walk there.
struct MapTest : HeroTest {
  static constexpr int picture = 240;  // size of a map image in pixels; it shows 60 cells

  MapTest() {
    for (auto [id, row] : fields->GetAll()) {
      auto& field = asMutable(row);
      field.map = id;
      field.minimap = TexturePath("ui/" + id.str() + ".png");
      Bytes pixels;
      pixels.resize(picture * picture * 4);
      for (int i = 0; i < pixels.size(); ++i)
        pixels.data()[i] = i % 4 == 3 ? 255 : (i / 40 + i / 4 / picture / 10) % 2 ? 60 : 90;
      field.minimap.sprite.set(make<Sprite>(make<Texture>(picture, picture, std::move(pixels))));
      field.minimapScale = picture / 60.f;
    }
    battle.put(make<GameParameters>());
    battle.put<LevelTable>("monsterV2\n,1,100\n,2,200\n");
    module<AssetLoader>();
    withTexts();
    module<MainUIModule>();
    GameClient::Instance()->Connect(false, "127.0.0.1:" + std::to_string(server.port));
    enterField("town");
  }
  // Returns the first request of this type that the server receives, or null. Waits in real time.
  template <class M>
  Ref<M> sent() {
    for (int i = 0; i < 2000; ++i) {
      if (auto found = server.take<M>(); !found.empty()) return found.front();
      engine.step(0.001f);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return nullptr;
  }
  void enterField(const char* id, const Vector3& pos = {}) {
    enter(id, pos);
    ModuleManager::OnBattleStageInit(fields->Get(id));
    ui().setWorld(WorldProxy::instance, simul);
    ui().setHero(hero);
    controller = ui().heroController();
    frame(fingerFrame);
  }
  // Makes the hero work on a quest that has only this task.
  void work(QuestManager& quests, const QuestTask& task) {
    QuestManager::instance = quests;
    quests.init(controller);
    auto data = make<QuestData>();
    data->id = 700;  // an id that no table has
    data->tasks.add(make<QuestTask>(task));
    team->quest = make<QuestTotalInfo>();
    team->quest->quests.add(make<QuestInfo>(Ref<const QuestData>(data)));
    quests.activateQuest(team->quest->quests[0], false);
  }
  static MainUI& ui() { return *MainUI::instance; }
  static MainMenuWindow& menu() { return *ui().mainMenuWindow(); }

  ScriptedServer server;
  EventSystem& events = create("events").add<EventSystem>();
};

}  // namespace Kelvo
