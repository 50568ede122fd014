/*
 * Collects log lines in memory and turns new errors into reports. Init() registers HandleLog(),
 * which hands lines to AppendLog() for masking and storing, and errors to sendLog(), which drops
 * repeated and filtered titles. GetEnvString() describes the player and the device for a report,
 * and envText() gives the same data as JSON.
 */
#include "Kelvo/platform/LogWriter.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/platform/Device.h"
#include "engine/platform/Services.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/login/LoginModule.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "Kelvo/platform/ErrorReportModule.h"
#include "Kelvo/platform/MaskSecrets.h"
#include "TovakCoreLib/base/DateTime.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/util/Base64.h"
#include "TovakCoreLib/util/Hash.h"

namespace Kelvo {

// Size in bytes at which a part of the log is full. Two parts take turns, so old text can be
// dropped without moving the rest.
static constexpr size_t halfSize = 200'000;

Routine LogWriter::Init() {
  reserved_.reserve(halfSize);
  current_.reserve(halfSize);
  // Set before the handler is added, because HandleLog() ignores lines while there is no URL.
  SetReportUrl(VersionCheckModule::Instance ? VersionCheckModule::Instance->crashReportUrl() : nullptr);
  onLog().add(*this, &LogWriter::HandleLog);
  co_return;
}

void LogWriter::SetReportUrl(const Text& reportUrl) { url_ = reportUrl; }

void LogWriter::HandleLog(Text line, Text stackTrace, LogType type) {
  if (url_.isEmpty()) return;
  if (deepLogEnabled) {
    auto time = toText(localNow()).substr(2);  // "26-12-24 09:30:00"
    AppendLog(format("{0}\t{1}\t{2}\n{3}", time, type, line, stackTrace));
  }
  // The line is stored first, so that a log fetched for the report already contains the error.
  if ((type == LogType::Error || type == LogType::Exception) && !line.view().starts_with("[DONTSEND]"))
    sendLog(line, stackTrace);
}

void LogWriter::AppendLog(std::string_view log) {
  auto masked = maskSecrets(log);
  // With 150,000 bytes stored, an entry of 60,000 would reach 210,000: the current part becomes
  // the previous one, the older text is dropped, and the entry starts a new part. An entry longer
  // than a part isn't split.
  if (current_.size() + masked.size() >= halfSize) {
    current_.swap(reserved_);
    current_.clear();
  }
  current_.append(masked).append("\n");
  services().crashes->log(masked);
}

void LogWriter::sendLog(const Text& title, const Text& stack) {
  // The title is added first, so a repeated one ends the check before the filters are searched. A
  // filtered title is remembered too.
  if (reported_.add(title) && CheckFilter(title) && ErrorReportModule::Instance)
    ErrorReportModule::Instance->ReportAuto(title, stack);
}

// Excludes errors that are caused by devices, networks or players.
bool LogWriter::CheckFilter(const Text& title) {
  static constexpr std::string_view filters[] = {
      "Screen position out of view frustum",
      "No sound: ",
      "Disk full",
      "No space left on device",
      "While painting ",
      "Cannot load audio",
      "Unable to read header from archive file",
      "Permission denied",
      "not_manager",
      "AssetBundleDB.Load voice/",
      "UNMATCH BUNDLE VER: voice/",
      "CouponUse",
      "[OnAtlasRequested]",
  };
  // A filter may match anywhere in the title, and case matters.
  return std::ranges::none_of(filters, [&](auto part) { return title.view().find(part) != std::string_view::npos; });
}

static Text hashed(const Secret<Text>& id) {
  // The same ID gives the same 44 characters, so reports from one device can be matched. A missing
  // ID gets a marker, not a hash that would look like a device.
  return id.reveal().isEmpty() ? "<nulldeviceid>" : toBase64(hmacSha256({}, bytesOf(id.reveal())));
}

Dict<Text, Text> LogWriter::GetEnvString(const Text& title, const Text& stacktrace, const Text& dump,
                                         const Text& localdate) const {
  auto login = LoginModule::Instance;
  // These are null without a login module; the values below then become -1 or empty.
  auto account = login ? login->platformSvr() : nullptr;
  auto user = login ? login->user() : nullptr;
  auto& here = device();
  auto& card = here.graphics;
  auto number = [](auto value) { return Text(format("{0}", value)); };
  return {
      {"accounttype", number(account ? account->accountType : -1)},
      {"accountid", account ? number(account->userNid) : ""},
      {"ostype", number(int(VersionCheckModule::platform()))},
      {"osversion", here.system()},
      {"version", VersionCheckModule::appVersion()},
      {"report", title},
      {"stack", stacktrace},
      {"networkip", ""},
      {"localdate", localdate},
      {"teamid", Session::HasInstance() ? number(Session::teamId()) : "<nullteam>"},
      {"deviceid", hashed(GameClient::deviceId())},  // hashed, since the id is enough to sign a guest in
      {"devicemodel", here.model()},
      {"gameserveridx", number(user ? user->selectedGameServerIdx() : -1)},
      {"platform", VersionCheckModule::Instance ? VersionCheckModule::Instance->platformServerAddr() : nullptr},
      {"processortype", here.processor()},
      {"graphicsdevicetype", card.api},
      {"graphicsdevicename", card.name},
      {"graphicsdevicevendor", card.vendor},
      {"systememorysize", number(here.memoryMb())},
      {"graphicsmemorysize", number(card.memoryMb)},
      {"packetdump", dump},
  };
}

Text LogWriter::envText() const {
  nlohmann::ordered_json json;
  for (auto [key, value] : GetEnvString()) json[key.str()] = value.str();
  // Invalid UTF-8 is replaced, since dump() would throw an exception by default.
  return json.dump(2, ' ', false, nlohmann::json::error_handler_t::replace);
}

}  // namespace Kelvo
