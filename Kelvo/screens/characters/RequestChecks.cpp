/*
 * Decides whether the signed-in player may invite, propose to or adopt another player. Each
 * function hands an ordered list of conditions to firstFailing(), which returns the toast key of
 * the first one that does not hold. The order matters, since several reasons can apply at once and
 * only one is shown. The family checks read both sides through Ties, which needs a family list in
 * the session.
 */
#include "Kelvo/screens/characters/RequestChecks.h"

#include "Kelvo/core/data/FamilyList.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/social/party/PartyManager.h"
#include "KelvoBattleLib/model/TeamRecords.h"

namespace Kelvo::RequestChecks {

namespace {

struct Check {
  bool passes;
  const char* toast;
};
// The whole list is evaluated before the first entry is looked at, so a condition cannot rely on
// an earlier one having passed and must guard its own pointers.
Text firstFailing(std::initializer_list<Check> checks) {
  for (auto& check : checks)
    if (!check.passes) return check.toast;
  return {};
}

// Family relation between another player and the signed-in one.
struct Ties {
  explicit Ties(const DetailTeamInfo& who)
      : id(who.teamId),
        spouse(family.GetSpouse(Session::teamId())),
        status(who.avataFamilyStatus ? *who.avataFamilyStatus : DetailTeamInfo::AvataFamilyStatus()) {}
  // Has to stay above spouse: members are initialized in the order of declaration, and spouse is
  // read from this list.
  const FamilyList& family = *Session::familyList();
  const uint64_t id;
  const Ref<FamilyMemberInfo> spouse;  // spouse of the signed-in player
  const DetailTeamInfo::AvataFamilyStatus status;

  bool isPlayer() const { return id == Session::teamId(); }
  bool isSpouse() const { return spouse && spouse->memberId == id; }
};

}  // namespace

Text invitationRefusal(uint64_t teamId) {
  auto parties = PartyManager::instance;
  // Without a party manager the member check passes and the leader check fails, so the answer is
  // "partyinvite.masteronly".
  return firstFailing({{teamId != Session::teamId(), "partyinvite.me"},
                       {!parties || !parties->isMember(teamId), "partyinvite.partymember"},
                       {parties && parties->IsMaster(), "partyinvite.masteronly"}});
}

Text proposalRefusal(const DetailTeamInfo& who) {
  Ties his(who);
  // The own spouse must come before the general marriage check, which would fail for them too and
  // give the less exact reason.
  return firstFailing({{!his.isPlayer(), "cant.propose.tome"},
                       {!his.family.IsMyChild(his.id), "cant.propose.tochild"},
                       {!his.family.IsGetPropose(his.id), "cant.propose.sent"},
                       {!his.family.IsSendPropose(his.id), "cant.propose.proposed"},
                       {!his.isSpouse(), "cant.propose.tospouse"},
                       {!his.spouse, "cant.propose.married"},
                       {his.status.WeddingRingItemType == 0, "cant.propose.targetmarried"},
                       {!his.family.IsFamily(his.id), "cant.propose.targetfamily"},
                       {his.status.isProposeRequestPossible, "cant.propose.requestavailable"}});
}

Text adoptionRefusal(const DetailTeamInfo& who) {
  Ties his(who);
  // The reverse of a proposal in one point: here a spouse is required. Without one, the two
  // reasons below it are not reached.
  return firstFailing({{!his.isPlayer(), "cant.adopt.tome"},
                       {!his.family.IsMyChild(his.id), "cant.adopt.tochild"},
                       {!his.family.IsSendPropose(his.id), "cant.adopt.proposed"},
                       {!his.isSpouse(), "cant.adopt.tospouse"},
                       {bool(his.spouse), "cant.adopt.nomarried"},
                       {!his.family.IsFamily(his.id), "cant.adopt.targetfamily"},
                       {his.status.isAdoptRequestPossible, "cant.adopt.targethaveparents"}});
}

}  // namespace Kelvo::RequestChecks
