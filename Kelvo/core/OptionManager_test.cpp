/*
 * Checks that starting the module applies stored values, or defaults where none are stored, and
 * that one failing option leaves the others working. Results are read from the engine's global
 * state.
 */
#include "Kelvo/core/OptionManager.h"

#include "engine/platform/Device.h"
#include "engine/Settings.h"
#include "engine/ui/Joystick.h"
#include "engine/view/Screen.h"
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/effects/EffectSpawner.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/platform/BatterySaver.h"
#include "TovakCoreLib/base/Format.h"

namespace Kelvo {
namespace {

struct OptionManagerTest : KelvoTest {};

struct Saver : BatterySaver {
  // Notes the value first, so the test can see the call although it fails.
  void setOptionEnabled(int option) override {
    options.add(option);
    throw Error("no screen");
  }
  List<int> options = empty;
};

TEST_F(OptionManagerTest, AppliesStoredValuesOrDefaults) {
  settings().set("refreshRate", 0);
  auto& options = module<OptionManager>();
  EXPECT_EQ(application().frameRate, 30);
  // Nothing is stored for this option, so its default of 2 applies: 200 + 100 * 2.
  EXPECT_EQ(quality.shaderDetail, 400);
  EXPECT_TRUE(quality.shadows);
  EXPECT_EQ(EffectSpawner::visibleEffectState, VisibleEffect::All);
  EXPECT_EQ(options.options().downloadvoice.get(), -1);

  options.options().refreshRate.set(1);
  EXPECT_EQ(application().frameRate, 60);
  options.options().grapicQuality.set(0);
  EXPECT_EQ(quality.shaderDetail, 200);
  options.options().downloadvoice.set(1);
  EXPECT_EQ(ClientSaveData::DownloadVoice.get(), 1);
  EXPECT_EQ(settings().get("downloadvoice5", 0), 1);
}

TEST_F(OptionManagerTest, FailingOptionDoesNotStopTheOthers) {
  auto& saver = create("saver").add<Saver>();
  BatterySaver::Instance = saver;
  settings().set("fixed_game_pad", 1);
  Joystick::fixedPlace = false;
  module<OptionManager>();
  EXPECT_EQ(saver.options, (List<int>{1}));
  // This option's row comes after the one that threw, so the flag shows that the loop went on.
  EXPECT_TRUE(Joystick::fixedPlace);
  EXPECT_NE(join(log.take(), "\n").find("no screen"), std::string::npos);
  // Static state, put back for the tests that follow.
  Joystick::fixedPlace = false;
}

}  // namespace
}  // namespace Kelvo
