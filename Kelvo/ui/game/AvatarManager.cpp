/*
 * Answers questions about players from a cache of records by team id and asks the server for the
 * gaps. Get() serves the player's own character from the session; for others it passes on the
 * cached record and, if that is missing or outdated, joins or starts a request. OnResult()
 * receives the replies and hands them to the open widgets and then to the waiting callbacks,
 * storing the record in between. Other functions edit cached records in place when something
 * changes. OnLogIn() must run first, since without its subscription no reply arrives here.
 */
#include "Kelvo/ui/game/AvatarManager.h"

#include <algorithm>
#include <map>

#include "engine/ResetAtStart.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/game/PhotoWidget.h"
#include "KelvoBattleLib/messages/guild/GuildMessages.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo::AvatarManager {

namespace {
struct Waiting {
  Live<Node> requester;
  OnComplete onComplete;
};
struct Store {
  Dict<uint64_t, Ref<AvatarGuildSchema>> avatars = empty;  // null for a deleted character
  std::map<uint64_t, std::vector<Waiting>> requests;       // an entry for each pending request
  std::map<uint64_t, std::vector<Live<PhotoWidget>>> photos;
  Subscription replies;
};
Store& store = resetAtStart();
}  // namespace

static void cacheFor(AvatarGuildSchema& avatar, int seconds) {
  avatar.expiration = uint32_t(TimeUtil::GetCurrentUSec() + seconds);
}

// A null record is stored too, without an expiration, so a deleted character is remembered and not
// requested again until it is removed.
static void DoSet(uint64_t teamId, const Ref<AvatarGuildSchema>& avatar, int seconds) {
  if (!caching) return;
  if (avatar) cacheFor(*avatar, seconds);
  store.avatars.set(teamId, avatar);
}

// Called for all replies, even if no callback is waiting.
static void OnResult(GetAvatarGuild::Result& reply) {
  AvatarWidget::OnAvatarInfo(reply.teamId, reply.avatar);
  // Taken out of the map before the callbacks run, so a callback may call Get() for the same
  // player without changing the list that the loop walks.
  auto found = store.requests.extract(reply.teamId);
  if (!found || found.mapped().empty()) return;
  DoSet(reply.teamId, reply.avatar, cachingTime);
  for (auto& [requester, onComplete] : found.mapped())
    if (requester) onComplete(reply.teamId, reply.avatar);
}

// Sends the hash of the outdated record, or 0 without one. The reply comes through OnResult(),
// hence no success callback here.
static void request(uint64_t teamId, const Ref<AvatarGuildSchema>& old) {
  constexpr int timeout = 10'000;  // milliseconds
  auto request = make<GetAvatarGuild>();
  request->teamId = teamId;
  request->hash = old ? old->hash : 0;
  ErrorCallback onErr = [teamId, old](const ReqError&) {
    // Without this, Get() would find the entry and never send another request.
    store.requests.erase(teamId);
    // Keeps the old record for another 300 seconds instead of asking again at each call.
    if (old) cacheFor(*old, cachingTime);
  };
  NetMsgExtension::Request(request, nullptr, onErr, timeout);
}

bool Get(uint64_t teamId, Live<Node> requester, OnComplete onComplete) {
  if (teamId == Session::teamId()) {
    if (onComplete) onComplete(teamId, Session::getAvatarGuild());
    return true;
  }
  bool isKnown = store.avatars.has(teamId);
  auto avatar = store.avatars.get(teamId);
  if (isKnown && onComplete) onComplete(teamId, avatar);
  if (isKnown && (!avatar || !TimeUtil::isExpired(USec(avatar->expiration)))) return true;
  // An existing entry is left alone: if three rows ask for one player, the first sends the request
  // and the other two only add their callbacks.
  auto [waiting, isNew] = store.requests.try_emplace(teamId);
  if (onComplete) waiting->second.push_back({requester, std::move(onComplete)});
  if (isNew) request(teamId, avatar);
  return isKnown;
}

void withName(uint64_t teamId, Callback<const Text&> act) {
  // An outdated record calls back twice, now and with the reply. The exchange empties `act` on
  // first use, so the second call does nothing.
  Get(teamId, Session::instance->node(), [act](uint64_t, auto& avatar) mutable {
    if (auto once = avatar ? std::exchange(act, {}) : nullptr) once(avatar->teamName);
  });
}

