/*
 * Turns records into a compact byte stream and back, with the same methods for both directions: a
 * writer copies each value into a growing vector through room(), a reader gets it from the given
 * bytes through take(), which throws at their end. Presence bits and booleans go through bit(),
 * which gathers eight of them in one byte amid the other data. That open byte and the last team ID
 * carry over from value to value, so a reader has to visit the same members in the same order as
 * the writer. finish() ends the writing and cuts off the spare room.
 */
#include "KelvoBattleLib/protocol/SynchronizerMem.h"

#include <bit>
#include <cstring>

#include "TovakCoreLib/base/DateTime.h"
#include "TovakCoreLib/math/Values.h"
#include "TovakCoreLib/math/Vector3.h"

namespace KelvoBattleLib {

static_assert(std::endian::native == std::endian::little, "numbers are copied as they stand");

// Appends behind the bytes that are already there. The vector gets 512 bytes of spare room, so its
// size isn't the length of the data until finish() has run.
SynchronizerMem::SynchronizerMem(std::vector<uint8_t>* out) : out_(out) {
  auto used = out->size();
  out->resize(used + 512);
  start_ = out->data();
  next_ = start_ + used;
  end_ = start_ + out->size();
  packed_ = Packed::Writes;
}

SynchronizerMem::SynchronizerMem(std::span<const uint8_t> bytes) {
  start_ = next_ = const_cast<uint8_t*>(bytes.data());
  end_ = start_ + bytes.size();
  packed_ = Packed::Reads;
}

SynchronizerMem::SynchronizerMem(const Ref<const Buffer>& buffer) : SynchronizerMem(std::span(buffer->bytes)) {
  buffer_ = buffer;
}

SynchronizerMem::SynchronizerMem(const Segment& segment)
    : SynchronizerMem(std::span(segment.data(), size_t(segment.count))) {
  buffer_ = segment.buffer;
}

// A second call, such as the one from the destructor, does nothing. Without an open byte and with
// null pointers, even a single late bit finds no room and ends in the error of grow().
void SynchronizerMem::finish() {
  if (!out_ || !start_) return;
  out_->resize(next_ - start_);
  start_ = next_ = end_ = nullptr;
  openByte_ = 0;
  openBit_ = fullByte;
}

// Resizing can move the data, so next_ is carried over as a distance from the start. Doubling
// keeps such moves rare; used + size covers a value that wouldn't fit even then.
void SynchronizerMem::grow(size_t size) {
  if (!start_) throw Error("written after finish()");
  size_t used = next_ - start_;
  out_->resize(std::max(out_->size() * 2, used + size));
  start_ = out_->data();
  next_ = start_ + used;
  end_ = start_ + out_->size();
}

void SynchronizerMem::endOfData() const {
  throw EndOfDataError("unexpected end of data at " + std::string(lastField()));
}

inline uint8_t* SynchronizerMem::room(size_t size) {
  if (size_t(end_ - next_) < size) grow(size);
  return std::exchange(next_, next_ + size);
}

inline const uint8_t* SynchronizerMem::take(size_t size) {
  if (size_t(end_ - next_) < size) endOfData();
  return std::exchange(next_, next_ + size);
}

template <class T>
void SynchronizerMem::plain(T& v) {
  if (out_)
    std::memcpy(room(sizeof v), &v, sizeof v);
  else
    std::memcpy(&v, take(sizeof v), sizeof v);
}

// Returns the bit that was read or, while writing, "set" itself, so callers can branch in the same
// way for both directions. The byte is reserved with its first bit and filled later, when other
// data may already stand behind it. Its position is an index, not a pointer, because grow() can
// move the buffer.
inline bool SynchronizerMem::bit(bool set) {
  if (openBit_ == fullByte) {
    openBit_ = 1;
    openByte_ = next_ - start_;
    if (out_)
      *room(1) = 0;
    else
      take(1);
  }
  auto& byte = start_[openByte_];
  auto mask = uint8_t(openBit_);
  openBit_ <<= 1;
  if (!out_) return byte & mask;
  if (set) byte |= mask;
  return set;
}

// Counts the unused bits of the open byte too: after its first bit openBit_ is 2, which leaves 8 -
// 1 = 7.
int64_t SynchronizerMem::bitsLeft() const { return int64_t(end_ - next_) * 8 + 8 - std::countr_zero(openBit_); }

// Checks the count against the remaining data before any memory is allocated for it, since the data may be malicious.
int SynchronizerMem::readCount(size_t bitsEach) {
  int32_t count = 0;
  plain(count);
  // Has to come first, since the product of a negative count would pass the comparison below.
  if (count < 0) throw Error("negative count at " + std::string(lastField()));
  if (int64_t(count) * int64_t(bitsEach) > bitsLeft()) endOfData();
  return count;
}

template <class T>
void SynchronizerMem::plainList(List<T>& v) {
  if (!bit(!v.isAbsent())) {
    v = nullptr;
  } else if (out_) {
    int32_t count = v.size();
    plain(count);
    if (count) std::memcpy(room(count * sizeof(T)), v.data(), count * sizeof(T));
  } else {
    v.resize(readCount(8 * sizeof(T)));
    if (v.size()) std::memcpy(v.data(), take(v.size() * sizeof(T)), v.size() * sizeof(T));
  }
}

void SynchronizerMem::checkVersion(int32_t version) {
  // While writing, this still equals the version after plain(), so only a reader can throw.
  int32_t stored = version;
  plain(stored);
  if (stored != version)
    throw CheckVersionErrorException("layout " + std::to_string(stored) + " instead of " + std::to_string(version));
}

void SynchronizerMem::value(bool& v) { v = bit(v); }

void SynchronizerMem::writeString(std::string_view text) {
  // Five bytes are enough for a 32-bit length in groups of 7 bits, lowest group first; the high
  // bit tells that another follows, so 300 becomes ac 02. Length bytes that weren't needed are
  // given back through next_.
  auto* at = room(text.size() + 5);
  auto length = uint32_t(text.size());
  for (; length >= 0x80; length >>= 7) *at++ = uint8_t(length | 0x80);
  *at++ = uint8_t(length);
  std::memcpy(at, text.data(), text.size());
  next_ = at + text.size();
}

std::string SynchronizerMem::readString() {
  if (out_) throw Error("ReadString called while writing");
  uint64_t length = 0;
  for (int shift = 0;; shift += 7) {
    uint8_t byte = *take(1);
    length |= uint64_t(byte & 0x7F) << shift;
    if (!(byte & 0x80)) break;
    // The fifth byte must be the last. Five groups can still hold 35 bits, hence the 64-bit length
    // and the comparison with INT32_MAX.
    if (shift == 28) throw Error("malformed text length at " + std::string(lastField()));
  }
  if (length > INT32_MAX) throw Error("malformed text length at " + std::string(lastField()));
  auto* bytes = take(length);
  return {reinterpret_cast<const char*>(bytes), length};
}

void SynchronizerMem::value(Text& v) {
  if (!bit(!v.isAbsent()))
    v = nullptr;
  else if (out_)
    writeString(v);
  else
    v = readString();
}

void SynchronizerMem::value(Bytes& v) {
  if (!bit(!v.isAbsent())) return;  // if it is absent, the value stays unchanged
  int32_t count = v.size();
  plain(count);
  if (!out_) {
    if (count < 0) throw Error("negative count at " + std::string(lastField()));
    v.resize(int(std::min<int64_t>(count, end_ - next_)));  // truncated data gives the bytes that are left
    count = v.size();
  }
  if (count == 0) return;
  if (out_)
    std::memcpy(room(count), v.data(), count);
  else
    std::memcpy(v.data(), take(count), count);
}

void SynchronizerMem::value(Segment& v) {
  if (out_) {
    plain(v.count);
    if (v.count) std::memcpy(room(v.count), v.data(), v.count);
    return;
  }
  int count = readCount(8);
  auto* bytes = take(count);
  // The offset counts from the start of the whole buffer, even if this reader began at a segment
  // within it.
  if (buffer_)
    v = {buffer_, int(bytes - buffer_->bytes.data()), count};
  else
    v = Segment::of({bytes, bytes + count});
}

void SynchronizerMem::value(DateTime& v) {
  int64_t ticks = v.ticks();
  plain(ticks);
  if (!out_) v = DateTime(ticks, DateKind::Utc);
}

void SynchronizerMem::value(Vector3& v) {
  // A set bit means that no numbers follow, the reverse of a presence bit. A reader computes this
  // from the old value, which bit() then ignores.
  bool isZero = v == Vector3();
  if (bit(isZero)) {
    if (!out_) v = {};
    return;
  }
  plain(v.x), plain(v.y), plain(v.z);
}

void SynchronizerMem::value(Vec3& v) { plain(v.x), plain(v.y), plain(v.z); }
void SynchronizerMem::value(GridPos& v) { plain(v.X), plain(v.Y); }
void SynchronizerMem::value(Tuple2& v) { plain(v.x), plain(v.y); }

// There is no presence bit, so a count of zero is read as an absent list, even if an empty one was
// written.
void SynchronizerMem::value(List<bool>& v) {
  if (v.size() > INT16_MAX && out_) throw Error("more than 32767 flags at " + std::string(lastField()));
  auto count = int16_t(v.size());
  plain(count);
  if (out_) {
    for (bool flag : v) bit(flag);
    return;
  }
  if (count < 0) throw Error("negative count at " + std::string(lastField()));
  if (count > bitsLeft()) endOfData();
  v = nullptr;
  if (count) v.resize(count);
  for (bool& flag : v) flag = bit(false);
}

void SynchronizerMem::value(List<Text>& v) {
  if (!bit(!v.isAbsent())) {
    v = nullptr;
  } else if (out_) {
    int32_t count = v.size();
    plain(count);
    for (auto& text : v) writeString(text);
  } else {
    // A text takes at least its length byte, hence 8 bits. The elements have no presence bits of
    // their own.
    int count = readCount(8);
    v = empty;
    for (int i = 0; i < count; ++i) v.add(readString());
  }
}

void SynchronizerMem::value(List<Vector3>& v) {
  if (!bit(!v.isAbsent())) {
    v = nullptr;
    return;
  }
  int32_t count = v.size();
  if (out_)
    plain(count);
  else
    count = readCount(1), v = empty;
  for (int i = 0; i < count; ++i) value(out_ ? v[i] : v.add({}));
}

void SynchronizerMem::value(List<Vec3>& v) {
  if (!bit(!v.isAbsent())) {
    v = nullptr;
    return;
  }
  int32_t count = v.size();
  if (out_)
    plain(count);
  else
    v.resize(count = readCount(96));
  for (Vec3& item : v) value(item);
}

void SynchronizerMem::value(Set<int32_t>& v) {
  if (!bit(!v.isAbsent())) {
    v = nullptr;
    return;
  }
  int32_t count = v.size();
  plain(count);
  if (out_) {
    for (int32_t item : v) plain(item);
    return;
  }
  // Items are added one by one, so memory grows only with data that exists; if the count is too
  // large, plain() throws at the end.
  v = empty;
  for (int i = 0; i < count; ++i) {  // a negative count gives an empty set
    int32_t item = 0;
    plain(item);
    v.add(item);
  }
}

// The number follows only if it differs from the previous team ID in the stream, so skipping one
// while reading would give wrong values to those behind it.
void SynchronizerMem::teamId(uint64_t& id) {
  if (bit(id != lastTeamId_)) {
    plain(id);
    lastTeamId_ = id;
  }
  id = lastTeamId_;
}

void SynchronizerMem::path(Text& path) {
  if (out_) return writeString(path);
  auto text = readString();
  path = text.empty() ? Text() : Text(std::move(text));
}

void SynchronizerMem::record(RefBase& record, const RecordType& type) {
  if (!bit(bool(record))) return;  // if it is absent, the record stays unchanged
  if (out_) {
    static_cast<Record*>(record.object())->syncWithHeader(*this);
    return;
  }
  // Reading goes into a new record that is swapped in at the end, so after an error the caller
  // still has its old one.
  auto fresh = type.make();
  if (!fresh) throw Error("can't create a " + std::string(type.name) + ": it has no default constructor");
  // A record may contain its own type, with only one bit per level.
  if (++depth_ > 100) throw Error("records nest too deep");
  fresh->syncWithHeader(*this);
  --depth_;
  record.swap(fresh);
}

// A negative count stands for an absent collection. Null elements can take a single bit, so
// readCount() can't ask for more than that.
ISynchronizer::Presence SynchronizerMem::beginCollection(int& count, CollectionKind kind, int) {
  if (!bit(count >= 0)) return Presence::Absent;
  if (kind == CollectionKind::ByteMap) {
    if (out_ && count > 255) throw Error("more than 255 entries at " + std::string(lastField()));
    auto byte = uint8_t(count);
    plain(byte);
    count = byte;
  } else if (out_) {
    plain(count);
  } else {
    count = readCount(1);
  }
  return Presence::Present;
}

std::vector<uint8_t> toBytes(const Record& record) {
  std::vector<uint8_t> bytes;
  SynchronizerMem writer(&bytes);
  const_cast<Record&>(record).syncWithHeader(writer);  // writing doesn't change the record
  // Can't be left to the destructor, which runs after the return value has been made.
  writer.finish();
  return bytes;
}

void fromBytes(std::span<const uint8_t> bytes, Record& record) {
  SynchronizerMem reader(bytes);
  record.syncWithHeader(reader);
}

// Records and byte arrays that are absent in "from" stay as they are in "to".
void copyFields(const Record& from, Record& to) { fromBytes(toBytes(from), to); }

}  // namespace KelvoBattleLib
