#pragma once
#include <deque>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Texts that run across the screen and follow each other at a fixed distance.
class NoticeBoard : public Component {
 public:
  static inline Live<NoticeBoard> instance;
  Live<Label> tmp_msg;  // of which each text is a copy
  Live<Rect> dispRect;
  float space = 100;       // before the next one
  float scrollSpeed = 20;  // per second
  FIELDS(tmp_msg, dispRect, space, scrollSpeed)
  static void plain(Node& node);

  static void ShowMsg(const Text& key, const Text& arg);  // a text of "noticeboard"
  void showMsg(const Text& text);
  void onWake() override;

 private:
  void doShowMsg(const Text& text);
  Routine scroll(Live<Label> label);

  bool empty_ = true;  // nothing is still coming in
  std::deque<Text> textsInQueue_;
};

}  // namespace Kelvo
