#include "Kelvo/battle/hud/ChatBalloon.h"

namespace Kelvo {

void ChatBalloon::init() {}
void ChatBalloon::destroy() {}
void ChatBalloon::Show(const Text&) {}
void ChatBalloon::showEmoticon(List<TexturePath>, float, int, int) {}

}  // namespace Kelvo
