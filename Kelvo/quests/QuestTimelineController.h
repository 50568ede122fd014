#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace KelvoBattleLib {
struct QuestTotalInfo;
}

namespace Kelvo {

// Plays the cut-scene of a quest that stands at somebody, with its own cameras and subtitles.
class QuestTimelineController : public Component {
 public:
  // A part that is repeated while the main story stands there, in frames of a sixtieth.
  struct TimelineState {
    int questId = 0, taskId = 0;
    int start = 0, end = 0;
    FIELDS(questId, taskId, start, end)
  };
  bool exclusive = false;         // nothing else is seen; so it is with cameras of its own
  Text dialog;                    // its subtitles
  ResourcePath timelineTemplate;  // or what stands below the stage's "timeline" under that name
  List<TimelineState> states = empty;
  FIELDS(exclusive, dialog, timelineTemplate, named("timeline", timeline_), named("timelineObj", timelineObj_), states)

  virtual void Play();
  void Stop();
  virtual float duration() const;  // in seconds; 0 without one
  virtual Live<TimelinePlayer> timeline() const { return timeline_; }
  void OnQuestChanged(const Ref<QuestInfo>& active, const Ref<QuestTotalInfo>& quests);

  void onEnable() override;
  void onDisable() override;
  void onFrame() override;

 private:
  bool findTimeline();
  Routine handBack(float delay);
  void showWorld(bool shown);
  void endSubtitles();

  Live<TimelinePlayer> timeline_;
  Live<Node> timelineObj_;
  Handle handingBack_;
  bool isOwn_ = false;  // made from the template
  bool playing_ = false;
  int curTimelineState_ = 0;
};

}  // namespace Kelvo
