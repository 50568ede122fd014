#pragma once
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "KelvoBattleLib/tables/quests/AchievementTable.h"

namespace KelvoBattleLib {
struct DailyMissionSchema;
}

namespace Kelvo {

// Some achievement has a reward to be taken.
struct AchievementNotifier : Notifier {
  explicit AchievementNotifier(AchievementType type = AchievementType::Achievement) : type(type) {}
  int check() override;
  const AchievementType type;
};
struct MissionNotifier : AchievementNotifier {
  MissionNotifier() : AchievementNotifier(AchievementType::DailyMission) {}
};

// Badge for one category, on its tab. By its types it knows whether that is of achievements or of missions.
class AchievementNotifierWidget : public NotifierWidget {
 public:
  FIELDS(base<NotifierWidget>(this))
  AchievementCategory category = AchievementCategory::Battle;
  int Check() override;
  // Whether a mission has its minutes of play, also those that no record has yet.
  static bool CheckSub_PlayTimeOnly(const DailyMissionSchema& mission);
};

}  // namespace Kelvo
