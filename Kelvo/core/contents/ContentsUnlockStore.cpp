/*
 * Decides whether a feature is open, closed or newly opened for the signed-in character.
 * getState() combines the conditions of the unlock table, the tickets left today and the saved
 * list of features already shown. That list is loaded in OnLogIn(). Before then isAlreadyShown()
 * returns false and setShown() does nothing.
 */
#include "Kelvo/core/contents/ContentsUnlockStore.h"

#include "Kelvo/core/Session.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/base/Split.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

using namespace ClientSaveData;

Text UnlockShowSaveData::serialize() { return join(alreadyShowns_, seperator); }

void UnlockShowSaveData::deserialize() {
  alreadyShowns_.clear();
  auto text = HeroDependency::Get<UnlockShowSaveData>(Session::teamId());
  for (auto word : split(text, seperator)) {
    ContentType type;
    if (word.empty()) continue;
    // An unknown name ends the reading, and the names before it are kept.
    if (!tryParseEnum(word, false, type)) return;
    alreadyShowns_.add(type);
  }
}

void UnlockShowSaveData::setShown(ContentType type) {
  if (isShown(type)) return;
  alreadyShowns_.add(type);
  HeroDependency::Set(Session::teamId(), *this);
}

ContentLockState ContentsUnlockStore::getState(ContentType type, bool checkTicket, UnlockParamType& lockedBy) const {
  lockedBy = UnlockParamType::None;
  auto team = Session::getTeamInfo();
  if (!team) return ContentLockState::Lock;
  auto data = getUnlockData(type);
  // A feature without a row has no conditions and is open.
  if (!data) return ContentLockState::Unlock;
  if (!ContentsUnlockTable::checkState(*team, Session::guildJoinState(), data, lockedBy)) return ContentLockState::Lock;
  if (checkTicket && data->defaultTickets > 0 && team->GetTicketRemain(data->id, TimeUtil::getGameDay()) < 1) {
    // checkState() may have left a condition here that is met. It must not be reported as the
    // reason when just the tickets are missing.
    lockedBy = UnlockParamType::None;
    return ContentLockState::Lock;
  }
  // After a successful check, lockedBy names the condition that was met. None means that there was
  // no condition, so the feature was open from the start and isn't news.
  bool isNews = lockedBy != UnlockParamType::None && !isAlreadyShown(type);
  return isNews ? ContentLockState::FirstTimeUnlock : ContentLockState::Unlock;
}

List<ContentType> ContentsUnlockStore::getFirstUnlocks() const {
  List<ContentType> found = empty;
  for (auto& entry : enumNames<ContentType>().entries()) {
    auto type = ContentType(entry.value);
    UnlockParamType condition;
    // Tickets are ignored here, so a feature still counts as new when today's are used up.
    // Maintenance and UnderDevelop aren't earned by progress, so they are left out.
    if (getState(type, false, condition) == ContentLockState::FirstTimeUnlock &&
        condition != UnlockParamType::Maintenance && condition != UnlockParamType::UnderDevelop)
      found.add(type);
  }
  return found;
}

void ContentsUnlockStore::setShown(ContentType type) {
  if (shown_) shown_->setShown(type);
}

Ptr<const ContentsUnlockData> ContentsUnlockStore::getUnlockData(ContentType type) const {
  return Data::row<ContentsUnlockTable>(type);
}

int ContentsUnlockStore::getUnlockValue(ContentType type, UnlockParamType param) const {
  auto data = getUnlockData(type);
  return data ? data->getParamInt(param) : 0;
}

int ContentsUnlockStore::getSkillSlotUnlockLevel(ShortcutSlotIdx slot) const {
  return Data::table<ContentsUnlockTable>()->getSkillSlotUnlockLevel(slot);
}

Routine ContentsUnlockStore::Init() { co_await nextFrame(); }
// The constructor reads the list for Session::teamId(), so the session must already hold the new
// character.
void ContentsUnlockStore::OnLogIn(const Ref<TeamInfo>&) { shown_ = std::make_unique<UnlockShowSaveData>(); }

}  // namespace Kelvo
