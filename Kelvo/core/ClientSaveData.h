#pragma once
#include "Kelvo/Base.h"

namespace Kelvo::ClientSaveData {

// What this device remembers, hidden from casual readers. A missing entry reads as "".
Text GetString(const Text& key);
void SetString(const Text& key, const Text& value);
void RemoveKey(const Text& key);
bool HasKey(const Text& key);

// A value under its name: ClientSaveData::ShowFPS.get()
template <class T>
struct SaveDataField {
  std::string_view name;
  T orElse;
  T get() const;
  void set(T value) const;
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
inline constexpr Number SelectedGameServerIdx{"SelectedGameServerIdx", -1};
inline constexpr Number DownloadVoice{"DownloadVoice5", -1};  // -1: not asked yet
inline constexpr UnsignedNumber LastestMailTime{"mail.lastestMailTime", 0};
inline constexpr Flag ShowFPS{"ShowFPS", false};
inline constexpr Flag LogEnabled{"LogEnabled", true};
inline constexpr Flag EULA{"EULA", false};
inline constexpr Flag UseLocalStatusFile{"UseLocalStatusFile", false};
inline constexpr Flag LoginMappingPopUpHide{"LoginMappingPopUpHide", false};

// Entries of one character.
namespace HeroDependency {
Text Get(uint64_t teamId, const Text& name, const Text& postfix = {});
void Set(uint64_t teamId, const Text& name, const Text& value, const Text& postfix = {});
void Remove(uint64_t teamId, const Text& name);
}  // namespace HeroDependency
void RemoveHeroDependency(uint64_t teamId);  // all of them, with a deleted character

}  // namespace Kelvo::ClientSaveData
