#pragma once
#include <optional>

#include "engine/scene/Node.h"
#include "engine/view/Colour.h"
#include "Kelvo/screens/social/chat/ChatLog.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

class EmotionWidget;

// The speaker item that the player uses to write to his world, or to all worlds. Each message uses up one.
class WorldChatWidget : public Component {
 public:
  Live<EmotionWidget> emotionWidget;
  Live<Node> speakerIcon;  // shown in the input line
  Live<Node> worldIcon, globalIcon;
  Live<Label> worldCount, globalCount;
  Colour bgColor{0.45f, 0.37f, 0.1f, 1}, bgGlobalColor{0.45f, 0.2f, 0.35f, 1}, bgOriginalColor{1, 1, 1, 1};
  int levelLimit = 30;
  FIELDS(emotionWidget, speakerIcon, worldIcon, globalIcon, worldCount, globalCount, bgColor, bgGlobalColor,
         bgOriginalColor, levelLimit)

  static ItemType itemOf(ChatType type);
  static int countOf(ChatType type);
  bool isOn() const { return speaker_.has_value(); }
  bool isOn(ChatType type) const { return speaker_ == type; }
  void SetActiveItem(std::optional<ChatType> type);  // World or Global; no value turns the speaker off
  void UpdateItemCount();
  bool checkLevel() const;  // shows a toast if the player's level is too low

 private:
  std::optional<ChatType> speaker_;
};

}  // namespace Kelvo
