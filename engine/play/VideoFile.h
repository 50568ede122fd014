#pragma once
#include <memory>

#include "engine/assets/Texture.h"

namespace engine {

// Decodes the pictures of an MP4 file with H.264 video, from memory that the caller must keep alive. Ignores its sound.
class VideoFile {
 public:
  struct Picture {
    double time = 0;  // in seconds since the first picture
    Ref<Texture> texture;
  };
  explicit VideoFile(const Bytes& bytes);  // throws if the file is damaged or has another format
  ~VideoFile();

  bool read(Picture& picture);  // false at the end; throws if the next part of the video is damaged

 private:
  struct Decoder;
  std::unique_ptr<Decoder> decoder_;
};

}  // namespace engine