int GetLevel(uint64_t teamId) {
  auto avatar = store.avatars.get(teamId);
  return avatar ? avatar->level : 0;
}

void UpdateAvatar(const Ref<AvatarGuildSchema>& avatar, int seconds) {
  if (avatar) DoSet(avatar->teamId, avatar, seconds);
}
void Remove(uint64_t teamId) { store.avatars.remove(teamId); }
void Refresh(uint64_t teamId) {
  Remove(teamId);
  Get(teamId, nullptr, {});
}

// Shows the changes of a record in all widgets.
static void redraw(const Ref<AvatarGuildSchema>& avatar) {
  avatar->RecalcHash();
  AvatarWidget::OnAvatarInfo(avatar->teamId, avatar);
}

// Unlike OnLevelUp(), this doesn't redraw the widgets.
void UpdateLevel(uint64_t teamId, int level) {
  auto avatar = store.avatars.get(teamId);
  if (!avatar) return;
  avatar->level = level;
  avatar->RecalcHash();
}
void SetOnline(uint64_t teamId, bool online) {
  auto avatar = store.avatars.get(teamId);
  if (!avatar) return;
  avatar->online = online;
  redraw(avatar);
}

void UpdateGuildMark(uint64_t guildId, uint64_t mark) {
  for (auto [teamId, avatar] : Dict(store.avatars)) {
    if (!avatar || avatar->guildId != guildId) continue;
    avatar->guildMark = mark;
    redraw(avatar);
  }
}

void OnGuildChanged(uint64_t teamId, const GuildInfoChangedNotify& news) {
  auto avatar = store.avatars.get(teamId);
  if (!avatar) return;
  avatar->guildId = news.guildId;
  // Guild id 0 means no guild: name and mark are cleared whatever the message holds.
  avatar->guildName = news.guildId ? news.guildName : Text();
  avatar->guildMark = news.guildId ? news.mark : 0;
  redraw(avatar);
}

// The own record lives in the session, so a lookup in the cache alone would miss it.
static Ref<AvatarGuildSchema> known(uint64_t teamId) {
  bool isOwn = teamId == Session::teamId() && Session::instance;
  return isOwn ? Session::getAvatarGuild() : store.avatars.get(teamId);
}

void OnLevelUp(uint64_t teamId, int level) {
  auto avatar = known(teamId);
  if (!avatar) return;
  avatar->level = level;
  redraw(avatar);
}

bool OnRenamed(uint64_t teamId, const Text& name) {
  auto avatar = known(teamId);
  if (!avatar || avatar->teamName == name) return false;
  avatar->teamName = name;
  redraw(avatar);
  return true;
}

// --- photos

void OnUpdatePhotoUrl(uint64_t teamId, uint64_t photoUid) {
  auto avatar = store.avatars.get(teamId);
  if (!avatar) return;
  avatar->photoUid = photoUid;
  for (auto& widget : subscribers(teamId))
    if (widget) widget->Set(avatar);
}

void subscribe(uint64_t teamId, PhotoWidget& widget) {
  auto& list = store.photos[teamId];
  if (std::ranges::find(list, Live(widget)) == list.end()) list.push_back(widget);
}
void unsubscribe(uint64_t teamId, PhotoWidget& widget) {
  auto found = store.photos.find(teamId);
  if (found == store.photos.end()) return;
  std::erase(found->second, Live(widget));
  if (found->second.empty()) store.photos.erase(found);
}
std::vector<Live<PhotoWidget>> subscribers(uint64_t teamId) {
  auto found = store.photos.find(teamId);
  if (found == store.photos.end()) return {};
  // Drops hidden widgets from the stored list, not just from the result, so a widget that was
  // hidden during a call has to subscribe again.
  std::erase_if(found->second, [](auto& widget) { return !widget || !widget->node().activeInScene(); });
  return found->second;
}

// --- lifecycle

void OnLogIn() {
  if (auto client = GameClient::Instance()) store.replies = client->packets<GetAvatarGuild::Result>().listen(OnResult);
}

// Pending requests won't get a reply.
void OnLogOut() { store.requests.clear(); }

}  // namespace Kelvo::AvatarManager
