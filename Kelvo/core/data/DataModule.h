#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

// Loads the design data, and keeps each set that was in use: going back to one reads nothing.
class DataModule : public Module<DataModule> {
 public:
  static void StaticInit();
  static const Text& defaultOverrideDir();       // the set of this edition
  static Text globalServerOverrideDir();         // that of the global servers
  static const Text& overrideDir();              // the one in use
  static bool DoInit();                          // false when it can't be loaded
  static bool LoadOverrideDir(const Text& dir);  // the old set stays when that fails, and the player is told
  static bool loadDataFromCSV();                 // a developer's raw files

  Routine Init() override;
};

}  // namespace Kelvo
