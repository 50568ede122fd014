/*
 * Checks that the atlas module reads its list, opens the archive once per tag, and remembers
 * failures. The test writes a list to a folder, packs an archive with one atlas, and counts the
 * openings while it creates sprites.
 */
#include "Kelvo/assets/SpriteAtlasModule.h"

#include <gmock/gmock.h>

#include "Kelvo/assets/TestArchives.h"
#include "Kelvo/KelvoTest.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"

namespace Kelvo {
namespace {

using testing::ElementsAre;

TEST_F(KelvoTest, LoadsAnAtlasOnceForAllItsSprites) {
  auto folder = blankDevice.folder + "/etclist";
  // Only "ui" and "lost" have three fields. The others check that spaces, carriage returns, a
  // blank line and wrong field counts do no harm.
  files::write(folder + "/spriteatlaslist.txt",
               "ui , atlases, assets/data/x/ui.atlas \r\n\r\nbad,bad\nbad,b,c,d\nlost,atlases,assets/data/lost.atlas");
  FileSystemDataProvider::addAssetBundleFolder("customassetbundles/etclist", folder);
  auto sheet = make<Texture>(8, 8)->toPng();
  auto& archives = TestArchives::with(pack({{"assets/data/x/ui.png", textOf(sheet)},
                                            {"assets/data/x/ui.atlas",
                                             R"({"tag": "ui", "texture": "assets/data/x/ui.png",
                                                 "sprites": [{"name": "sword", "width": 5}, {"name": "bow"}]})"}}));
  auto& module = this->module<SpriteAtlasModule>();
  archives.asked = 0;  // already opened for the images in texts
  EXPECT_EQ(module.getAssetbundleNameAndPath("bad").path, "");

  EXPECT_EQ(make<Sprite>("ui", "sword")->shape().width, 5);
  EXPECT_TRUE(make<Sprite>("ui", "bow")->texture());
  // The second sprite came from the atlas that was kept.
  EXPECT_EQ(archives.asked, 1);
  log.take();
  for (int i = 0; i < 2; ++i) EXPECT_FALSE(make<Sprite>("lost", "bow")->texture());
  // Two sprites of the missing atlas add just one opening, from 1 to 2.
  EXPECT_EQ(archives.asked, 2);
  // The second request lacks the line about loading, but logs the failure again.
  EXPECT_THAT(log.take(), ElementsAre("[OnAtlasRequested] lost", "[OnAtlasRequested]Atlas is loaded: lost",
                                      "E [OnAtlasRequested]Atlas load failed: lost", "[OnAtlasRequested] lost",
                                      "E [OnAtlasRequested]Atlas load failed: lost"));
  ModuleManager::ReleaseModule<SpriteAtlasModule>();
  // A handler left behind would be called for a released module.
  EXPECT_TRUE(onAtlasRequest().isEmpty());
}

}  // namespace
}  // namespace Kelvo
