#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace KelvoBattleLib {

// The raw files of the game: tables, word lists, binary sets. They come in bundles such as "customassetbundles/table",
// each unpacked into a folder of its own. A name that leads out of that folder is refused with an Error, since names
// come from tables and servers too.
//
// A file is looked for in the override folder beside it first, then at its place; names may be stored in lower case.
struct FileSystemDataProvider {
  static void setBaseDir(std::string_view folder);      // for bundles that weren't registered: "CustomAssetBundles"
  static void setOverrideDir(std::string_view folder);  // the build stage in lower case; empty for none
  static std::string_view overrideDir();
  static void addAssetBundleFolder(std::string_view bundle, std::string_view folder);
  static std::string getFolder(std::string_view bundle);

  // The whole file in UTF-8. Throws when it is missing.
  static std::string loadCSV(std::string_view bundle, std::string_view path);
  // A missing file gives an error line and no bytes.
  static std::vector<uint8_t> loadBinary(std::string_view bundle, std::string_view path);
  // The files that lie directly in a folder, as paths that the calls above take. Without an extension (".csv") all
  // but ".meta".
  static std::vector<std::string> listFiles(std::string_view bundle, std::string_view subfolder = {},
                                            std::string_view extension = {});

  // A file that belongs to no bundle, at a place that the program chose. Throws when it can't be read.
  static std::vector<uint8_t> loadFile(const std::string& path);
};

}  // namespace KelvoBattleLib
