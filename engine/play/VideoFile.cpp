#include "engine/play/VideoFile.h"

#include <dlfcn.h>

#include <algorithm>
#include <cstring>

#include "TovakCoreLib/base/ForEach.h"
#include "TovakCoreLib/base/Format.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswscale/swscale.h>

// Only defined in programs with the leak sanitizer.
__attribute__((weak)) void __lsan_disable();
__attribute__((weak)) void __lsan_enable();
}

namespace engine {
namespace {

#define CODEC_FUNCTIONS                                                                                                \
  av_find_input_format, av_frame_alloc, av_frame_free, av_free, av_log_set_level, av_malloc, av_max_alloc,             \
      av_packet_alloc, av_packet_free, av_packet_unref, av_read_frame, av_strerror, avcodec_alloc_context3,            \
      avcodec_find_decoder, avcodec_free_context, avcodec_open2, avcodec_parameters_to_context, avcodec_receive_frame, \
      avcodec_send_packet, avformat_alloc_context, avformat_close_input, avformat_index_get_entries_count,             \
      avformat_index_get_entry, avformat_open_input, avio_alloc_context, avio_context_free
#define SCALE_FUNCTIONS sws_freeContext, sws_getCachedContext, sws_getCoefficients, sws_scale, sws_setColorspaceDetails

// The functions of FFmpeg that are used here. The first video loads them, because FFmpeg needs a hundred other
// libraries, which would slow down the start of all programs.
struct Ffmpeg {
#define FUNCTION_MEMBER(name) decltype(&::name) name = nullptr;
  FOR_EACH(FUNCTION_MEMBER, CODEC_FUNCTIONS, SCALE_FUNCTIONS)
#undef FUNCTION_MEMBER

  Ffmpeg() {
    auto* library = open("libavformat.so." AV_STRINGIFY(LIBAVFORMAT_VERSION_MAJOR));  // also finds those of libavcodec
#define LOAD_FUNCTION(name)                                       \
  name = reinterpret_cast<decltype(name)>(dlsym(library, #name)); \
  if (!name) throw Error(dlerror());
    FOR_EACH(LOAD_FUNCTION, CODEC_FUNCTIONS)
    library = open("libswscale.so." AV_STRINGIFY(LIBSWSCALE_VERSION_MAJOR));
    FOR_EACH(LOAD_FUNCTION, SCALE_FUNCTIONS)
#undef LOAD_FUNCTION
    av_log_set_level(AV_LOG_QUIET);
    av_max_alloc(64 << 20);  // a damaged file may request any amount of memory
  }
  static void* open(const char* file) {
    // One of the libraries never frees the memory that it allocates for the thread that loads it.
    if (__lsan_disable) __lsan_disable();
    auto* library = dlopen(file, RTLD_LAZY);
    if (__lsan_enable) __lsan_enable();
    if (!library) throw Error(dlerror());
    return library;
  }
};

const Ffmpeg& ffmpeg() {
  static const Ffmpeg functions;
  return functions;
}

}  // namespace

struct VideoFile::Decoder {
  explicit Decoder(const Bytes& b) : bytes(b) {}
  ~Decoder() {
    av.sws_freeContext(scaler);
    av.av_frame_free(&frame);
    av.av_packet_free(&packet);
    av.avcodec_free_context(&codec);
    av.avformat_close_input(&container);
    if (input) av.av_free(input->buffer);
    av.avio_context_free(&input);
  }

  static int readInput(void* data, uint8_t* to, int count) {
    auto& self = *static_cast<Decoder*>(data);
    count = int(std::min<int64_t>(count, self.bytes.size() - self.at));
    if (count <= 0) return AVERROR_EOF;
    std::memcpy(to, self.bytes.begin() + self.at, size_t(count));
    self.at += count;
    return count;
  }
  static int64_t seekInput(void* data, int64_t offset, int from) {
    auto& self = *static_cast<Decoder*>(data);
    int64_t size = self.bytes.size();
    if (from == AVSEEK_SIZE) return size;
    auto base = from == SEEK_SET ? 0 : from == SEEK_CUR ? self.at : size;
    return self.at = std::clamp<int64_t>(base + offset, 0, size);
  }

  int check(int result) const {
    if (result >= 0) return result;
    char reason[AV_ERROR_MAX_STRING_SIZE] = "";
    av.av_strerror(result, reason, sizeof(reason));
    throw Error(reason);
  }

