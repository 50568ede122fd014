/*
 * Reads and writes sounds with libsndfile. For reading, Reader offers the bytes in memory as a
 * virtual file with its own position, and the constructor opens and checks it. read() then hands
 * out single frames from a block that it refills when used up, and goTo() discards that block.
 * saveSound() is independent of this and writes straight to a path.
 */
#include "engine/play/SoundFile.h"

#include <sndfile.h>

#include <algorithm>
#include <cstring>

namespace engine {

struct SoundFile::Reader {
  explicit Reader(const Bytes& b) : bytes(b) {}
  ~Reader() {
    // Null if opening failed. As reader_ owns this object, the sound is also closed when the
    // constructor of SoundFile throws later.
    if (sound) sf_close(sound);
  }
  static Reader& of(void* data) { return *static_cast<Reader*>(data); }
  static sf_count_t size(void* data) { return of(data).bytes.size(); }
  static sf_count_t tell(void* data) { return of(data).at; }
  static sf_count_t seek(sf_count_t offset, int from, void* data) {
    auto base = from == SEEK_SET ? 0 : from == SEEK_CUR ? tell(data) : size(data);
    // Stays within the data, which read() relies on for its remaining size. In 100 bytes, -10 from
    // the end leads to 90.
    return of(data).at = std::clamp(base + offset, sf_count_t(0), size(data));
  }
  static sf_count_t read(void* to, sf_count_t count, void* data) {
    count = std::clamp(count, sf_count_t(0), size(data) - tell(data));
    if (count > 0) std::memcpy(to, of(data).bytes.begin() + tell(data), size_t(count));
    of(data).at += count;
    return count;
  }
  static sf_count_t write(const void*, sf_count_t, void*) { return 0; }

  const Bytes& bytes;
  sf_count_t at = 0;
  SF_INFO info{};
  SNDFILE* sound = nullptr;
};

SoundFile::SoundFile(const Bytes& bytes) : reader_(std::make_unique<Reader>(bytes)) {
  SF_VIRTUAL_IO memory{Reader::size, Reader::seek, Reader::read, Reader::write, Reader::tell};
  auto& info = reader_->info;
  reader_->sound = sf_open_virtual(&memory, SFM_READ, &info, reader_.get());
  // Without a handle, the library reports the error of the last failed opening for a null pointer.
  if (!reader_->sound) throw Error(std::string("The sound can't be read: ") + sf_strerror(nullptr));
  constexpr int64_t longest = 24 * 3600;  // damaged files may have an absurd length
  if (info.samplerate < 1 || info.channels < 1 || info.frames < 0 || info.frames / info.samplerate > longest)
    throw Error("The sound is damaged");
  block_.resize(size_t(info.channels) * 1024);
}
SoundFile::~SoundFile() = default;

int SoundFile::rate() const { return reader_->info.samplerate; }
double SoundFile::length() const { return double(reader_->info.frames) / rate(); }

void SoundFile::goTo(double seconds) {
  sf_seek(reader_->sound, std::clamp(sf_count_t(seconds * rate()), sf_count_t(0), reader_->info.frames), SEEK_SET);
  // Equal indices mark the block as empty, so the next read() decodes from the new position.
  next_ = end_ = 0;
}

bool SoundFile::read(Frame& frame) {
  auto channels = size_t(reader_->info.channels);
  if (next_ == end_) {
    auto frames = sf_readf_float(reader_->sound, block_.data(), sf_count_t(block_.size() / channels));
    // The indices stay equal, so further calls try again instead of returning old samples.
    if (frames <= 0) return false;
    next_ = 0;
    end_ = size_t(frames) * channels;
  }
  // With one channel, both sides get the same sample; channels after the second are ignored.
  frame = {block_[next_], block_[next_ + (channels > 1)]};
  next_ += channels;
  return true;
}

void saveSound(const std::string& path, std::span<const float> samples, int rate, int channels) {
  int format = path.ends_with(".ogg") ? SF_FORMAT_OGG | SF_FORMAT_VORBIS : SF_FORMAT_WAV | SF_FORMAT_IMA_ADPCM;
  SF_INFO info{};
  info.samplerate = rate;
  info.channels = channels;
  info.format = format;
  std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> file(sf_open(path.c_str(), SFM_WRITE, &info), sf_close);
  if (!file) throw Error(path + " can't be written: " + sf_strerror(nullptr));
  double quality = 0.1;  // 0 to 1
  sf_command(file.get(), SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof(quality));
  constexpr size_t most = 4096;  // the Vorbis encoder crashes if it gets too many at once
  for (size_t at = 0; at < samples.size(); at += most) {
    // Counts samples, not frames, but the library wants whole frames. 4096 is a multiple of one or
    // two channels.
    auto part = samples.subspan(at, std::min(most, samples.size() - at));
    if (sf_write_float(file.get(), part.data(), sf_count_t(part.size())) != sf_count_t(part.size()))
      throw Error(path + " can't be written: " + sf_strerror(file.get()));
  }
}

}  // namespace engine
