/*
 * Answers reads with defaults and keeps nothing that is written. Text entries read as empty, and
 * HasKey is false even after SetString.
 */
#include "Kelvo/core/ClientSaveData.h"

namespace Kelvo::ClientSaveData {

Text GetString(const Text&) { return {}; }
void SetString(const Text&, const Text&) {}
void RemoveKey(const Text&) {}
bool HasKey(const Text&) { return {}; }
namespace HeroDependency {
Text Get(uint64_t, const Text&, const Text&) { return {}; }
void Set(uint64_t, const Text&, const Text&, const Text&) {}
void Remove(uint64_t, const Text&) {}
}  // namespace HeroDependency
void RemoveHeroDependency(uint64_t) {}

template <class T>
T SaveDataField<T>::get() const {
  // The default comes from the field itself, so SelectedGameServerIdx gives -1 and LogEnabled
  // gives true, whatever was passed to set.
  return orElse;
}
template <class T>
void SaveDataField<T>::set(T) const {}
// The header declares these instances extern, so a new value type needs a line in both places.
template struct SaveDataField<bool>;
template struct SaveDataField<int32_t>;
template struct SaveDataField<uint32_t>;
template struct SaveDataField<int64_t>;
template struct SaveDataField<float>;
template struct SaveDataField<std::string_view>;

}  // namespace Kelvo::ClientSaveData
