#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace KelvoBattleLib {

// Reads the raw files of the game: tables, word lists and binary sets. They are grouped into bundles such as
// "customassetbundles/table", each with a folder of its own. A path that leads out of this folder throws an Error,
// since paths also come from tables and servers.
//
// If the override folder next to a file has a file of the same name, that one is used. File names may also be stored in
// lower case.
struct FileSystemDataProvider {
  // Sets the parent folder of bundles that weren't registered. By default, it is "CustomAssetBundles".
  static void setBaseDir(std::string_view folder);
  static void setOverrideDir(std::string_view folder);  // the build stage in lower case, or empty
  static std::string_view overrideDir();
  // Registers the folder of a bundle. It must be absolute, otherwise it is ignored.
  static void addAssetBundleFolder(std::string_view bundle, std::string_view folder);
  static std::string getFolder(std::string_view bundle);

  // Returns the whole file in UTF-8. Throws if it is missing.
  static std::string loadCSV(std::string_view bundle, std::string_view path);
  // Logs an error and returns no bytes if the file is missing.
  static std::vector<uint8_t> loadBinary(std::string_view bundle, std::string_view path);
  // Returns the files directly in a folder, as paths for the functions above. Without an extension such as ".csv",
  // returns all files except ".meta".
  static std::vector<std::string> listFiles(std::string_view bundle, std::string_view subfolder = {},
                                            std::string_view extension = {});

  // Reads a file outside the bundles. The path isn't checked, so it must not come from data. Throws if the file can't
  // be read.
  static std::vector<uint8_t> loadFile(const std::string& path);
};

}  // namespace KelvoBattleLib
