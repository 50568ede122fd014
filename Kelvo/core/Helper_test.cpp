/*
 * Tests the image files, the frame rate meter and the singletons. The fixture moves the data
 * folder to a temporary place, so that images are written and damaged there. The frame rate test
 * sets the length of each frame itself, which makes its result exact.
 */
#include "Kelvo/core/Helper.h"

#include "engine/platform/Files.h"
#include "engine/ResetAtStart.h"
#include "Kelvo/core/Singleton.h"
#include "Kelvo/KelvoTest.h"

namespace Kelvo {
namespace {

// The data folder is a global setting. The members are initialised before the constructor's body
// runs, so `before` still holds the old folder, which the destructor restores. The process number
// in the name keeps parallel test runs apart.
struct HelperTest : KelvoTest {
  HelperTest() { files::setDataFolder(folder + "/game"); }
  ~HelperTest() override {
    files::remove(folder);
    files::setDataFolder(before);
  }
  const std::string before = files::dataFolder(), folder = testing::TempDir() + "helper" + std::to_string(getpid());
};

TEST_F(HelperTest, RestoresImagesAndRejectsAWrongStoredLength) {
  EXPECT_FALSE(Helper::ReadTextureFromFile("face"));
  Texture picture(2, 1, {1, 2, 3, 255, 4, 5, 6, 255});
  Helper::WriteTextureToFile(picture, "face");
  EXPECT_EQ(Helper::ReadTextureFromFile("face")->pixels(), picture.pixels());

  auto path = folder + "/DownTextures/face";
  auto content = files::readText(path);
  // The three damaged files are one that ends inside the header, one that lacks the last byte of
  // the PNG data, and one whose stored length is far greater than the data.
  for (auto& broken : {content.substr(0, 5), content.substr(0, content.size() - 1),
                       content.substr(0, 8) + "\xff\xff\xff\xff" + content.substr(12)}) {
    files::write(path, broken);
    EXPECT_THROW(Helper::ReadTextureFromFile("face"), Error);
  }
  // A name must not lead out of the image folder.
  EXPECT_THROW(Helper::PathForDocumentsFile("../secret"), Error);
}

TEST_F(HelperTest, MeasuresTheFrameRate) {
  FPSAnalyzer analyzer(1);
  List<int> rates = empty;
  auto listening = analyzer.onProcess.listen([&](int rate) { rates.add(rate); });
  // At 1/32 second a frame, the interval of one second ends at frames 32 and 64. Frame 65 begins a
  // third interval and raises nothing. 1/32 has an exact binary form, so no rounding error shifts
  // these frames.
  for (int i = 0; i < 65; ++i) {
    frame(1 / 32.f);
    analyzer.OnTick();
  }
  EXPECT_EQ(rates, (List<int>{32, 32}));
}

struct Guide : Component {};
struct Guard : SingletonA<Guard> {};

TEST_F(HelperTest, SingletonsAreFoundOrCreated) {
  static Singleton<Guide> once(SingletonFindOption::FindOnce, SingletonCreateOption::CreateSimple);
  static Singleton<Guide> never(SingletonFindOption::FindAlways, SingletonCreateOption::DontCreate);
  EXPECT_FALSE(never.GetInstance());
  auto& placed = create("placed").add<Guide>();
  EXPECT_EQ(once.GetInstance().get(), &placed);
  EXPECT_EQ(never.GetInstance().get(), &placed);
  destroyNow(placed.node());
  auto& other = create("other").add<Guide>();
  EXPECT_NE(once.GetInstance().get(), &other);  // FindOnce doesn't search a second time
  // An instance exists although `placed` is gone and `other` wasn't taken, so a new one was
  // created.
  EXPECT_TRUE(once.HasInstance());

  EXPECT_TRUE(Guard::Instance());
  // After its node is destroyed, the singleton isn't created again until the static variables are
  // reset.
  destroyNow(Guard::Instance()->node());
  EXPECT_FALSE(Guard::Instance());
  resetStaticVariables();
  EXPECT_TRUE(Guard::Instance());
}

}  // namespace
}  // namespace Kelvo
