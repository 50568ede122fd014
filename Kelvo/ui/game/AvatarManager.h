#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct AvatarGuildSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Knows how other players look, and asks the server once for those whom it doesn't know yet.
namespace AvatarManager {
using OnComplete = Callback<uint64_t, const Ref<AvatarGuildSchema>&>;  // none for a deleted character

inline void Init() {}
// Whether the answer came at once. It never comes when the asking node is gone.
inline bool Get(uint64_t /*teamId*/, Live<Node> /*asks*/, OnComplete /*onComplete*/) { return false; }
inline void UpdateAvatar(const Ref<AvatarGuildSchema>& /*avatar*/, float /*seconds*/) {}
inline void Remove(uint64_t /*teamId*/) {}
inline void OnUpdatePhotoUrl(uint64_t /*teamId*/, uint64_t /*photoUid*/) {}
inline void UpdateLevel(uint64_t /*teamId*/, int /*level*/) {}
inline void SetOnline(uint64_t /*teamId*/, bool /*online*/) {}
inline int GetLevel(uint64_t /*teamId*/) { return 0; }
}  // namespace AvatarManager

}  // namespace Kelvo
