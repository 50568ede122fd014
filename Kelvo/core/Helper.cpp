/*
 * Small helpers for nodes, materials and downloaded images, with a frame rate meter and a set of
 * named flags. Images make a round trip: the writer puts a 12-byte header before the PNG data, and
 * the reader checks the stored length against the file before it decodes. Both get their path from
 * the same function, so they agree on the folder. The flags live in one set shared by the whole
 * program.
 */
#include "Kelvo/core/Helper.h"

#include "engine/platform/Files.h"
#include "engine/ResetAtStart.h"
#include "engine/view/Material.h"
#include "TovakCoreLib/base/Number.h"

namespace Kelvo {

// The node may be destroyed during the wait, so the handle is tested after it and not before.
Routine Helper::HideAfter(Live<Node> node, float delay) {
  co_await seconds(delay);
  if (node) node->setActive(false);
}

void Helper::AddY(Node& node, float y) { node.setWorldPos(node.worldPos() + Vector3(0, y, 0)); }

// Reads the whole colour first, so that red, green and blue keep their values.
void Helper::SetAlpha(Material& material, float alpha) {
  auto colour = material.get<Colour>(Material::mainColour);
  colour.a = alpha;
  material.set(Material::mainColour, colour);
}

// With the data folder "/a/game", the name "face" gives "/a/DownTextures/face".
std::string Helper::PathForDocumentsFile(std::string_view filename) {
  auto own = files::dataFolder();
  auto folder = own.substr(0, own.rfind('/')) + "/DownTextures";
  return filename.empty() ? folder : files::inside(folder, filename);
}

// File format: width, height and PNG size as 32-bit little-endian numbers, then the PNG data.
void Helper::WriteTextureToFile(const Texture& texture, std::string_view filename) {
  auto png = texture.toPng();
  std::string content;
  // The lowest byte comes first: a width of 300 is stored as 44, 1, 0, 0.
  for (int32_t number : {int32_t(texture.width()), int32_t(texture.height()), int32_t(png.size())})
    for (int shift = 0; shift < 32; shift += 8) content += char(number >> shift);
  content.append(reinterpret_cast<const char*>(png.data()), size_t(png.size()));
  files::write(PathForDocumentsFile(filename), content);
}

Ref<Texture> Helper::ReadTextureFromFile(std::string_view filename) {
  auto path = PathForDocumentsFile(filename);
  if (!files::exists(path)) return nullptr;
  auto content = files::read(path);
  constexpr int head = 12;
  uint32_t length = 0;
  // The PNG size is the third number, at bytes 8 to 11. If the file is shorter than the header,
  // the loop doesn't run, and the check below throws before its subtraction could wrap around.
  for (int i = 0; i < 4 && content.size() >= head; ++i) length |= uint32_t(content[8 + i]) << (8 * i);
  if (content.size() < head || length > uint32_t(content.size() - head))
    throw Error("The image file " + path + " is truncated");
  return Texture::decode(ByteView(content.data() + head, int(length)));
}

void FPSAnalyzer::OnTick() {
  timeLeft_ -= frameTime.delta;
  // A frame with a delta of 0 adds nothing to the sum, which avoids a division by zero, but it
  // still counts as a frame and lowers the average.
  if (frameTime.delta > 0) sum_ += frameTime.timeScale / frameTime.delta;
  ++frames_;
  if (timeLeft_ > 0) return;
  onProcess.raise(toInt(sum_ / float(frames_)));
  sum_ = 0;
  frames_ = 0;
  // Starts a full interval again, so the time by which the last frame overshot isn't carried over.
  timeLeft_ = updateInterval_;
}

namespace {
Set<Text>& switches = resetAtStart(empty);
}

bool GlobalVars::Get(const Text& name) { return switches.has(name); }
void GlobalVars::Set(const Text& name) { switches.add(name); }

}  // namespace Kelvo
