#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

// Messages that don't belong to a window, and that the back key doesn't close.
namespace Kelvo {

// A notice that the player must confirm. Further notices are ignored while it is open.
class NoticeWindow : public Component {
 public:
  ENUM(NoticeType, Error, Info, Gold, Crystal, Reward);  // currently all look the same
  FIELDS()
  void plain(Node& node);

  static Live<NoticeWindow> instance();
  static void Show(const Text& message, NoticeType type) { Show(message, {}, type); }
  static void Show(const Text& message, Callback<> onClose, NoticeType type);
  static void ShowLarge(const Text& message, NoticeType type) { Show(message, type); }
  static void ShowLarge(const Text& message, Callback<> onClose, NoticeType type) {
    Show(message, std::move(onClose), type);
  }
  bool IsActive() const { return node().active(); }
  void Close();

 private:
  Callback<> callback_;
};

// An announcement, which is destroyed when it is closed.
class AnnouncementWindow : public Component {
 public:
  static inline Live<AnnouncementWindow> instance;  // the one being shown
  Live<Label> tmp_labelTitle, tmp_labelMsg;
  FIELDS(tmp_labelTitle, tmp_labelMsg)

  static Live<AnnouncementWindow> Show(const Text&, Callback<>) { return nullptr; }  // there is no template yet
  void ShowWindow(const Text& message, Callback<> onClose);
  void Close();

 private:
  Callback<> resultCallback_;
};

}  // namespace Kelvo