  void openContainer() {
    constexpr int bufferSize = 32 << 10;
    auto* buffer = static_cast<uint8_t*>(av.av_malloc(bufferSize));
    input = av.avio_alloc_context(buffer, bufferSize, 0, this, readInput, nullptr, seekInput);
    container = av.avformat_alloc_context();
    container->pb = input;
    container->io_open = [](auto...) { return AVERROR(EPERM); };  // the file may refer to others
    check(av.avformat_open_input(&container, "", av.av_find_input_format("mp4"), nullptr));
    for (unsigned i = 0; i < container->nb_streams; ++i) {
      auto* one = container->streams[i];
      if (!stream && one->codecpar->codec_type == AVMEDIA_TYPE_VIDEO)
        stream = one;
      else
        one->discard = AVDISCARD_ALL;
    }
    if (!stream) throw Error("the file has no video");
    for (int i = 0; i < av.avformat_index_get_entries_count(stream); ++i)
      if (auto* part = av.avformat_index_get_entry(stream, i); part->pos + part->size > bytes.size())
        throw Error("the file is incomplete");
  }

  void openCodec() {
    auto& coded = *stream->codecpar;
    if (coded.codec_id != AV_CODEC_ID_H264) throw Error("the video isn't encoded as H.264");
    constexpr int maxPixels = 1920 * 1088;  // the height is a multiple of 16
    if (int64_t(coded.width) * coded.height > maxPixels)
      throw Error(format("{0} x {1} pixels are too many", coded.width, coded.height));
    codec = av.avcodec_alloc_context3(av.avcodec_find_decoder(AV_CODEC_ID_H264));
    check(av.avcodec_parameters_to_context(codec, &coded));
    codec->max_pixels = maxPixels;
    codec->thread_count = 1;
    check(av.avcodec_open2(codec, nullptr, nullptr));
    packet = av.av_packet_alloc();
    frame = av.av_frame_alloc();
  }

  // Decodes the next picture into `frame`. Returns false at the end.
  bool next() {
    constexpr int most = 100;  // parts of the file without a picture
    for (int i = 0; i < most; ++i) {
      int result = av.avcodec_receive_frame(codec, frame);
      if (result == AVERROR_EOF) return false;
      if (result != AVERROR(EAGAIN)) return check(result) >= 0;
      av.av_packet_unref(packet);
      bool atEnd = av.av_read_frame(container, packet) < 0;
      check(av.avcodec_send_packet(codec, atEnd ? nullptr : packet));
    }
    throw Error("the video is damaged");
  }

  // Converts the picture in `frame`.
  Ref<Texture> convert() {
    int width = frame->width, height = frame->height;
    scaler = av.sws_getCachedContext(scaler, width, height, AVPixelFormat(frame->format), width, height,
                                     AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr);
    if (!scaler) throw Error("the video has an unknown format");
    constexpr int same = 1 << 16;  // brightness, contrast and saturation remain the same
    av.sws_setColorspaceDetails(scaler, av.sws_getCoefficients(frame->colorspace),
                                frame->color_range == AVCOL_RANGE_JPEG, av.sws_getCoefficients(SWS_CS_DEFAULT), 1, 0,
                                same, same);
    Bytes pixels;
    constexpr int excess = 64;  // bytes that may be written after the last row
    pixels.resize(width * height * 4 + excess);
    uint8_t* rows[] = {pixels.data()};
    int rowSize[] = {width * 4};
    av.sws_scale(scaler, frame->data, frame->linesize, 0, height, rows, rowSize);
    pixels.resize(width * height * 4);
    return make<Texture>(width, height, std::move(pixels));
  }

  // Returns the time of the picture in `frame`. Damaged files may have any, so it never goes back or far ahead.
  double nextTime() {
    constexpr double longest = 10;
    double before = std::exchange(stamp, double(frame->best_effort_timestamp) * av_q2d(stream->time_base));
    if (std::exchange(hasStarted, true) && stamp > before) time += std::min(stamp - before, longest);
    return time;
  }

  const Ffmpeg& av = ffmpeg();
  const Bytes& bytes;
  int64_t at = 0;
  AVIOContext* input = nullptr;
  AVFormatContext* container = nullptr;
  AVStream* stream = nullptr;
  AVCodecContext* codec = nullptr;
  AVPacket* packet = nullptr;
  AVFrame* frame = nullptr;
  SwsContext* scaler = nullptr;
  double time = 0, stamp = 0;  // of the last picture, since the first one and as stored in the file
  bool hasStarted = false;
};

VideoFile::VideoFile(const Bytes& bytes) : decoder_(std::make_unique<Decoder>(bytes)) {
  decoder_->openContainer();
  decoder_->openCodec();
}
VideoFile::~VideoFile() = default;

bool VideoFile::read(Picture& picture) {
  if (!decoder_->next()) return false;
  picture.time = decoder_->nextTime();
  picture.texture = decoder_->convert();
  return true;
}

}  // namespace engine
