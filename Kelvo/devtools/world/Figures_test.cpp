/*
 * Checks that a step listed for a clip ends up in both files generated for its skeleton, the
 * animation and the template.
 */
#include "Kelvo/devtools/world/Figures.h"

#include <gmock/gmock.h>

#include <fstream>

#include "Kelvo/KelvoTest.h"

namespace Kelvo {

TEST_F(KelvoTest, FiguresCanBeHeardWalking) {
  auto folder = std::filesystem::path(blankDevice.folder) / "figures";
  std::filesystem::create_directories(folder);
  // The stream is a temporary, so the file is closed and complete before buildFigures reads it.
  std::ofstream(folder / "birds.json") << R"({"skeletons": {"hen": {"bones": [["Bip01", "", [0, 1, 0]]],
    "clips": {"run": {"length": 1, "steps": [[0.2, 1]]}}}}})";
  auto files = buildFigures(folder, {}).files;
  auto textOf = [&](const char* name) { return std::string(files[name].begin(), files[name].end()); };
  EXPECT_THAT(textOf("assets/data/figures/hen/run.anim"), testing::HasSubstr("footsound"));
  EXPECT_THAT(textOf("assets/data/figures/hen.template"), testing::HasSubstr("AnimationCallback"));
}

}  // namespace Kelvo
