/*
 * Keeps the list of forbidden words and extends it with words from the server. Init loads the
 * game's words and the stored extension first, so checks work before the server answers or without
 * it. GetBadWordInfo then fetches a description with version and address, and the list itself if
 * the version calls for it. updateFromServer puts the new words to use and stores them for the
 * next start.
 */
#include "Kelvo/screens/social/chat/BadWordChecker.h"

#include "engine/net/HttpRequest.h"
#include "engine/platform/Files.h"
#include "engine/Settings.h"
#include "Kelvo/core/Helper.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "Kelvo/net/WebClientExtension.h"
#include "KelvoBattleLib/protocol/JsonSerialize.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

static constexpr auto versionSetting = "BadWordsVersion";

static std::string extensionFile() { return Helper::PathForDocumentsFile(BadWordMain::BadWordsFileName); }

// Reads the stored words. The file begins with the length of the text, encoded with seven bits per byte.
static Text readExtension() try {
  if (!files::exists(extensionFile())) return "";
  auto content = files::readText(extensionFile());
  size_t length = 0, at = 0;
  for (bool more = true; more; ++at) {
    // Five bytes hold 35 bits, enough for a 32-bit length. The limit also ends the loop for a file
    // that isn't a list.
    if (at == content.size() || at == 5) throw Error("The list of bad words contains an invalid length");
    // The lowest bits come first: the bytes AC 02 give 44 + (2 << 7) = 300.
    length |= size_t(content[at] & 0x7F) << 7 * at;
    more = content[at] & 0x80;
  }
  return content.substr(at, length);
} catch (...) {
  Logger::exception("Failed to read the stored list of bad words");
  return "";
}

static void writeExtension(const Text& body) {
  std::string content;
  // The test for empty content makes the loop run once for a length of 0, so an empty list is
  // stored as a single zero byte.
  for (auto length = size_t(body.byteCount()); content.empty() || length; length >>= 7)
    content += char((length & 0x7F) | (length > 0x7F ? 0x80 : 0));
  files::write(extensionFile(), content + body.str());
}

BadWordChecker::BadWordChecker()
    : words_([](std::string_view bundle, std::string_view path) -> Text {
        return FileSystemDataProvider::loadCSV(bundle, path);
      }) {}

Text BadWordChecker::checkBadWordName(const Text& name) {
  Text filtered;
  return words_.checkBadWordNewWithName(name, &filtered) ? filtered : Text();
}

Routine BadWordChecker::Init() {
  words_.loadDataFile(settings().get(versionSetting, Text("")), readExtension);
  start(GetBadWordInfo());  // not awaited, since the server may be slow
  co_return;
}

// Checks the reply, since the text of an error page must not be used as the list.
static bool isGood(const HttpRequest& answer) {
  bool good = answer.status() == 200 && answer.error().isEmpty();
  if (!good)
    Logger::warning(format("Can't download the list of bad words: status {0}, {1}", answer.status(), answer.error()));
  return good;
}

Routine BadWordChecker::GetBadWordInfo() {
  // Without the module the address is empty, and the stored words remain in use.
  auto url = VersionCheckModule::Instance ? VersionCheckModule::Instance->badWordInfoURL() : nullptr;
  if (url.isEmpty()) co_return;
  auto answer = make<HttpRequest>(url);
  co_await WebClientExtension::fetch(answer);
  if (!isGood(*answer)) co_return;
  auto info = JsonSerialize::deserializeFromJson<BadWordsInfo>(textOf(answer->data()));
  // If compareVersion returns true, the download of the list is skipped.
  if (!info || info->extendurl.isEmpty() || words_.compareVersion(info->version)) co_return;
  auto extension = make<HttpRequest>(info->extendurl);
  co_await WebClientExtension::fetch(extension);
  if (isGood(*extension)) updateFromServer(textOf(extension->data()), info->version);
}

void BadWordChecker::updateFromServer(const Text& badWords, const Text& version) {
  words_.updateFromServer(badWords, version);
  // Stored before the version, so that an interruption in between can't leave the new version
  // number next to the old words.
  writeExtension(badWords);
  settings().set(versionSetting, words_.curVersion());
}

}  // namespace Kelvo
