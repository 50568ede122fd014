#pragma once
#include "Kelvo/screens/social/chat/ChatLog.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/content/SocialTables.h"

namespace Kelvo {

class SmartGrid;
class TabMenu;

// A button for an emotion.
class EmotionBtn : public Component {
 public:
  Live<Image> background, icon;
  FIELDS(background, icon)
  void plain(Node& node);
  void Set(Ptr<const EmotionData> data);  // null for an empty cell
};

// Lets the player select an emotion, with tabs for animations of the hero and for animated emoticons. The list of the
// selected tab is open; a second press closes it.
class EmotionWidget : public WidgetBase {
 public:
  Live<TabMenu> Tab_Ani, Tab_Emoticon;
  Live<Image> background;
  Live<SmartGrid> grid;
  FIELDS(Tab_Ani, Tab_Emoticon, background, grid)
  void plain(Node& node);

  void init(Callback<Ptr<const EmotionData>> onPicked) { onPicked_ = std::move(onPicked); }
  void Hide() { select(nullptr); }
  void DoInvalidate() override;
  void onWake() override;
  void onDestroy() override { onPicked_ = nullptr; }

  // Sends the emotion to this channel, and returns whether it was sent. A riding hero dismounts before an animation.
  static bool send(ChatType channel, Ptr<const EmotionData> emotion, uint64_t whisperTo = 0);

 private:
  const EmotionTable::Emotions& emotions() const;
  void select(Live<TabMenu> tab);

  Callback<Ptr<const EmotionData>> onPicked_;
};

}  // namespace Kelvo
