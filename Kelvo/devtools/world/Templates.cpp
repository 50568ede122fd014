/*
 * Loads the templates and scenes of a source folder against the built archives, and logs those
 * whose top node doesn't fit the screen that their name stands for. checkTemplates() first opens
 * the archives and then the built-in files, packed as one more archive, and unloads whatever is
 * open at the end. Its result comes from a logger output that counts messages above the normal
 * level, so faults that the engine logs while loading count too.
 */
#include "Kelvo/devtools/world/Templates.h"

#include <algorithm>
#include <atomic>

#include "engine/assets/Archive.h"
#include "engine/assets/Zip.h"
#include "engine/scene/Component.h"
#include "engine/scene/Template.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

namespace {

struct FaultCounter : Logger::Output {
  void printLine(std::string_view, Logger::Level level) override { count += level != Logger::Normal; }
  std::atomic<int> count = 0;
};

std::string folderOf(std::string_view path) { return std::string(path.substr(0, path.rfind('/'))); }

// Logs an error if the game would show the plain screen or nothing instead of this template.
void checkScreen(std::string_view name, const Node& top) {
  auto file = name.substr(name.find('/') + 1);  // without "assets/"
  auto components = top.components();
  auto has = [&](const ComponentClass* type) {
    return std::ranges::any_of(components, [&](auto* component) { return &component->type() == type; });
  };
  auto key = templateKey(name);
  if (auto* type = findScreenClass(key)) {
    if (!has(type)) Logger::error(format("{0}: the top node has no component {1}", file, type->name));
    return;
  }
  // Reached only if the name belongs to no screen. A top node with the component of a screen in
  // the same folder is then taken for that screen under a wrong name; other templates pass.
  for (auto& path : screenPaths())
    if (auto* type = findScreenClass(path); has(type) && folderOf(path) == folderOf(key))
      return Logger::error(format("{0}: no screen has this name; that of {1} is {2}", file, type->name, path));
}

// Opens the files that come with the program.
void openBuiltIn(const WorldFiles& files) {
  constexpr std::string_view folder = "builtin/";
  ZipWriter zip(0);
  // For example, "builtin/login/errormsgs.json" becomes "assets/data/login/errormsgs.json".
  for (auto& [path, content] : files)
    if (path.starts_with(folder)) zip.add("assets/data/" + path.substr(folder.size()), content);
  Archive::open(zip.finish());
}

}  // namespace

bool checkTemplates(const std::filesystem::path& folder, const WorldFiles& files) {
  auto counter = std::make_shared<FaultCounter>();
  // Added before the archives are opened, so that faults logged while opening them count as well.
  Logger::add(counter);
  for (auto& [path, content] : files)
    if (path.starts_with("archives/") && !path.starts_with("archives/customassetbundles/"))
      Archive::open(Bytes(content.begin(), content.end()));
  openBuiltIn(files);
  auto sources = Archive::ofFolder(folder.string(), "assets/data/");
  for (auto& name : sources->names())
    if (name.view().ends_with(".template") || name.view().ends_with(".scene"))
      if (auto top = sources->load<Node>(name)) checkScreen(name, *top);
  while (!Archive::opened().isEmpty()) Archive::opened().last()->unload();
  Logger::remove(counter);
  return counter->count == 0;
}

}  // namespace Kelvo
