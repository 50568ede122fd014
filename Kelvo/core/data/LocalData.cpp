#include "Kelvo/core/data/LocalData.h"

#include <algorithm>

#include "engine/Settings.h"
#include "Kelvo/core/data/LocalDataLoader.h"
#include "Kelvo/quests/QuestLineTables.h"
#include "Kelvo/world/npcs/NpcChatBalloonTable.h"
#include "KelvoBattleLib/tables/content/CombatantChatBalloonTable.h"
#include "KelvoBattleLib/tables/presentation/DialogTable.h"
#include "KelvoBattleLib/tables/presentation/LoginStoryTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

static constexpr std::string_view setting = "language";

// In loading order.
std::span<const std::unique_ptr<LocalDataLoader>> LocalData::loaders() {
  static const std::unique_ptr<LocalDataLoader> all[] = {
      std::make_unique<LocalTableLoader<LoginStoryTable>>(),
      std::make_unique<LocalStringLoader>(),
      std::make_unique<LocalTableLoader<DialogTable>>(),
      std::make_unique<LocalTableLoader<QuestChatBalloonTable>>(),
      std::make_unique<LocalTableLoader<NpcChatBalloonTable>>(),
      std::make_unique<LocalTableLoader<CombatantChatBalloonTable>>(),
      std::make_unique<LocalTableLoader<QuestDescTable>>(),
  };
  return all;
}

LocalDataLoader* LocalData::GetLoader(std::string_view table) {
  auto found = std::ranges::find(loaders(), table, [](auto& loader) { return loader->name(); });
  return found == loaders().end() ? nullptr : found->get();
}

LanguageType LocalData::CurNation() {
  if (curFlag_ == LanguageType::None) {
    curFlag_ = LanguageType(settings().get(setting, int(LanguageType::English)));
    Logger::log(format("Lang {0}", curFlag_));
  }
  return curFlag_;
}

void LocalData::setCurNation(LanguageType nation) {
  curFlag_ = nation;
  settings().set(setting, int(nation));
  settings().flush();
}

// Falls back to English for a language without tables.
static LanguageType loadable(LanguageType nation) {
  return std::ranges::find(SupportedNations, nation) == SupportedNations.end() ? LanguageType::English : nation;
}

Routine LocalData::Init() {
  curFlag_ = loadable(CurNation());
  loadAll();
  co_return;
}

void LocalData::changeNationFlag(LanguageType nation) {
  if (nation == curFlag_) return;
  curFlag_ = loadable(nation);
  loadAll();
  setCurNation(nation);
  onNationChanged.raise(nation);
}

void LocalData::loadAll() {
  Logger::log(format("LocalData.loadAll() {0}", curFlag_));
  for (auto& loader : loaders()) {
    try {
      auto known = dynamic_cast<ILocalTableBase*>(GetTable(loader->name()).get());
      bool same = known && !known->hash.isEmpty() && known->hash == loader->calcHash() && loader->nation() == curFlag_;
      if (!same) loadTable(loader->name(), curFlag_);
    } catch (...) {
      Logger::exception(loader->name());
    }
  }
  Logger::log("LocalData.loadAll Finished()");
  onNationChanged.raise(curFlag_);
}

Ref<ITableBase> LocalData::loadTable(std::string_view table, LanguageType nation) {
  auto* loader = GetLoader(table);
  if (!loader) throw Error("There is no loader for the table " + std::string(table));
  Logger::log(format("LocalData.doLoadTable Finished() {0}", table));
  auto loaded = loader->LoadDataFromAssetBundle(nation);
  setTable(table, loaded);
  return loaded;
}

Ref<ITableBase> LocalData::GetTable(std::string_view table) { return tables_.get(Text(table)); }
void LocalData::setTable(std::string_view name, Ref<ITableBase> table) { tables_.set(Text(name), std::move(table)); }

void LocalData::UpdateLocalData(std::string_view table, const Text& csvPath, std::string_view csvText) {
  auto* loader = GetLoader(table);
  auto loaded = GetTable(table);
  if (!loader || !loaded) throw Error(std::string(table) + " isn't loaded");
  loader->UpdateFromRawText(*loaded, csvPath, csvText);
  onNationChanged.raise(curFlag_);
}

}  // namespace Kelvo
