#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

struct ChatLog;

// Shows chat messages and emotions above the players in the field. It belongs on the main screen.
class ChatUIHandler : public Component {
 public:
  void onWake() override;

 private:
  void OnChat(const Ref<ChatLog>& log);
  void OnEmotion(uint64_t userId, const Text& emotionId);
};

}  // namespace Kelvo
