/*
 * Describes the archives and the servers in small files, laid out in the folders from which
 * clients request them. The archives themselves stay where they are; the list refers to them by
 * file URLs, with hash and size.
 */
#include "host/StatusFiles.h"

#include <filesystem>
#include <nlohmann/json.hpp>

#include "engine/platform/Files.h"
#include "TovakCoreLib/util/Hash.h"

namespace host {

namespace files = engine::files;

static constexpr std::string_view group = "LIVE";
static constexpr std::string_view stage = "INTERNAL";

void StatusFiles::write() const {
  // The path becomes part of a file URL, which needs an absolute path with forward slashes.
  auto root = std::filesystem::absolute(archives).lexically_normal().generic_string();
  auto assets = nlohmann::ordered_json::object();
  for (auto& name : files::list(root, true)) {
    auto path = root + '/' + name.str();
    // Hash and size come from the same bytes, so they agree. Each archive is read into memory as a
    // whole.
    auto content = files::read(path);
    assets[name.str()] = {
        {"name", name.str()}, {"url", "file://" + path}, {"hash", toText(md5(content))}, {"size", content.size()}};
  }
  nlohmann::ordered_json servers = {{"ServerInfo",
                                     {{"ServerState", {{"State", "Normal"}}},
                                      {"AuthServer", {{"LoginServerAddr", loginAddress.str()}}},
                                      {"Urls", {{"CS", ""}, {"Terms", ""}}}}}};
  // An absent URL leaves out its key instead of writing an empty one.
  if (!crashReportUrl.isAbsent()) servers["ServerInfo"]["CrashReport"] = {{"URL", crashReportUrl.str()}};
  if (!errorReportUrl.isAbsent()) servers["ServerInfo"]["ErrorReportUrl"] = errorReportUrl.str();
  nlohmann::ordered_json data = {{"dataVersion", 1}, {"groups", nlohmann::ordered_json::object()}, {"assets", assets}};

  auto place = folder + '/' + std::string(stage);
  // With buildCode 12, this writes Android_12.txt with the text LIVE;1.
  files::write(place + "/buildcode/Android_" + std::to_string(buildCode) + ".txt", std::string(group) + ";1");
  files::write(place + "/servers/" + std::string(group) + ".txt", servers.dump());
  files::write(place + "/servers/_serverlist.txt", group);
  files::write(place + "/datastatus/Android_1.txt", data.dump());
}

}  // namespace host
