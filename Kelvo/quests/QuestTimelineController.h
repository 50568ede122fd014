#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace KelvoBattleLib {
struct QuestTotalInfo;
}

namespace Kelvo {

// Plays the cut-scene of a quest near an NPC, with its own cameras and subtitles.
class QuestTimelineController : public Component {
 public:
  // A section that repeats while the main quest is at this task. Start and end are in frames, at 60 per second.
  struct TimelineState {
    int questId = 0, taskId = 0;
    int start = 0, end = 0;
    FIELDS(questId, taskId, start, end)
  };
  bool exclusive = false;         // hides everything else; set automatically if the timeline has cameras
  Text dialog;                    // name of the subtitles in the DialogTable
  ResourcePath timelineTemplate;  // template, or name of a node below "timeline" in the stage
  List<TimelineState> states = empty;
  FIELDS(exclusive, dialog, timelineTemplate, named("timeline", timeline_), named("timelineObj", timelineObj_), states)

  virtual void Play();
  void Stop();
  virtual float duration() const;  // in seconds; 0 if there is no timeline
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
  bool isOwn_ = false;  // created from the template
  bool playing_ = false;
  int curTimelineState_ = 0;
};

}  // namespace Kelvo
