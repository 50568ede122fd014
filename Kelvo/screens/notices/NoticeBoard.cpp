/*
 * Scrolls short texts from right to left through a strip, several at a time if they fit. ShowMsg
 * loads the board on first use and hands the text to showMsg, which starts it or queues it. Each
 * text is a copy of a hidden template and is moved by its own routine. That routine also releases
 * the next text once its own has left enough room.
 */
#include "Kelvo/screens/notices/NoticeBoard.h"

#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/ui/mainscreen/AvoidOverlap.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(NoticeBoard)

void NoticeBoard::plain(Node& node) {
  auto& strip = PlainParts::addTicker(node, {look.column, look.line}, {0.5f, 1}, {0, -1.5f * look.line});
  strip.rect().setPivot({0.5f, 0.5f});  // texts move relative to the centre
  strip.node().add<AvoidOverlap>().waits = false;
  dispRect = strip.rect();
  tmp_msg = PlainParts::addText(strip.node(), "Text", {}, {}, look.small);
}

void NoticeBoard::onWake() { tmp_msg->node().setActive(false); }

void NoticeBoard::ShowMsg(const Text& key, const Text& arg) {
  if (!instance && AssetLoader::Instance)
    instance = AssetLoader::Instance->LoadUI<NoticeBoard>(ResourcePath("UI/NoticeBoard.template"), nullptr, true);
  if (instance) instance->showMsg(format(LocalStringMgr::getString("noticeboard", key), arg));
}

void NoticeBoard::showMsg(const Text& text) {
  if (canStartNext_)
    doShowMsg(text);
  else
    textsInQueue_.push_back(text);
}

void NoticeBoard::doShowMsg(const Text& text) {
  auto& made = copy(tmp_msg->node(), &dispRect->node());
  made.setActive(true);
  auto label = made.get<Label>();
  label->setText(text);
  made.setPos({});
  made.setScale({1, 1, 1});
  canStartNext_ = false;
  start(scroll(label));
}

// With a strip of 600, a text of 200 and a space of 100, the centre starts at 400, lets the next
// text in at 100 and ends at -400. The space must be smaller than the strip, or the loop ends
// before the release.
Routine NoticeBoard::scroll(Live<Label> label) {
  float width = label->preferredWidth(), half = dispRect->size().x / 2;
  auto& node = label->node();
  label->rect().setSize({width, 100});
  node.setPos({half + width / 2, node.pos().y, node.pos().z});
  bool enters = true;
  for (; node.pos().x > -half - width / 2; co_await nextFrame()) {
    if (enters && node.pos().x <= half - width / 2 - space) {
      enters = false;
      // Must come before doShowMsg, which clears it again for the text it starts.
      canStartNext_ = true;
      if (!textsInQueue_.empty()) {
        auto next = textsInQueue_.front();
        textsInQueue_.pop_front();
        doShowMsg(next);
      }
    }
    node.setPos(node.pos() - Vector3{scrollSpeed * frameTime.delta, 0, 0});
  }
  destroy(node);
}

}  // namespace Kelvo
