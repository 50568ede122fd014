/*
 * Decides whether collections get a badge, at two levels of detail. The notifier's check() reports
 * 1 as soon as one collection in the table can be continued or completed. The widget stores its
 * target through one of two Set() overloads, which evaluate nothing themselves, and Check() later
 * tests that target against the signed-in character. Without a character, collection progress or
 * the table both report 0.
 */
#include "Kelvo/screens/characters/collections/CollectionNotifier.h"

#include "Kelvo/core/contents/ContentsUnlockStore.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/characters/collections/CollectionRules.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(CollectionNotifierWidget)

using namespace CollectionRules;

int CollectionNotifier::check() {
  auto team = Session::getTeamInfo();
  auto table = Data::table<CollectionTable>();
  if (!team || !team->collection || !table) return 0;
  for (auto [id, collection] : table->GetAll())
    if (hasCompletable(*team, *collection)) return 1;
  return 0;
}

void CollectionNotifierWidget::Set(Ptr<const CollectionData> collection, int matIdx) {
  collection_ = collection;
  matIdx_ = matIdx;
  Invalidate();
}

void CollectionNotifierWidget::Set(CollectionType type) {
  // Check() looks at collection_ first, so a widget that is reused for a type has to drop its old
  // collection.
  collection_ = nullptr;
  type_ = type;
  Invalidate();
}

static bool canFill(const TeamInfo& team, const CollectionData& collection, int matIdx) {
  return countMissing(team, collection, matIdx) > 0 && hasMaterial(team, collection, *collection.materials[matIdx]);
}

static bool canFillAny(const TeamInfo& team, const CollectionData& collection) {
  for (int i = 0; i < collection.materials.size(); ++i)
    if (canFill(team, collection, i)) return true;
  return false;
}

int CollectionNotifierWidget::Check() {
  auto team = Session::getTeamInfo();
  auto contents = ContentsUnlockStore::Instance;
  UnlockParamType lockedBy{};
  if (!team || !team->collection) return 0;
  if (contents && contents->getState(ContentType::Collection, false, lockedBy) == ContentLockState::Lock) return 0;
  // The whole collection also counts when every slot is full and only completing it remains; a
  // single slot counts only while it still lacks items.
  if (collection_) return matIdx_ < 0 ? hasCompletable(*team, *collection_) : canFill(*team, *collection_, matIdx_);
  auto table = Data::table<CollectionTable>();
  return table && table->get(type_).any([&](auto& collection) { return canFillAny(*team, *collection); });
}

}  // namespace Kelvo
