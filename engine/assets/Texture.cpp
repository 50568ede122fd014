/*
 * Converts images between PNG, JPEG and plain RGBA bytes, scales them, and reads render targets
 * back. decode() chooses the codec by the first bytes of the file, and both decoders check the
 * size in the header before they allocate memory for pixels. The encoders and scaled() take their
 * input from pixels(), which may fetch a new copy from the graphics card. Errors of the codecs
 * become exceptions, for JPEG by way of a longjmp that has to end before C++ objects are involved.
 */
#include "engine/assets/Texture.h"

#include <csetjmp>
#include <cstdio>
#include <memory>

#include <jpeglib.h>
#include <png.h>

#include "TovakCoreLib/base/Format.h"

namespace engine {
namespace {

// Throws for sizes that no screen can show, since a small file may claim any size.
void checkSize(int64_t width, int64_t height, int limit = Texture::maxSide) {
  // The 64-bit product can't overflow here. The limit is 67,108,864 pixels: 16384 x 4096 passes,
  // 16384 x 4097 doesn't. Four bytes for each of them are at most 268,435,456, so later sizes fit
  // an int.
  if (width < 1 || height < 1 || width > limit || height > limit || width * height > (64 << 20))
    throw Error(format("An image can't have {0} x {1} pixels", width, height));
}

Ref<Texture> decodePng(ByteView file, int limit) {
  png_image image{.version = PNG_IMAGE_VERSION};
  // Frees the state of the decoder on every way out, including the exceptions below.
  std::unique_ptr<png_image, decltype(&png_image_free)> cleanUp(&image, png_image_free);
  if (!png_image_begin_read_from_memory(&image, file.data(), file.size()))
    throw Error(format("PNG: {0}", image.message));
  checkSize(image.width, image.height, limit);
  // Asks for conversion, so that gray or palette images also arrive with four channels.
  // PNG_IMAGE_SIZE depends on the format, so this must come before it.
  image.format = PNG_FORMAT_RGBA;
  Bytes pixels;
  pixels.resize(int(PNG_IMAGE_SIZE(image)));
  // A row stride of 0 means rows without gaps, from the top, as Texture stores them.
  if (!png_image_finish_read(&image, nullptr, pixels.data(), 0, nullptr))
    throw Error(format("PNG: {0}", image.message));
  return make<Texture>(int(image.width), int(image.height), std::move(pixels));
}

// The library reports errors by a longjmp, so functions that call it must not have local variables with destructors.
struct JpegFailure : jpeg_error_mgr {
  JpegFailure() {
    // Fills in all default handlers, so it must come before the two replacements.
    jpeg_std_error(this);
    // The default handler would end the process. This one stores the message in the failure
    // object, which outlives the jump, and returns to the latest setjmp().
    error_exit = [](j_common_ptr codec) {
      auto& failure = *static_cast<JpegFailure*>(codec->err);
      codec->err->format_message(codec, failure.message);
      longjmp(failure.back, 1);
    };
    // Drops warnings, which don't stop the codec.
    emit_message = [](j_common_ptr, int) {};
  }
  jmp_buf back;
  char message[JMSG_LENGTH_MAX] = "";
};

// Reads the size if `pixels` is null, and the pixels otherwise.
bool readJpeg(jpeg_decompress_struct& codec, JpegFailure& failure, ByteView file, uint8_t* pixels) {
  // Each call sets its own target for the jump, since a jmp_buf is valid only until the function
  // that called setjmp() returns.
  if (setjmp(failure.back)) return false;
  if (!pixels) {
    jpeg_mem_src(&codec, file.data(), file.size());
    jpeg_read_header(&codec, TRUE);
    // jpeg_read_header() chooses a default color space, so this has to follow it, and to precede
    // jpeg_start_decompress().
    codec.out_color_space = JCS_EXT_RGBA;
    return true;
  }
  jpeg_start_decompress(&codec);
  while (codec.output_scanline < codec.output_height) {
    // jpeg_read_scanlines() advances output_scanline, which also selects the next row of the
    // buffer.
    JSAMPROW row = pixels + size_t(codec.output_scanline) * codec.output_width * 4;
    jpeg_read_scanlines(&codec, &row, 1);
  }
  return true;
}

Ref<Texture> decodeJpeg(ByteView file, int limit) {
  JpegFailure failure;
  jpeg_decompress_struct codec{};
  codec.err = &failure;
  jpeg_create_decompress(&codec);
  // Lives here and not in readJpeg(), because a longjmp doesn't run the destructors of the
  // functions it leaves.
  std::unique_ptr<jpeg_decompress_struct, decltype(&jpeg_destroy_decompress)> cleanUp(&codec, jpeg_destroy_decompress);
  if (!readJpeg(codec, failure, file, nullptr)) throw Error(format("JPEG: {0}", failure.message));
  checkSize(codec.image_width, codec.image_height, limit);
  Bytes pixels;
  pixels.resize(int(codec.image_width * codec.image_height * 4));
  // Continues with the same codec, which has already read the header.
  if (!readJpeg(codec, failure, file, pixels.data())) throw Error(format("JPEG: {0}", failure.message));
  return make<Texture>(int(codec.image_width), int(codec.image_height), std::move(pixels));
}

// `file` and `size` are references to variables of the caller, so the buffer can still be freed
// after a jump.
bool writeJpeg(jpeg_compress_struct& codec, JpegFailure& failure, const Texture& texture, const Bytes& pixels,
               int quality, uint8_t*& file, unsigned long& size) {
  if (setjmp(failure.back)) return false;
  jpeg_mem_dest(&codec, &file, &size);
  codec.image_width = texture.width();
  codec.image_height = texture.height();
  codec.input_components = 4;
  codec.in_color_space = JCS_EXT_RGBX;
  // The defaults depend on the input color space, and would overwrite a quality that was set
  // earlier.
  jpeg_set_defaults(&codec);
  jpeg_set_quality(&codec, quality, TRUE);
  jpeg_start_compress(&codec, TRUE);
  while (codec.next_scanline < codec.image_height) {
    auto row = const_cast<JSAMPROW>(pixels.data()) + size_t(codec.next_scanline) * texture.width() * 4;
    jpeg_write_scanlines(&codec, &row, 1);
  }
  jpeg_finish_compress(&codec);
  return true;
}

Ref<Texture> (*screenCapture)() = nullptr;

}  // namespace

Texture::Texture(int width, int height, Bytes pixels) : width_(width), height_(height), pixels_(std::move(pixels)) {
  checkSize(width, height);
  // checkSize() must come first, as it keeps this product within the range of an int.
  if (pixels_.size() != width * height * 4)
    throw Error(format("{0} bytes don't match an image of {1} x {2} pixels", pixels_.size(), width, height));
}

Texture::Texture(int width, int height) : width_(width), height_(height), isTarget_(true) { checkSize(width, height); }

// A render target with a copy on the graphics card is read again at each call, which also changes
// the bytes behind references returned earlier. If it can't be read, the last pixels remain, or an
// empty buffer is created at full size.
const Bytes& Texture::pixels() const {
  if (isTarget_ && gpuCopy && readTarget) pixels_ = readTarget(*this);
  if (isTarget_ && pixels_.isEmpty()) pixels_.resize(width_ * height_ * 4);
  return pixels_;
}

Ref<Texture> Texture::decode(ByteView file, int limit) {
  if (textOf(file).starts_with("\x89PNG")) return decodePng(file, limit);
  if (textOf(file).starts_with("\xFF\xD8")) return decodeJpeg(file, limit);
  throw Error("The image is neither PNG nor JPEG");
}

Bytes Texture::toPng() const {
  png_image image{.version = PNG_IMAGE_VERSION};
  image.width = width_;
  image.height = height_;
  image.format = PNG_FORMAT_RGBA;
  // An upper limit for the compressed size. Writing replaces it by the real size, to which the
  // buffer is then cut.
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
  Bytes file;
  file.resize(int(size));
  if (!png_image_write_to_memory(&image, file.data(), &size, 0, pixels().data(), 0, nullptr))
    throw Error(format("PNG: {0}", image.message));
  file.resize(int(size));
  return file;
}

Bytes Texture::toJpeg(int quality) const {
  auto& pixels = this->pixels();
  JpegFailure failure;
  jpeg_compress_struct codec{};
  codec.err = &failure;
  jpeg_create_compress(&codec);
  uint8_t* buffer = nullptr;
  unsigned long size = 0;
  bool written = writeJpeg(codec, failure, *this, pixels, quality, buffer, size);
  jpeg_destroy_compress(&codec);
  // jpeg_mem_dest() allocates with malloc(), and destroying the codec doesn't release this buffer,
  // so it needs free() whether or not writing succeeded.
  std::unique_ptr<uint8_t, decltype(&free)> cleanUp(buffer, free);
  if (!written) throw Error(format("JPEG: {0}", failure.message));
  return Bytes(buffer, buffer + size);
}

Ref<Texture> Texture::scaled(int width, int height) const {
  checkSize(width, height);
  auto& source = this->pixels();
  Bytes pixels;
  pixels.resize(width * height * 4);
  // The two source pixels next to a position, and the interpolation factor between them.
  struct Between {
    int first, second;
    float share;
  };
  // From 2 pixels to 4, i = 1 is at 0.5, halfway between pixels 0 and 1. i = 3 is at 1.5, where
  // both neighbors are limited to pixel 1, so the edge is repeated and nothing is read beyond it.
  auto between = [](int i, int size, int sourceSize) {
    float place = float(i) * float(sourceSize) / float(size);
    int first = std::min(int(place), sourceSize - 1);
    return Between{first, std::min(first + 1, sourceSize - 1), place - float(first)};
  };
  auto* to = pixels.data();
  for (int row = 0; row < height; ++row) {
    // From 2 rows to 4, row 2 has the position 1 * 2 / 4 = 0.5, and mixes the lower source row
    // with the upper one in equal parts.
    auto y = between(height - 1 - row, height, height_);  // positions count from the bottom
    auto* low = source.data() + size_t(height_ - 1 - y.first) * width_ * 4;
    auto* high = source.data() + size_t(height_ - 1 - y.second) * width_ * 4;
    for (int column = 0; column < width; ++column) {
      auto x = between(column, width, width_);
      for (int channel = 0; channel < 4; ++channel) {
        auto along = [&](const uint8_t* line) {
          float from = line[x.first * 4 + channel], end = line[x.second * 4 + channel];
          return from + (end - from) * x.share;
        };
        // Interpolates along both rows, then between them. Adding 0.5 rounds to the nearest value:
        // halfway between 255 and 128 is 191.5, which gives 192.
        float below = along(low);
        *to++ = uint8_t(below + (along(high) - below) * y.share + 0.5f);
      }
    }
  }
  return make<Texture>(width, height, std::move(pixels));
}

Ref<Texture> captureScreen() { return screenCapture ? screenCapture() : nullptr; }
// Passing null removes the function, and captureScreen() returns null again.
void setScreenCapture(Ref<Texture> (*capture)()) { screenCapture = capture; }

}  // namespace engine
