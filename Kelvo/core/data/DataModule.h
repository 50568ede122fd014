#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

// Loads the design data. Sets that were in use stay cached, so switching back to one reads no files.
class DataModule : public Module<DataModule> {
 public:
  static void StaticInit();
  static const Text& defaultOverrideDir();       // data set of this build stage
  static Text globalServerOverrideDir();         // data set of the global servers
  static const Text& overrideDir();              // data set in use
  static bool DoInit();                          // returns false if the data can't be loaded
  static bool LoadOverrideDir(const Text& dir);  // after a failure keeps the old set, shows an error and returns false
  static bool loadDataFromCSV();                 // loads the raw files of a developer

  Routine Init() override;
};

}  // namespace Kelvo
