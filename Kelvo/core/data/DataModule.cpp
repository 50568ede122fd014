/*
 * Chooses the set of design tables that the game works with, and switches between sets by name.
 * Startup and later switches share one helper, which takes a set from the cache or loads its
 * stored files. StaticInit() has to run before DoInit(), because it supplies the name of the first
 * set.
 */
#include "Kelvo/core/data/DataModule.h"

#include "engine/platform/Files.h"
#include "engine/ResetAtStart.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/tables/DataLoadHelper.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "KelvoBattleLib/tables/KelvoVersion.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

namespace {
Text &defaultDir = resetAtStart(), &dir = resetAtStart();
Dict<Text, Ref<DataSet>>& sets = resetAtStart(empty);

bool use(const Text& name) {
  if (Ref<DataSet> known = sets.get(name)) {
    // A cached set bypasses the loader, so the folder, the hash and the current tables are set
    // here together. Leaving one out would mix the state of two sets.
    FileSystemDataProvider::setOverrideDir(name);
    KelvoVersion::setDataHash(known->hash);
    Data::use(known);
    return true;
  }
  try {
    DataLoadHelper({}, name.str()).loadStored();
  } catch (...) {
    Logger::exception("design data " + name);
    return false;
  }
  // Reached only if loading threw nothing, so a failed set isn't cached and the next attempt reads
  // the files again.
  sets.set(name, Data::current());
  return true;
}
}  // namespace

void DataModule::StaticInit() { defaultDir = dir = lower(toText(KelvoBuildSetting::runtimeStage())); }

const Text& DataModule::defaultOverrideDir() { return defaultDir; }
Text DataModule::globalServerOverrideDir() { return KelvoBuildSetting::globalServerOverrideDir(); }
const Text& DataModule::overrideDir() { return dir; }

bool DataModule::DoInit() { return use(dir); }

Routine DataModule::Init() {
  if (!DoInit()) Fail("data load failed", ErrorNextAction::QuitApp);
  co_return;
}

bool DataModule::LoadOverrideDir(const Text& next) {
  if (next == dir) return true;
  if (use(next)) {
    dir = next;
    return true;
  }
  MessageWindow::ShowOk("errormsgs", "data load failed", [](MessageWindowResultType) { AppHelper::Quit(); });
  return false;
}

bool DataModule::loadDataFromCSV() {
  DataLoadHelper(files::dataFolder() + "/bin", dir.str()).load();
  KelvoVersion::setTestDataVersion();
  return true;
}

}  // namespace Kelvo
