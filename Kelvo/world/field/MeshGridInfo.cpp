/*
 * Reads and writes the grass of a scene in two binary formats, and turns the old one, which lists
 * each cell, into the new one, which stores runs of cells that refer to a shared table of heights.
 * Reading goes through a `Reader` that checks each size against the bytes left before it takes or
 * allocates anything, and throws an Error if they don't fit. The writers put out the fields in
 * exactly the order in which the readers take them, so a change to one side needs the same change
 * to the other. Blocks in the old format must go through `convertLegacy` before `write` or
 * `eachCell` can see their grass.
 */
#include "Kelvo/world/field/MeshGridInfo.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "engine/assets/Zip.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

namespace {

constexpr std::string_view FILE_SIGNATURE = "GMP";
constexpr uint8_t FILE_VERSION = 1;
// Limits the memory for a damaged file, since a few bytes can describe any number of cells. A full grid has a million.
constexpr int64_t maxCells = 4'000'000;

// Takes values from the front of a file. `rest_` is the part not yet read, and `cells_` adds up
// the cells of all blocks, so the limit applies to the whole file and not to each block.
class Reader {
 public:
  explicit Reader(ByteView bytes) : rest_(bytes) {}
  template <class T>
  T take() {
    T value;
    // Copied byte by byte, since a value can start at any address: in the old format, a flag of
    // one byte precedes each height.
    std::memcpy(&value, bytes(sizeof value).data(), sizeof value);
    if constexpr (std::is_same_v<T, float>)
      if (!std::isfinite(value)) throw Error("The grass file contains a number that isn't finite");
    return value;
  }
  Vector3 vector() {
    // Declarators are evaluated from left to right, so the coordinates are read in file order.
    // Calls passed as function arguments would have no fixed order.
    float x = take<float>(), y = take<float>(), z = take<float>();
    return {x, y, z};
  }
  // Reads a number of elements, and checks that the rest of the file can hold them. `minSize` is their minimum size in
  // bytes.
  size_t count(size_t minSize) {
    auto count = take<int32_t>();
    // The sign is checked before the cast, which would turn -1 into a huge number. Dividing the
    // rest avoids the overflow that multiplying the count could cause. With 10 bytes left and
    // elements of 4 bytes, at most 2 are accepted.
    if (count < 0 || size_t(count) > rest_.size() / minSize) throw Error("The grass file ends too early");
    return size_t(count);
  }
  template <class T>
  std::vector<T> list() {
    std::vector<T> values(count(sizeof(T)));
    auto from = bytes(values.size() * sizeof(T));
    // The data pointer of an empty vector may be null, which memcpy doesn't allow even for a size
    // of 0.
    if (!values.empty()) std::memcpy(values.data(), from.data(), from.size());
    return values;
  }
  // Reads the header of a block, which precedes its cells.
  MeshGridInfo::MeshInfo block() {
    MeshGridInfo::MeshInfo block;
    block.startPos = vector();
    block.width = take<int32_t>();
    block.height = take<int32_t>();
    block.cellSize.x = take<float>();
    block.cellSize.y = take<float>();
    if (block.width < 0 || block.height < 0) throw Error("A block of the grass file has a negative size");
    // Multiplied in 64 bits, since 65536 x 65536 cells would overflow 32. A width or height of 0
    // is accepted, and gives a block without cells.
    cells_ += int64_t(block.width) * block.height;
    if (cells_ > maxCells) throw Error("The grass file has too many cells");
    return block;
  }

 private:
  ByteView bytes(size_t size) {
    if (rest_.size() < size) throw Error("The grass file ends too early");
    auto taken = rest_.first(size);
    rest_ = rest_.subspan(size);
    return taken;
  }
  ByteView rest_;
  int64_t cells_ = 0;
};

// Smallest size of a block in either format: seven values of 4 bytes for its head, and the 4-byte
// count that follows. Together that is 32 bytes.
constexpr size_t blockHead = 7 * sizeof(int32_t) + sizeof(int32_t);

// Appends the bytes of each value in the order of the arguments, without padding. The type of an
// argument decides how many bytes are written, which is why the callers cast sizes to int32_t.
template <class... T>
void append(std::vector<uint8_t>& file, const T&... values) {
  auto add = [&](const auto& value) {
    auto* bytes = reinterpret_cast<const uint8_t*>(&value);
    file.insert(file.end(), bytes, bytes + sizeof value);
  };
  (add(values), ...);
}

}  // namespace

bool MeshGridInfo::isCurrent(ByteView file) { return textOf(file).starts_with(FILE_SIGNATURE); }

MeshGridInfo MeshGridInfo::read(ByteView file) {
  if (!isCurrent(file)) throw Error("Not a grass file");
  Reader reader(file.subspan(FILE_SIGNATURE.size()));
  if (reader.take<uint8_t>() != FILE_VERSION) Logger::error("> 파일 버젼이 다릅니다.");
  MeshGridInfo grid;
  grid.heightTable = reader.list<float>();
  // `list` copies the heights in one piece, without the check that `take` makes for a single
  // float.
  if (!std::ranges::all_of(grid.heightTable, [](float height) { return std::isfinite(height); }))
    throw Error("The grass file contains a height that isn't finite");
  grid.startPos = reader.vector();
  for (size_t left = reader.count(blockHead); left > 0; --left) {
    auto block = reader.block();
    block.grassBuffer = reader.list<uint16_t>();
    // Runs are pairs of an index and a length, so their number of values must be even.
    if (block.grassBuffer.size() % 2) throw Error("A run of the grass file has no length");
    // The value is not used. The call is made because it throws if a cell refers to a height that
    // the table doesn't have. Runs after the last cell are not visited, and so not checked.
    block.eachCell([&](int, int, uint16_t index) { GetHeightValue(grid.heightTable, index); });
    grid.blocks.push_back(std::move(block));
  }
  return grid;
}

