#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class PhotoWidget;

// Knows how other players look, and asks the server once for those whom it doesn't know yet.
namespace AvatarManager {
using OnComplete = Callback<uint64_t, const Ref<AvatarGuildSchema>&>;  // none for a deleted character

inline constexpr int cachingTime = 300;  // seconds, then the server is asked again
inline bool caching = true;

// Calls back at once with what is known, and again with what the server says when that is old. True when it called back
// at once. After a failed request nobody is called, nor when the asking node is gone.
bool Get(uint64_t teamId, Live<Node> asks, OnComplete onComplete);
int GetLevel(uint64_t teamId);  // 0 for a stranger

// For notices: calls as soon as the character's name is known, and once, though a fresh record may follow an old one;
// never for a character that was deleted.
void withName(uint64_t teamId, Callback<const Text&> act);

// News of players that came by other ways.
void UpdateAvatar(const Ref<AvatarGuildSchema>& avatar, int seconds = cachingTime);
void Remove(uint64_t teamId);
void OnUpdatePhotoUrl(uint64_t teamId, uint64_t photoUid);
void UpdateLevel(uint64_t teamId, int level);
void SetOnline(uint64_t teamId, bool online);
void UpdateGuildMark(uint64_t guildId, uint64_t mark);  // of all its members

// Those who show a player's photo.
void subscribe(uint64_t teamId, PhotoWidget& widget);
void unsubscribe(uint64_t teamId, PhotoWidget& widget);
std::vector<Live<PhotoWidget>> subscribers(uint64_t teamId);  // who is seen

void StaticInit();
void OnLogIn();  // each sign-in may bring another client
void OnLogOut();
}  // namespace AvatarManager

}  // namespace Kelvo
