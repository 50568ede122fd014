#pragma once
#include <concepts>
#include <type_traits>

#include "Kelvo/Base.h"

namespace Kelvo {
struct AutoFeedSetting;
}

// Settings stored on this device, under hashed names and with encrypted values. GetString() returns "" for an entry
// that is missing or can't be decrypted.
namespace Kelvo::ClientSaveData {

Text GetString(const Text& key);
void SetString(const Text& key, const Text& value);
void RemoveKey(const Text& key);
bool HasKey(const Text& key);

// A typed setting: ClientSaveData::ShowFPS.get(). Reading a name as another type than the first time throws an Error.
template <class T>
struct SaveDataField {
  using Value = std::conditional_t<std::is_same_v<T, std::string_view>, Text, T>;
  std::string_view name;
  T orElse;
  Value get() const;
  void set(Value value) const;
};
extern template struct SaveDataField<bool>;
extern template struct SaveDataField<int32_t>;
extern template struct SaveDataField<uint32_t>;
extern template struct SaveDataField<int64_t>;
extern template struct SaveDataField<float>;
extern template struct SaveDataField<std::string_view>;

using Flag = SaveDataField<bool>;
using Number = SaveDataField<int32_t>;
using UnsignedNumber = SaveDataField<uint32_t>;
using Word = SaveDataField<std::string_view>;
inline constexpr Number BossDungeonDifficulty{"bossDungeon.difficulty", 0};
inline constexpr Number ExpDungeonDifficulty{"expDungeon.difficulty", 0};
inline constexpr Word NormalDungeonSelected{"normaldungeon.selected", ""};
inline constexpr Word ResourceDungeonSelected{"resourcedungeon.selected", ""};
inline constexpr Flag LoadTextTable{"LoadTextTable", true};
inline constexpr Flag LoadTextLocalString{"LoadTextLocalString", true};
inline constexpr Flag LoadTextRawEffectPathTable{"LoadTextRawEffectPathTable", true};
inline constexpr UnsignedNumber LastestMailTime{"mail.lastestMailTime", 0};
inline constexpr UnsignedNumber ReadMailTime{"mail.readMailTime", 0};
inline constexpr Flag ShowFPS{"ShowFPS", false};
inline constexpr Flag LogEnabled{"LogEnabled", true};
inline constexpr Flag FixedGamePad{"FixedGamePad", false};
inline constexpr Word LastReporterName{"LastReporterName", ""};
inline constexpr Number SelectedGameServerIdx{"SelectedGameServerIdx", -1};
inline constexpr Number DownloadVoice{"DownloadVoice5", -1};  // -1 if the player hasn't been asked yet
inline constexpr Flag RestoreStoneSub{"RestoreStoneSub", false};
inline constexpr Flag EULA{"EULA", false};
inline constexpr Flag CollectionListIncludeCompleted{"CollectionListIncludeCompleted", false};
inline constexpr Flag LoginMappingKeyTest{"LoginMappingKeyTest", false};
inline constexpr Flag UseLocalStatusFile{"UseLocalStatusFile", false};
inline constexpr Flag LoginMappingPopUpHide{"LoginMappingPopUpHide", false};

// Kinds of units that a tap can select as a target.
ENUM(TargetSelectOption, Party, Family, Friend, Guild, UnionGuild, OtherPlayer, PKFieldBoss, FieldBoss);
bool GetTargetSelectOption(TargetSelectOption option);
void SetTargetSelectOption(TargetSelectOption option, bool val);

Text LastServerName();
void setLastServerName(const Text& name);
bool DontShowEventImagesToday();  // stores only the day of the month, so this also holds on that day of other months
void setDontShowEventImagesToday(bool hide);
Ref<AutoFeedSetting> AutoFeed();
void setAutoFeed(AutoFeedSetting& setting);

// Settings of a single character.
namespace HeroDependency {

// An object that is stored as text, under the name of its class.
struct IHandle {
  virtual ~IHandle() = default;
  virtual Text serialize() = 0;
  virtual void deserialize() = 0;
};

Text Get(uint64_t teamId, const Text& name, const Text& postfix = {});
void Set(uint64_t teamId, const Text& name, const Text& value, const Text& postfix = {});
void Remove(uint64_t teamId, const Text& name, const Text& postfix = {});
template <class T>
Text Get(uint64_t teamId, const Text& postfix = {}) {
  return Get(teamId, Text(typeName<T>()), postfix);
}
template <std::derived_from<IHandle> T>
void Set(uint64_t teamId, T& handle, const Text& postfix = {}) {
  Set(teamId, Text(typeName<T>()), handle.serialize(), postfix);
}
template <class T>
void Remove(uint64_t teamId) {
  Remove(teamId, Text(typeName<T>()));
}

}  // namespace HeroDependency
// Removes the data of a deleted character, except for a few entries such as LatestPet.
void RemoveHeroDependency(uint64_t teamId);

}  // namespace Kelvo::ClientSaveData
