/*
 * Shows a text or a looping series of pictures above a unit for showTime seconds. Show() and
 * showEmoticon() each hide the other's nodes and end in appear(), which starts the time afresh. A
 * list with entries means that an emoticon is playing, and onFrame() turns its pictures.
 */
#include "Kelvo/battle/hud/ChatBalloon.h"

#include <cmath>

#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ChatBalloon)

void ChatBalloon::plain(Node& node) {
  PlainParts::setFixedLayout(node, {});
  auto& back = PlainParts::addPicture(node, "bg", {}, {200, 50}, {0.97f, 0.97f, 0.94f, 0.94f}, 12);
  back.rect().setPivot({0.5f, 0});
  bg = back;
  auto& text = PlainParts::addText(back.node(), "tmp_text", {}, {}, 17);
  text.rect().fill({10, 4});
  text.setWraps(true);
  text.colour = {0.1f, 0.11f, 0.14f};
  tmp_text = text;
  auto& picture = PlainParts::addPicture(node, "img", {}, {64, 64}, {1, 0.85f, 0.3f}, 32);
  picture.rect().setPivot({0.5f, 0});
  img = picture;
  preferredHeight = 22;
}

void ChatBalloon::init() {
  LocalStringMgr::RegisterInvalidator(*this);
  setShouldShow(false);  // there is nothing to show yet
}

void ChatBalloon::destroy() {
  // Both registrations end before the node is destroyed, so neither can call a balloon that is
  // gone.
  UIFollowTarget::StopFollow(*this);
  LocalStringMgr::UnregisterInvalidator(*this);
  engine::destroy(node());
}

Vector2 ChatBalloon::sizeFor(float textWidth) const {
  float inner = float(maxWidth) - span.x;
  // With maxWidth 200, span {40, 15} and lines of 63, a text 161 wide exceeds the inner 160 and
  // takes two lines, giving {210, 141}. The test for inner avoids dividing by zero.
  float lines = inner > 0 ? std::max(std::ceil(textWidth / inner), 1.0f) : 1;
  return {std::min(inner, textWidth) + span.x + 10, span.y + float(preferredHeight) * lines};
}

void ChatBalloon::Show(const Text& msg) {
  if (msg.isEmpty()) return;
  list = empty;
  tmp_text->node().setActive(true);
  bg->node().setActive(true);
  if (img) img->node().setActive(false);
  tmp_text->setText(msg);
  bg->rect().setSize(sizeFor(tmp_text->preferredWidth()));
  appear();
}

void ChatBalloon::showEmoticon(List<TexturePath> frames, float timePerFrame, int w, int h) {
  list = std::move(frames);
  timePerFrame_ = timePerFrame;
  imgSize_ = {float(w), float(h)};
  // setImg() takes a remainder by the list's size, so it must not be reached without frames.
  if (list.isEmpty()) return;
  tmp_text->node().setActive(false);
  bg->node().setActive(false);
  img->node().setActive(true);
  setImg(0);
  Rect::of(node()).setSize(Vector2());
  appear();
}

void ChatBalloon::appear() {
  remainTime = showTime;
  visibleStartTime = frameTime.game;
  setShouldShow(true);
}

void ChatBalloon::setImg(int frame) {
  curFrame = frame % list.size();
  GUIHelper::setSprite(img, list[curFrame]);
  img->rect().setSize(imgSize_);
  frameElapsed = 0;
}

void ChatBalloon::onFrame() {
  remainTime -= frameTime.delta;
  if (remainTime <= 0) return setShouldShow(false);
  if (list.isEmpty()) return;
  frameElapsed += frameTime.delta;
  // Turns at most one picture per call, and setImg() wraps from the last to the first.
  if (frameElapsed >= timePerFrame_) setImg(curFrame + 1);
}

bool ChatBalloon::update(BattleCamera& gameCamera, const Camera* uiCamera) {
  // onFrame() isn't called while the balloon is off the screen.
  if (ShouldShow() && frameTime.game - visibleStartTime > showTime) setShouldShow(false);
  return UIFollowTargetHandlerBase::update(gameCamera, uiCamera);
}

}  // namespace Kelvo
