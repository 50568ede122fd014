/*
 * Checks encoding, decoding, scaling and render targets with images small enough to work out their
 * bytes by hand. flag() differs between left and right in color and alpha, so mixed up channels or
 * columns show. Two tests set functions that the whole process shares, and reset them to null for
 * the tests that follow.
 */
#include "engine/assets/Texture.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

// Returns an image with a red left half, and a blue, half transparent right half.
Ref<Texture> flag(int width, int height) {
  Bytes pixels = empty;
  for (int i = 0; i < width * height; ++i) {
    // i % width is the column: with a width of 6, columns 0 to 2 are red.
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
  // JPEG doesn't keep exact values, hence the tolerance of 8.
  EXPECT_NEAR(copy->pixels()[0], 255, 8);                       // red
  EXPECT_NEAR(copy->pixels()[(63 * 64 + 63) * 4 + 2], 255, 8);  // blue
  // The alpha of the upper right pixel, which was 128 before encoding.
  EXPECT_EQ(copy->pixels()[63 * 4 + 3], 255);                   // opaque
}

TEST(Texture, ScalesWithBilinearInterpolation) {
  EXPECT_EQ(flag(6, 3)->scaled(6, 3)->pixels(), flag(6, 3)->pixels());
  // The columns are at 0, 0.5, 1 and 1.5. The second one is the rounded middle of red and blue,
  // and the last one repeats the edge.
  Bytes wide{255, 0, 0, 255, 128, 0, 128, 192, 0, 0, 255, 128, 0, 0, 255, 128};
  EXPECT_EQ(flag(2, 1)->scaled(4, 1)->pixels(), wide);
  // Rows are stored from the top, but positions count from the bottom.
  auto high = make<Texture>(1, 2, Bytes{200, 0, 0, 255, 100, 0, 0, 255})->scaled(1, 4);
  // From the bottom, the positions 0, 0.5, 1 and 1.5 give 100, 150, 200 and 200.
  EXPECT_EQ(high->pixels(), (Bytes{200, 0, 0, 255, 200, 0, 0, 255, 150, 0, 0, 255, 100, 0, 0, 255}));
}

TEST(Texture, TargetReturnsTheDrawnPixels) {
  auto target = make<Texture>(1, 1);
  EXPECT_EQ(target->pixels(), (Bytes{0, 0, 0, 0}));
  Texture::readTarget = [](const Texture&) { return Bytes{1, 2, 3, 4}; };
  // The content doesn't matter, as pixels() only checks that there is a copy.
  target->gpuCopy = std::make_shared<int>();
  EXPECT_EQ(target->pixels(), (Bytes{1, 2, 3, 4}));
  Texture::readTarget = nullptr;
}

TEST(Texture, ThrowsForInvalidImages) {
  auto png = flag(64, 64)->toPng(), jpeg = flag(64, 64)->toJpeg(50);
  EXPECT_THROW(Texture::decode({}), Error);
  EXPECT_THROW(Texture::decode(bytesOf("GIF89a")), Error);
  EXPECT_THROW(Texture::decode(ByteView(png).first(60)), Error);
  EXPECT_THROW(Texture::decode(ByteView(jpeg).first(20)), Error);
  for (auto& file : {png, jpeg}) {
    // The limit is inclusive: a side of 64 passes with 64 and fails with 63.
    EXPECT_TRUE(Texture::decode(file, 64));
    EXPECT_THROW(Texture::decode(file, 63), Error);
  }
  // PNG stores the width in bytes 16 to 19, highest byte first, so 64 becomes 0xFF40, which is
  // 65,344.
  png[18] = 0xFF;  // makes the width exceed the limit
  EXPECT_THROW(Texture::decode(png), Error);
  // Four pixels need 16 bytes, not 3.
  EXPECT_THROW(make<Texture>(2, 2, Bytes{1, 2, 3}), Error);
}

TEST(Texture, CapturesNothingWithoutAScreen) {
  EXPECT_FALSE(captureScreen());
  setScreenCapture([] { return flag(2, 2); });
  EXPECT_EQ(captureScreen()->width(), 2);
  setScreenCapture(nullptr);
}

}  // namespace
}  // namespace engine
