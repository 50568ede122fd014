#pragma once
#include "engine/ResetAtStart.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct GuildInfoChangedNotify;
}

namespace Kelvo {

class PhotoWidget;

// Caches the records of other players, and requests missing or outdated ones from the server.
namespace AvatarManager {
using OnComplete = Callback<uint64_t, const Ref<AvatarGuildSchema>&>;  // the record is null for a deleted character

inline constexpr int cachingTime = 300;  // seconds until a record is outdated
inline bool& caching = resetAtStart(true);

// Passes a cached record to the callback at once, and the server's reply if the record was missing or outdated. Returns
// whether there was a cached record. There is no callback if the request fails or `requester` is destroyed.
bool Get(uint64_t teamId, Live<Node> requester, OnComplete onComplete);
int GetLevel(uint64_t teamId);  // 0 if the character isn't cached

// For notifications: calls `act` once, as soon as the character's name is known, and never for a deleted character.
void withName(uint64_t teamId, Callback<const Text&> act);

// Update cached records from other messages.
void UpdateAvatar(const Ref<AvatarGuildSchema>& avatar, int seconds = cachingTime);
void Remove(uint64_t teamId);
void Refresh(uint64_t teamId);  // requests the record again, for all widgets that show it
void OnUpdatePhotoUrl(uint64_t teamId, uint64_t photoUid);
void UpdateLevel(uint64_t teamId, int level);
void SetOnline(uint64_t teamId, bool online);
void UpdateGuildMark(uint64_t guildId, uint64_t mark);  // for all members of the guild
void OnGuildChanged(uint64_t teamId, const GuildInfoChangedNotify& news);
void OnLevelUp(uint64_t teamId, int level);         // also of the player's own character, like the next function
bool OnRenamed(uint64_t teamId, const Text& name);  // returns false if the name was known

// The widgets that show a player's photo.
void subscribe(uint64_t teamId, PhotoWidget& widget);
void unsubscribe(uint64_t teamId, PhotoWidget& widget);
std::vector<Live<PhotoWidget>> subscribers(uint64_t teamId);  // only visible ones

void OnLogIn();  // call it after each sign-in, which may create a new GameClient
void OnLogOut();
}  // namespace AvatarManager

}  // namespace Kelvo
