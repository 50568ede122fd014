/*
 * Checks that several guild marks that share one photo loader each end up with the photo they
 * asked for last. The photos are files in a local folder, which the build setting names as the
 * base URL. Their widths differ, so a width tells which photo a widget shows.
 */
#include "Kelvo/ui/game/GuildMarkWidget.h"

#include <thread>

#include "engine/assets/Texture.h"
#include "engine/platform/Files.h"
#include "engine/ui/Image.h"
#include "Kelvo/assets/TextureUpDownLoader.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/KelvoTest.h"

namespace Kelvo {
namespace {

struct GuildMarkTest : KelvoTest {
  GuildMarkTest() {
    auto editions = make<KelvoBuildSetting>();
    auto setting = editions->settings.add(make<KelvoBuildSetting::Setting>());
    setting->photoRegion = make<AwsRegion>();
    setting->photoRegion->cloudFrontBaseUrl = folder;
    KelvoBuildSetting::setInstance(editions);
    module<TextureUpDownLoader>();
  }
  ~GuildMarkTest() override { KelvoBuildSetting::setInstance(nullptr); }
  // Stores a photo. Its width is the last digit of its id.
  uint64_t photo(uint64_t id) {
    // An id must not end in 0, because width() returns 0 for a mark without a visible photo. 20005
    // gives an image of 5 by 1 pixels.
    files::write(folder + "/" + std::to_string(id), make<Texture>(int(id % 10), 1)->toPng());
    return id;
  }
  static GuildMarkWidget& mark() {
    auto& widget = create("mark").add<GuildMarkWidget>();
    widget.sprite = widget.node().add<Image>();
    return widget;
  }
  // Returns the width of the visible photo, or 0.
  static int width(GuildMarkWidget& mark) {
    // load() disables the image but leaves its old sprite in place, so the sprite alone doesn't
    // prove that a photo is visible.
    return mark.sprite->enabled() && mark.sprite->sprite() ? int(mark.sprite->sprite()->shape().width) : 0;
  }
  void waitFor(GuildMarkWidget& mark) {
    // Gives up after 1000 rounds, so a photo that never arrives fails an expectation instead of
    // hanging the test.
    for (int i = 0; i < 1000 && !width(mark); ++i) {
      frame(0);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  }
  const std::string folder = blankDevice.folder + "/photos";
};

TEST_F(GuildMarkTest, EachWidgetShowsItsOwnPhoto) {
  auto fresh = photo(20005), old = photo(20003), others = photo(20007);
  auto &first = mark(), &second = mark(), &late = mark(), &elsewhere = mark(), &reused = mark();
  first.Set(9, fresh);
  reused.Set(9, fresh);
  second.Set(9, fresh);
  // Asks for another photo of guild 9 while the first is loading, so onLoaded() has to request it
  // afterwards.
  late.Set(9, old);
  reused.Set(8, others);
  elsewhere.Set(8, others);
  EXPECT_EQ(width(first), 0) << "the photo must not be shown before it is loaded";
  waitFor(late);
  waitFor(reused);
  EXPECT_EQ(width(first), 5);
  EXPECT_EQ(width(second), 5);
  EXPECT_EQ(width(late), 3);
  EXPECT_EQ(width(reused), 7);
  EXPECT_EQ(width(elsewhere), 7);

  // A late photo of the guild must not replace one that isn't uploaded yet.
  first.Set(9, photo(20009));
  first.SetTex(make<Texture>(2, 1));
  // Its arrival marks the moment at which the photo would also have reached `first`, had SetTex()
  // not reset the mark.
  second.Set(9, 20009);
  waitFor(second);
  EXPECT_EQ(width(second), 9);
  EXPECT_EQ(width(first), 2);
}

}  // namespace
}  // namespace Kelvo
