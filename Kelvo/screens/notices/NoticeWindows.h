#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

// Messages that stand outside of all windows, and that no back key closes.
namespace Kelvo {

// Notice that must be read. There is one at a time; what comes meanwhile is dropped.
class NoticeWindow : public Component {
 public:
  ENUM(NoticeType, Error, Info, Gold, Crystal, Reward);  // all look alike
  FIELDS()
  static void plain(Node& node);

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

// Lives until it is closed.
class AnnouncementWindow : public Component {
 public:
  static inline Live<AnnouncementWindow> instance;  // that is shown
  Live<Label> tmp_labelTitle, tmp_labelMsg;
  FIELDS(tmp_labelTitle, tmp_labelMsg)

  static Live<AnnouncementWindow> Show(const Text&, Callback<>) { return nullptr; }  // they have no template yet
  void ShowWindow(const Text& message, Callback<> onClose);
  void Close();

 private:
  Callback<> resultCallback_;
};

}  // namespace Kelvo
