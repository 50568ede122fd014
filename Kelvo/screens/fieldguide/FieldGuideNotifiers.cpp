/*
 * Decides when the field guide shows a badge: an entry counts if it is completed and its reward
 * hasn't been received. The notifier tests the offered entries of both types, while the widget
 * tests one type or one entry.
 */
#include "Kelvo/screens/fieldguide/FieldGuideNotifiers.h"

#include "Kelvo/core/contents/ContentsUnlockStore.h"
#include "Kelvo/core/Session.h"
#include "KelvoBattleLib/model/progress/FieldGuideInfo.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/FieldGuideTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(FieldguideNotifierWidget)

bool FieldguideNotifier::HasRewardRequestAvailable(const FieldGuideData& entry, const TeamInfo& team) {
  return team.fieldGuideInfo && team.isFieldGuideCompleted(entry.id) && !team.isFieldGuideElementRewarded(entry.id);
}

bool FieldguideNotifier::HasAny(FieldGuideType type) {
  auto team = Session::getTeamInfo();
  if (!team || !team->fieldGuideInfo) return false;
  auto offered = FieldGuideInfo::GetOffered(type, team->fieldGuideInfo->weeks);
  return offered.any([&](auto& entry) { return HasRewardRequestAvailable(*entry, *team); });
}

// The result is 1 or 0, not a number of entries. Acquisition is only tested if Hunt has nothing.
int FieldguideNotifier::check() { return HasAny(FieldGuideType::Hunt) || HasAny(FieldGuideType::Acquisition); }

void FieldguideNotifierWidget::Set(const FieldGuideData& entry) {
  data_ = &entry;
  Invalidate();
}

// A locked field guide shows no badge, whatever the progress. Once Set has been called, only that
// entry counts and fieldguideType is ignored.
int FieldguideNotifierWidget::Check() {
  auto contents = ContentsUnlockStore::Instance;
  UnlockParamType lockedBy{};
  if (contents && contents->getState(ContentType::FieldGuide, false, lockedBy) == ContentLockState::Lock) return 0;
  if (!data_) return FieldguideNotifier::HasAny(fieldguideType);
  auto team = Session::getTeamInfo();
  return team && FieldguideNotifier::HasRewardRequestAvailable(*data_, *team);
}

}  // namespace Kelvo