MeshGridInfo MeshGridInfo::readLegacy(ByteView dat) {
  Reader reader(dat);
  MeshGridInfo grid;
  grid.startPos = reader.vector();
  for (size_t left = reader.count(blockHead); left > 0; --left) {
    auto block = reader.block();
    // A cell takes at least one byte: its flag, which is followed by a height only if it isn't 0.
    block.vertInfoList.resize(reader.count(1));
    if (int64_t(block.vertInfoList.size()) != int64_t(block.width) * block.height)
      throw Error("The number of cells in a block of the grass file doesn't match its size");
    for (auto& cell : block.vertInfoList)
      if (reader.take<uint8_t>()) cell = {true, reader.take<float>()};
    grid.blocks.push_back(std::move(block));
  }
  return grid;
}

MeshGridInfo MeshGridInfo::read(ByteView file, const Text& scene) {
  if (isCurrent(file)) return read(file);
  ZipReader archive(Bytes(file.begin(), file.end()));
  // For a scene named "Field", this is "bin/Field.dat". Upper and lower case are treated as equal
  // when the entry is searched.
  auto name = format("bin/{0}.dat", scene);
  for (int i = 0; i < archive.entries().size(); ++i)
    if (equalsIgnoreCase(archive.entries()[i].name, name)) return readLegacy(archive.read(i));
  throw Error(format("The grass file has no {0}", name));
}

static void appendHead(std::vector<uint8_t>& file, const MeshGridInfo::MeshInfo& block) {
  append(file, block.startPos.x, block.startPos.y, block.startPos.z, block.width, block.height, block.cellSize.x,
         block.cellSize.y);
}

// Writes the runs only. A block that still has its cells in `vertInfoList` would be stored without
// grass, so call `convertLegacy` first.
std::vector<uint8_t> MeshGridInfo::write() const {
  std::vector<uint8_t> file(FILE_SIGNATURE.begin(), FILE_SIGNATURE.end());
  append(file, FILE_VERSION, int32_t(heightTable.size()));
  for (float height : heightTable) append(file, height);
  append(file, startPos.x, startPos.y, startPos.z, int32_t(blocks.size()));
  for (auto& block : blocks) {
    appendHead(file, block);
    append(file, int32_t(block.grassBuffer.size()));
    for (uint16_t value : block.grassBuffer) append(file, value);
  }
  return file;
}

std::vector<uint8_t> MeshGridInfo::writeLegacy() const {
  std::vector<uint8_t> file;
  append(file, startPos.x, startPos.y, startPos.z, int32_t(blocks.size()));
  for (auto& block : blocks) {
    appendHead(file, block);
    append(file, int32_t(block.vertInfoList.size()));
    for (auto& cell : block.vertInfoList) {
      append(file, uint8_t(cell.isUse));
      if (cell.isUse) append(file, cell.height);
    }
  }
  return file;
}

// --- heights and runs

bool MeshGridInfo::IsEqualsValue(float a, float b) { return std::abs(a - b) <= 0.01f; }

uint16_t MeshGridInfo::GetHeightIndex(std::vector<float>& table, float height) {
  auto found = std::ranges::find_if(table, [&](float known) { return IsEqualsValue(known, height); });
  // Indices start at 1, because 0 stands for a cell without grass. With a table of {0.5}, a height
  // of 0.505 gets index 1, while 0.52 is more than 0.01 away, is added, and gets index 2.
  auto index = found - table.begin() + 1;
  // Checked before the height is added, so the table is unchanged if this throws.
  if (index > UINT16_MAX) throw Error("The grass has too many heights");
  if (found == table.end()) table.push_back(height);
  return uint16_t(index);
}

float MeshGridInfo::GetHeightValue(const std::vector<float>& table, uint16_t index) {
  if (index == NULL_INDEX) return NULL_HEIGHT;
  if (index > table.size()) throw Error(format("The height index {0} of the grass is out of range", index));
  return table[index - 1u];
}

// Each cell is compared with the first one of its run and not with its neighbour, so small
// differences can't add up: after 0.5 and 0.505, a height of 0.512 starts a new run. Heights must
// be finite, since NaN doesn't even equal itself, and the loop would never advance.
std::vector<uint16_t> MeshGridInfo::toRuns(const std::vector<VertInfo>& cells, std::vector<float>& heightTable) {
  std::vector<uint16_t> runs;
  for (auto cell = cells.begin(); cell != cells.end();) {
    auto goesOn = [&](const VertInfo& next) {
      return next.isUse == cell->isUse && (!cell->isUse || IsEqualsValue(next.height, cell->height));
    };
    // A length has 16 bits, so longer runs are split: 70000 equal cells become runs of 65535 and
    // 4465.
    auto maxRun = std::min<ptrdiff_t>(cells.end() - cell, UINT16_MAX);
    auto end = std::find_if_not(cell, cell + maxRun, goesOn);
    runs.push_back(cell->isUse ? GetHeightIndex(heightTable, cell->height) : NULL_INDEX);
    runs.push_back(uint16_t(end - cell));
    cell = end;
  }
  return runs;
}

void MeshGridInfo::convertLegacy() {
  // The exchange leaves the list of cells empty, so the block is no longer a legacy one and a
  // second call skips it. The table is passed by reference, so later blocks reuse the heights of
  // earlier ones.
  for (auto& block : blocks)
    if (block.isLegacy()) block.grassBuffer = toRuns(std::exchange(block.vertInfoList, {}), heightTable);
}

}  // namespace Kelvo
