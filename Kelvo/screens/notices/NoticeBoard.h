#pragma once
#include <deque>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Texts that scroll across the screen, at a fixed distance from each other.
class NoticeBoard : public Component {
 public:
  static inline Live<NoticeBoard> instance;
  Live<Label> tmp_msg;  // template of all texts
  Live<Rect> dispRect;
  float space = 100;       // distance to the next text
  float scrollSpeed = 20;  // per second
  FIELDS(tmp_msg, dispRect, space, scrollSpeed)
  void plain(Node& node);

  static void ShowMsg(const Text& key, const Text& arg);  // key is in the text category "noticeboard"
  void showMsg(const Text& text);
  void onWake() override;

 private:
  void doShowMsg(const Text& text);
  Routine scroll(Live<Label> label);

  bool canStartNext_ = true;  // whether the next text can start immediately
  std::deque<Text> textsInQueue_;
};

}  // namespace Kelvo
