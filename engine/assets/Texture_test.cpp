#include "engine/assets/Texture.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

// The left half red, the right half blue and half transparent.
Ref<Texture> flag(int width, int height) {
  Bytes pixels = empty;
  for (int i = 0; i < width * height; ++i) {
    bool left = i % width < width / 2;
    pixels.addAll(left ? Bytes{255, 0, 0, 255} : Bytes{0, 0, 255, 128});
  }
  return make<Texture>(width, height, pixels);
}

TEST(Texture, PngKeepsEveryPixel) {
  auto picture = flag(6, 3);
  auto copy = Texture::decode(picture->toPng());
  EXPECT_EQ(copy->width(), 6);
  EXPECT_EQ(copy->height(), 3);
  EXPECT_EQ(copy->pixels(), picture->pixels());
}

TEST(Texture, JpegIsSmallerWithLessQuality) {
  auto picture = flag(64, 64);
  auto good = picture->toJpeg(95), poor = picture->toJpeg(5);
  EXPECT_LT(poor.size(), good.size());
  auto copy = Texture::decode(good);
  ASSERT_EQ(copy->width(), 64);
  EXPECT_NEAR(copy->pixels()[0], 255, 8);                       // red
  EXPECT_NEAR(copy->pixels()[(63 * 64 + 63) * 4 + 2], 255, 8);  // blue
  EXPECT_EQ(copy->pixels()[63 * 4 + 3], 255);                   // opaque
}

TEST(Texture, ScalesByTheMean) {
  auto small = flag(4, 4)->scaled(1, 1);
  EXPECT_EQ(small->pixels(), (Bytes{128, 0, 128, 192}));
  auto large = flag(2, 1)->scaled(4, 2);
  EXPECT_EQ(large->pixels(), flag(4, 2)->pixels());
}

TEST(Texture, RefusesWhatIsNoPicture) {
  auto png = flag(64, 64)->toPng(), jpeg = flag(64, 64)->toJpeg(50);
  EXPECT_THROW(Texture::decode({}), Error);
  EXPECT_THROW(Texture::decode(bytesOf("GIF89a")), Error);
  EXPECT_THROW(Texture::decode(ByteView(png).first(60)), Error);
  EXPECT_THROW(Texture::decode(ByteView(jpeg).first(20)), Error);
  png[18] = 0xFF;  // a width of 65,344 and more
  EXPECT_THROW(Texture::decode(png), Error);
  EXPECT_THROW(make<Texture>(2, 2, Bytes{1, 2, 3}), Error);
}

TEST(Texture, NoScreenNoPicture) {
  EXPECT_FALSE(captureScreen());
  setScreenCapture([] { return flag(2, 2); });
  EXPECT_EQ(captureScreen()->width(), 2);
  setScreenCapture(nullptr);
}

}  // namespace
}  // namespace engine
