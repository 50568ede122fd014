/*
 * Saves settings under hashed names with encrypted values. Everything passes through GetString()
 * and SetString(), and each write is flushed at once. Typed fields convert to and from text on top
 * of that and keep their values in a cache, which SetString() doesn't touch, so a typed setting
 * must be written through its field.
 */
#include "Kelvo/core/data/ClientSaveData.h"

#include <variant>

#include "engine/ResetAtStart.h"
#include "engine/Settings.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/screens/pets/AutoFeedManager.h"
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "KelvoBattleLib/protocol/JsonSerialize.h"
#include "KelvoBattleLib/tables/LocalStringTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Base64.h"
#include "TovakCoreLib/util/Cipher.h"
#include "TovakCoreLib/util/Hash.h"

namespace KelvoBattleLib {
// Declarations are enough, since only the names of these types are used, as keys.
struct CraftData;
struct ItemSchema;
}  // namespace KelvoBattleLib

namespace Kelvo::ClientSaveData {

namespace {

using Value = std::variant<bool, int32_t, uint32_t, int64_t, float, Text>;
Dict<Text, Value>& cached = resetAtStart(empty);

// Hashes the name, so that no readable names are stored.
std::string storedName(const Text& name) { return toBase64(md5(bytesOf(name)).bytes); }
// MD5 makes a key of 16 bytes from a text of any length. Values written with another saveDataKey
// can't be read any more.
Hash128 cipherKey() { return md5(bytesOf(KelvoBuildSetting::instance().saveDataKey.reveal())); }

template <class T>
T parse(const Text& text) {
  if constexpr (std::is_same_v<T, Text>) {
    return text;
  } else if constexpr (std::is_same_v<T, bool>) {
    if (equalsIgnoreCase(text, "true")) return true;
    if (equalsIgnoreCase(text, "false")) return false;
    throw FormatError("not a boolean");
  } else {
    T value;
    if (!tryParse(text, value)) throw FormatError("not a number");
    return value;
  }
}

}  // namespace

Text GetString(const Text& key) {
  auto stored = settings().get(storedName(key), Text(""));
  if (stored.isEmpty()) return "";
  try {
    auto plain = decryptTripleDes(fromBase64(stored), cipherKey().bytes);
    return std::string(plain.begin(), plain.end());
  } catch (const std::exception&) {
    Logger::error(key.str() + " can't be decrypted and is ignored");
    return "";
  }
}

void SetString(const Text& key, const Text& value) {
  settings().set(storedName(key), Text(toBase64(encryptTripleDes(bytesOf(value), cipherKey().bytes))));
  settings().flush();
}

void RemoveKey(const Text& key) {
  // Otherwise a typed field would go on returning the removed value.
  cached.remove(key);
  settings().remove(storedName(key));
  settings().flush();
}

bool HasKey(const Text& key) { return settings().has(storedName(key)); }

// --- typed values

template <class T>
auto SaveDataField<T>::get() const -> Value {
  if (auto* known = cached.find(Text(name))) {
    if (auto* value = std::get_if<Value>(known)) return *value;
    throw Error("InvalidateTypeConversion");
  }
  Value value(orElse);
  // An empty text counts as missing, so a Word that was set to "" reads as its default.
  if (auto text = GetString(name); !text.isEmpty()) {
    try {
      value = parse<Value>(text);
    } catch (const FormatError& wrong) {
      Logger::error(format("{0} is ignored: {1}", name, wrong.message()));
    }
  }
  // The default is cached too, so a value that can't be parsed is reported once and not at each
  // read.
  cached.set(Text(name), value);
  return value;
}

template <class T>
void SaveDataField<T>::set(Value value) const {
  // Only a name that is already cached is updated. Any other is read back from the settings by the
  // next get().
  if (auto* known = cached.find(Text(name))) *known = value;
  // "R" writes a float with enough digits to get exactly the same value back.
  SetString(name, FormatValue(value).text(std::is_floating_point_v<T> ? "R" : ""));
}

// The header declares these as extern, so a new type needs a line in both places and a place in
// the Value variant above.
template struct SaveDataField<bool>;
template struct SaveDataField<int32_t>;
template struct SaveDataField<uint32_t>;
template struct SaveDataField<int64_t>;
template struct SaveDataField<float>;
template struct SaveDataField<std::string_view>;

// --- settings with special rules

static std::string nameOf(TargetSelectOption option) { return "TargetSelectOption_" + std::string(toText(option)); }
// Flag only refers to the text of the name, which lives until the end of this statement, so the
// Flag must not be kept in a variable.
bool GetTargetSelectOption(TargetSelectOption option) { return Flag{nameOf(option), true}.get(); }
void SetTargetSelectOption(TargetSelectOption option, bool val) { Flag{nameOf(option), true}.set(val); }

Text LastServerName() { return GetString("LastServerName"); }
void setLastServerName(const Text& name) { SetString("LastServerName", name); }

static int today() { return TimeUtil::ConvertToDateTime(TimeUtil::NowTicks()).clock().day(); }
bool DontShowEventImagesToday() {
  int day;
  // The text is empty after hiding was switched off. Parsing then fails, and the unset day isn't
  // compared.
  return tryParse(GetString("DontShowEventImagesToday"), day) && day == today();
}
void setDontShowEventImagesToday(bool hide) {
  SetString("DontShowEventImagesToday", hide ? Text(std::to_string(today())) : Text(""));
}

static constexpr Word autoFeed{"AutoFeedSetting", ""};
Ref<AutoFeedSetting> AutoFeed() {
  auto text = autoFeed.get();
  auto stored = text.isEmpty() ? nullptr : JsonSerialize::deserializeFromJson<AutoFeedSetting>(text);
  // Never null: without a stored setting the caller gets a new one with default values.
  return stored ? stored : make<AutoFeedSetting>();
}
void setAutoFeed(AutoFeedSetting& setting) { autoFeed.set(JsonSerialize::serializeToJson(setting)); }

// --- settings of a single character

static Text heroKey(uint64_t teamId, const Text& name, const Text& postfix) {
  // For team 7 this gives "HD7.MacroChatWidget", or "HD7.MacroChatWidget.x" with the postfix "x".
  return postfix.isAbsent() ? format("HD{0}.{1}", teamId, name) : format("HD{0}.{1}.{2}", teamId, name, postfix);
}
Text HeroDependency::Get(uint64_t teamId, const Text& name, const Text& postfix) {
  return GetString(heroKey(teamId, name, postfix));
}
void HeroDependency::Set(uint64_t teamId, const Text& name, const Text& value, const Text& postfix) {
  SetString(heroKey(teamId, name, postfix), value);
}
void HeroDependency::Remove(uint64_t teamId, const Text& name, const Text& postfix) {
  RemoveKey(heroKey(teamId, name, postfix));
}

// Hashed names can't be searched by team, so each entry to be deleted has to be named here.
void RemoveHeroDependency(uint64_t teamId) {
  for (auto name : {"WhisperManager", "MacroChatWidget", "UnlockShowSaveData", "IngamePushManager"})
    HeroDependency::Remove(teamId, name);
  // These entries have a nation as postfix and are separate from the one without a postfix removed
  // above.
  for (auto nation : SupportedNations) HeroDependency::Remove(teamId, "MacroChatWidget", toText(nation));
  LocalSavedNotifier::RemoveSaved(teamId, typeName<CraftData>());
  LocalSavedNotifier::RemoveSaved(teamId, typeName<ItemSchema>());
}

}  // namespace Kelvo::ClientSaveData
