#pragma once
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

namespace KelvoBattleLib {
struct FieldGuideData;
}

namespace Kelvo {

// Badge for entries with an available reward, among those currently offered.
struct FieldguideNotifier : Notifier {
  int check() override;
  static bool HasRewardRequestAvailable(const FieldGuideData& entry, const TeamInfo& team);
  static bool HasAny(FieldGuideType type);
};

// Badge for one type of entries, or for a single entry.
class FieldguideNotifierWidget : public NotifierWidget {
 public:
  FIELDS(base<NotifierWidget>(this))
  FieldGuideType fieldguideType{};
  void Set(const FieldGuideData& entry);
  int Check() override;

 private:
  Ptr<const FieldGuideData> data_;
};

}  // namespace Kelvo
