#pragma once
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

namespace KelvoBattleLib {
struct FieldGuideData;
}

namespace Kelvo {

// Some entry that is offered now is completed, and its reward waits.
struct FieldguideNotifier : Notifier {
  int check() override;
  static bool HasRewardRequestAvailable(const FieldGuideData& entry, const TeamInfo& team);
  static bool HasAny(FieldGuideType type);
};

// Badge for one kind of entries, or for a single one.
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
