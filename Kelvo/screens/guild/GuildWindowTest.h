/*
 * Gives the guild window's tests a world, a data store and scripted server replies. A request for
 * a guild is answered with that guild, or with guild 2 if it names no id, and a request for the
 * list returns one guild per page. Tests call joinAs before open if the player should belong to a
 * guild, then use shows or settle to let the replies arrive.
 */
#pragma once
#include "host/World.h"
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/guild/GuildInfoWindow.h"
#include "Kelvo/screens/guild/GuildWindow.h"
#include "Kelvo/ScreenTest.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"

namespace Kelvo {

// Without a name the member gets no avatar, and the value for seen is dropped. Sorting tests use
// this for a member whose avatar is unknown.
inline Ref<GuildMemberInfo> memberOf(uint64_t id, GuildSchema::MemberType rank, uint32_t joined = 0,
                                     const char* name = nullptr, uint32_t seen = 0) {
  auto member = make<GuildMemberInfo>();
  member->teamId = id;
  member->memberType = rank;
  member->joinDate = joined;
  if (!name) return member;
  member->avatar = make<AvatarGuildSchema>();
  member->avatar->teamName = name;
  member->avatar->lastLoginTime = seen;
  return member;
}

// The guild window with scripted server replies. The player's id is 7.
struct GuildWindowTest : ScreenTest {
  using MemberType = GuildSchema::MemberType;
  static constexpr uint64_t own = 1, other = 2;
  GuildWindowTest() {
    host::loadWorld("build/world", "data/shields.json");
    DataStore::init();
    server.on<GuildGetBasicInfo>([](auto& request) {
      auto reply = make<GuildGetBasicInfo::Result>();
      reply->guildInfo = guild(request.id ? request.id : other);
      reply->members = {memberOf(7, MemberType::Member)};
      reply->news = empty;
      return reply;
    });
    server.on<GuildGetList>([](auto& request) {
      auto reply = make<GuildGetList::Result>();
      // Page 0 holds guild 1 and page 1 holds guild 2, so the id tells which page was loaded.
      reply->guilds = {guild(uint64_t(request.page) + 1)};
      reply->guildMemberNums = {3};
      return reply;
    });
  }
  ~GuildWindowTest() override {
    DataStore::release();
    Data::use(nullptr);
  }
  static Ref<GuildSchema> guild(uint64_t id) {
    auto made = make<GuildSchema>();
    made->Id = id;
    made->guildName = format("Guild {0}", id);
    made->notice = "";
    return made;
  }
  // Returns the same object that the session holds, so a test can change the player's rank later
  // through it.
  static Ref<GuildJoinStateSchema> joinAs(MemberType rank) {
    auto joinState = make<GuildJoinStateSchema>(*guild(own), 7, rank);
    Session::instance->setGuildJoinState(joinState);
    return joinState;
  }
  // Replaces the reply to M by an error. The error carries the request's packet index, which ties
  // it to the request that failed.
  template <class M>
  void refuse() {
    server.on<M>([](auto& request) {
      auto error = make<ServerError>();
      error->reqPacketIdx = request.packetIdx;
      error->msg = "UnknownError";
      return error;
    });
  }
  GuildWindow& open() { return ScreenTest::open<GuildWindow>("ui/windows/GuildWindow"); }
  // Waits until all earlier requests have been answered.
  void settle() {
    bool done = false;
    // Replies arrive in the order of the requests, so the answer to this extra request proves that
    // the earlier ones are done.
    Callback<GuildGetBasicInfo::Result&> onReply = [&](auto&) { done = true; };
    NetMsgExtension::Request(make<GuildGetBasicInfo>(), onReply);
    wait([&] { return done; });
  }
  bool shows(GuildWindow& window, uint64_t guildId) {
    return wait([&] { return window.info->isActive() && window.info->guildId() == guildId; });
  }
};

}  // namespace Kelvo
