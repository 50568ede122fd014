#pragma once
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/Base.h"

namespace engine {

// Decodes a sound from memory that the caller must keep alive.
class SoundFile {
 public:
  struct Frame {
    float left = 0, right = 0;
  };
  explicit SoundFile(const Bytes& bytes);  // throws if the data can't be decoded
  ~SoundFile();

  int rate() const;       // frames per second
  double length() const;  // in seconds
  void goTo(double seconds);
  bool read(Frame& frame);  // false at the end

 private:
  struct Reader;
  std::unique_ptr<Reader> reader_;
  std::vector<float> block_;  // samples decoded in advance
  size_t next_ = 0, end_ = 0;
};

// Writes a ".wav" file with four bits for each sample, or an ".ogg" file. With two channels, samples alternate between
// left and right.
void saveSound(const std::string& path, std::span<const float> samples, int rate, int channels);

}  // namespace engine
