#pragma once
#include "engine/scene/SceneTest.h"
#include "Kelvo/core/data/LocalData.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/StartUp.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/LocalStringTable.h"

namespace Kelvo {

// A test that drives the client frame by frame.
struct KelvoTest : SceneTest {
  KelvoTest() {
    for (auto* function : startUp()) function();
  }
  // Adds a module, and runs frames until it has started.
  template <class T>
  T& module() {
    auto adding = ModuleManager::AddModule<T>();
    for (int i = 0; i < 100 && adding && !adding->done(); ++i) frame();
    return *T::Instance;
  }
  // Sets texts by category and key. A missing text shows its category and key.
  void withTexts(std::initializer_list<std::array<const char*, 3>> entries = {}) {
    auto table = make<LocalStringTable>();
    for (auto& [category, key, text] : entries) table->GetCategory(category, true)->Add(key, text);
    LocalData::setTable(typeName<LocalStringTable>(), table);
    module<LocalStringMgr>();
  }
  // Signs in a character that has only an id.
  static Ref<TeamInfo> signIn(uint64_t id = 1) {
    auto team = make<TeamInfo>();
    team->team = make<TeamTable>();
    team->team->Id = id;
    Session::init();
    Session::instance->setTeamInfo(team, nullptr, nullptr, empty, empty);
    return team;
  }
};

}  // namespace Kelvo
