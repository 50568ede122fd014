#pragma once
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "KelvoBattleLib/tables/quests/AchievementTable.h"

namespace KelvoBattleLib {
struct DailyMissionSchema;
}

namespace Kelvo {

// Badge shown while a reward can be claimed.
struct AchievementNotifier : Notifier {
  explicit AchievementNotifier(AchievementType type = AchievementType::Achievement) : type(type) {}
  int check() override;
  const AchievementType type;
};
struct MissionNotifier : AchievementNotifier {
  MissionNotifier() : AchievementNotifier(AchievementType::DailyMission) {}
};

// Badge on the tab of one category. `types` decides whether it covers achievements or daily missions.
class AchievementNotifierWidget : public NotifierWidget {
 public:
  FIELDS(base<NotifierWidget>(this))
  AchievementCategory category = AchievementCategory::Battle;
  int Check() override;
  // Returns whether a play-time mission is reached, counting minutes that aren't in its record yet.
  static bool CheckSub_PlayTimeOnly(const DailyMissionSchema& mission);
};

}  // namespace Kelvo
