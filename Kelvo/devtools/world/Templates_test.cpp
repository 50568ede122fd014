#include "engine/scene/Template.h"
#include "Kelvo/KelvoTest.h"

namespace Kelvo {

// Drawn templates start from those that "./run data template" prints.
TEST_F(KelvoTest, PlainTemplatesCanBeReadFromFiles) {
  for (auto& path : screenPaths()) {
    auto text = writeTemplate(*loadTemplate(path.view()));
    log.take();
    readTemplate(text);
    for (auto& line : log.take())
      // Templates are kept, so they may refer to pictures that an earlier test has unloaded.
      if (line.find("missing asset") == std::string::npos) ADD_FAILURE() << path.view() << ": " << line;
  }
}

}  // namespace Kelvo
