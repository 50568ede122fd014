/*
 * Translates a content into the lock that can disable it, with a case for each supported content.
 */
#include "KelvoBattleLib/tables/content/ContentTypes.h"

namespace KelvoBattleLib {

// A cast wouldn't do, because the enums number the same names differently: Craft is 201 as a
// content, but 13000 as a lock.
ContentLockType ContentTypeUtil::ConvertToContentLockType(ContentType type) {
  switch (type) {
    case ContentType::Craft:
      return ContentLockType::Craft;
    case ContentType::Guild:
      return ContentLockType::Guild;
    case ContentType::Exchange:
      return ContentLockType::Exchange;
    case ContentType::AutoFeed:
      return ContentLockType::AutoFeed;
    case ContentType::Extract:
      return ContentLockType::Extract;
    case ContentType::ItemMultiStrengthen:
      return ContentLockType::ItemMultiStrengthen;
    case ContentType::ItemReidentify:
      return ContentLockType::ItemReidentify;
    case ContentType::Collection:
      return ContentLockType::Collection;
    case ContentType::Warehouse:
      return ContentLockType::Warehouse;
    case ContentType::FieldGuide:
      return ContentLockType::FieldGuide;
    case ContentType::Family:
      return ContentLockType::Family;
    // GuildUnion and GlobalChat end here too, although locks with these names exist.
    default:
      return ContentLockType::None;
  }
}

}  // namespace KelvoBattleLib
