#pragma once
#include "Kelvo/battle/hud/UIFollowTarget.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace Kelvo {

// What somebody says, or feels, above his head.
class ChatBalloon : public UIFollowTargetHandlerBase {
 public:
  void init();
  void destroy();
  void Show(const Text& msg);
  void showEmoticon(List<TexturePath> frames, float timePerFrame, int w, int h);
};

}  // namespace Kelvo
