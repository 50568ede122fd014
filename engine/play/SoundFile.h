#pragma once
#include <memory>
#include <vector>

#include "engine/Base.h"

namespace engine {

// Unpacks a sound from memory that somebody else holds.
class SoundFile {
 public:
  struct Frame {
    float left = 0, right = 0;
  };
  explicit SoundFile(const Bytes& bytes);  // throws when it can't be read
  ~SoundFile();

  int rate() const;       // frames in a second
  double length() const;  // in seconds
  void goTo(double seconds);
  bool read(Frame& frame);  // false at the end

 private:
  struct Reader;
  std::unique_ptr<Reader> reader_;
  std::vector<float> block_;  // unpacked ahead
  size_t next_ = 0, end_ = 0;
};

}  // namespace engine
