#include "engine/play/VideoPlayer.h"

#include <algorithm>
#include <atomic>
#include <deque>
#include <mutex>

#include "engine/platform/Files.h"
#include "engine/platform/Threads.h"
#include "engine/play/VideoFile.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace engine {

// A video whose pictures are decoded on the thread for videos, a few ahead of the main thread.
class VideoPlayer::Stream : public Object {
 public:
  Stream(Text path, Bytes file) : path_(std::move(path)), file_(std::move(file)) {}

  // Starts to decode the next pictures, unless there are enough, or the video can't be played.
  void decode() {
    if (isFull() || isBusy_.exchange(true)) return;
    runForVideos([self = Ref(this)] {
      try {
        auto isWanted = [&] { return self->refCount() > 1; };  // false once the player has another video
        while (isWanted() && !self->isFull()) self->add(self->next());
        self->isBusy_ = false;
      } catch (const std::exception& fault) {
        Logger::warning(format("The video {0} can't be played: {1}", self->path_, fault.what()));
      }
    });
  }
  // Advances the time, but not beyond the decoded pictures. Returns the picture that is due, or null if that is still
  // the same one. The first one is always due.
  Ref<Texture> take(double& time, double delta) {
    std::lock_guard guard(lock_);
    if (ahead_.empty()) return nullptr;
    time = std::min(time + delta, ahead_.back().time);
    Ref<Texture> due;
    for (; !ahead_.empty() && ahead_.front().time <= time; ahead_.pop_front()) due = ahead_.front().texture;
    return due;
  }

 private:
  bool isFull() {
    constexpr size_t enough = 4;
    std::lock_guard guard(lock_);
    return ahead_.size() >= enough;
  }
  void add(VideoFile::Picture picture) {
    std::lock_guard guard(lock_);
    ahead_.push_back(std::move(picture));
  }
  // Decodes the next picture. The last one is followed by the first.
  VideoFile::Picture next() {
    VideoFile::Picture picture;
    if (!decoder_ || !decoder_->read(picture)) {
      if (file_.isAbsent()) file_ = load();
      decoder_ = std::make_unique<VideoFile>(file_);
      if (!decoder_->read(picture)) throw Error("it has no pictures");
      start_ = end_;
    }
    picture.time += start_;
    constexpr double shortest = 1. / 60;
    end_ = picture.time + std::max(picture.time - last_, shortest);  // shown as long as the previous one
    last_ = picture.time;
    return picture;
  }
  Bytes load() const {
    constexpr int64_t largest = 64 << 20;
    if (files::size(path_) > largest) throw Error("it is larger than 64 MB");
    return files::read(path_);
  }

  const Text path_;
  Bytes file_;
  std::unique_ptr<VideoFile> decoder_;
  double start_ = 0, last_ = 0, end_ = 0;  // times of the current repetition, the last picture and its end
  std::atomic<bool> isBusy_ = false;       // remains true after an error
  std::mutex lock_;
  std::deque<VideoFile::Picture> ahead_;
};

void VideoPlayer::prepare(const Text& path, Bytes file) {
  stream_ = make<Stream>(path, std::move(file));
  stream_->decode();
  picture_ = nullptr;
  time_ = 0;
  plays_ = false;
}

void VideoPlayer::onFrame() {
  if (!stream_) return;
  if (auto due = stream_->take(time_, plays_ ? frameTime.delta : 0)) picture_ = due;
  stream_->decode();
}

}  // namespace engine
