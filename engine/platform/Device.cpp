/*
 * Answers questions about a Linux desktop from system files, environment variables and system
 * calls, and passes the clipboard and addresses on to SDL. Small readers extract one line or one
 * labelled value, and several methods replace a missing value with a default, such as "Computer"
 * or "en-US". device() returns one shared object, created at first use, which setDevice() can
 * replace with another implementation.
 */
#include "engine/platform/Device.h"

#include <SDL.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <filesystem>
#include <sstream>

#include "engine/platform/Files.h"
#include "engine/platform/Threads.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/util/Cipher.h"
#include "TovakCoreLib/util/Hash.h"

namespace engine {
namespace {

// Returns the first line of a system file, or an empty text if there is none.
Text line(std::string_view path) {
  try {
    auto text = files::readText(path);
    return trim(text.substr(0, text.find('\n')));
  } catch (const Error&) {
    return empty;
  }
}

// Returns the value after a label in a system file, without quotes.
Text valueOf(std::string_view path, std::string_view label) {
  std::string text = files::exists(path) ? files::readText(path) : "";
  // Finds the first occurrence, so /proc/cpuinfo with one entry per core gives the first core's
  // name.
  auto at = text.find(label);
  if (at == text.npos) return empty;
  auto value = std::string_view(text).substr(at + label.size());
  value = trim(value.substr(0, value.find('\n')));
  if (value.starts_with('"')) value = value.substr(1, value.size() - 2);
  return value;
}

std::string batteryFolder() {
  std::error_code none;
  // With the error code, a missing folder gives an empty loop instead of an exception.
  for (auto& entry : std::filesystem::directory_iterator("/sys/class/power_supply", none))
    if (line(entry.path().native() + "/type") == "Battery") return entry.path().native();
  return "";
}

Ref<Device>& chosenDevice() {
  static Ref<Device> device = make<Device>();
  return device;
}

}  // namespace

Application& application() {
  static Application application;
  return application;
}

Device& device() { return *chosenDevice(); }
void setDevice(Ref<Device> device) { chosenDevice() = std::move(device); }

Text Device::model() const {
  Text name = line("/sys/class/dmi/id/product_name");
  return name.isEmpty() ? Text("Computer") : name;
}

Text Device::system() const {
  utsname kernel{};
  uname(&kernel);
  return format("{0} ({1} {2})", valueOf("/etc/os-release", "PRETTY_NAME="), kernel.sysname, kernel.release);
}

Text Device::processor() const {
  Text name = valueOf("/proc/cpuinfo", "model name\t:");
  utsname kernel{};
  uname(&kernel);
  return name.isEmpty() ? Text(kernel.machine) : name;
}

// The product is computed in 64 bits before the shift: 4194304 pages of 4096 bytes are 2^34 bytes,
// and >> 20 makes 16384 MB.
int Device::memoryMb() const { return int(sysconf(_SC_PHYS_PAGES) * int64_t(sysconf(_SC_PAGESIZE)) >> 20); }

float Device::freeMemory() const {
  Text free = valueOf("/proc/meminfo", "MemAvailable:");  // "8153400 kB"
  int64_t kilobytes = 0;
  // 8153400 kB are about 7962 MB, or 0.49 of 16384 MB. An unreadable value counts as all memory
  // being free.
  if (!tryParse(free.view().substr(0, free.view().find(' ')), kilobytes)) return 1;
  return float(kilobytes) / 1024 / float(memoryMb());
}

Secret<Text> Device::id() const {
  // The machine id must not be sent to others, so this derives an id that is specific to the application.
  Text machine = line("/etc/machine-id");
  if (machine.isEmpty()) {
    // Without a machine id, a random one is stored once in the data folder; the result stays the
    // same as long as that file does.
    std::string path = files::inside(files::dataFolder(), "machine-id");
    if (!files::exists(path)) files::write(path, toText(Hash128{secureRandom<16>()}));
    machine = line(path);
  }
  // The machine id is the key and the application id the message, so changing either changes the
  // result. The first 16 bytes of the MAC are kept.
  auto mac = hmacSha256(bytesOf(machine), bytesOf(application().id));
  Hash128 id;
  std::copy_n(mac.begin(), id.bytes.size(), id.bytes.begin());
  return Text(toText(id));
}

Text Device::locale() const {
  for (auto name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
    const char* value = getenv(name);
    if (!value || !*value) continue;
    // "de_DE.UTF-8" is cut to "de_DE" and returned as "de-DE". The first variable that is set
    // decides: "C.UTF-8" in LC_ALL gives "en-US" even if LANG names a language.
    std::string text(value, strcspn(value, ".@"));
    if (text == "C" || text == "POSIX") break;
    std::ranges::replace(text, '_', '-');
    return text;
  }
  return "en-US";
}

Text Device::timeZone() const {
  if (const char* zone = getenv("TZ"); zone && *zone) return zone;
  std::error_code none;
  // For a link to /usr/share/zoneinfo/Europe/Berlin, the part after the folder is the name. If the
  // link can't be read, the target is empty and the result is "UTC".
  std::string target = std::filesystem::read_symlink("/etc/localtime", none).native();
  constexpr std::string_view folder = "/zoneinfo/";
  auto at = target.find(folder);
  return at == target.npos ? Text("UTC") : Text(target.substr(at + folder.size()));
}

float Device::battery() const {
  std::string folder = batteryFolder();
  int percent = 100;
  if (!folder.empty()) tryParse(line(folder + "/capacity"), percent);
  return float(percent) / 100.f;
}

Charge Device::charge() const {
  std::string folder = batteryFolder();
  auto charge = Charge::Unknown;
  if (!folder.empty()) tryParseEnum(line(folder + "/status"), true, charge);
  return charge;
}

NetworkKind Device::network() const {
  if (!files::exists("/proc/net/route")) return NetworkKind::None;
  std::istringstream routes(files::readText("/proc/net/route"));
  // Each line begins with an interface and its destination network. All zeros is the route to the internet.
  for (std::string interface, network, rest; routes >> interface >> network && std::getline(routes, rest);) {
    // This also skips the header line, whose second word is a column title.
    if (network != "00000000") continue;
    return interface.starts_with("ww") || interface.starts_with("ppp") ? NetworkKind::Mobile : NetworkKind::Local;
  }
  return NetworkKind::None;
}

Text Device::clipboard() const {
  if (!SDL_WasInit(SDL_INIT_VIDEO)) return copied_;
  char* text = SDL_GetClipboardText();
  Text copy = text;
  SDL_free(text);
  return copy;
}
void Device::setClipboard(const Text& text) {
  // Kept even while a window is open, so that clipboard() can still return it after video has shut
  // down.
  copied_ = text;
  if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetClipboardText(text.c_str());
}

void Device::openAddress(const Text& address) {
  if (SDL_OpenURL(address.c_str())) Logger::warning(format("Can't open {0}: {1}", address, SDL_GetError()));
}

void Device::requestAdvertisingId(Callback<Text> reply) {
  postToMain([reply] { reply(empty); });
}

}  // namespace engine
