/*
 * Runs two message windows that report back through a callback. NoticeWindow is one shared object:
 * Show fills it and stores the callback, its button leads to Close, and the hidden window then
 * waits for the next Show. An AnnouncementWindow serves once and registers itself as the one being
 * shown.
 */
#include "Kelvo/screens/notices/NoticeWindows.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/Singleton.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainCanvas.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(NoticeWindow, AnnouncementWindow)

void NoticeWindow::plain(Node& node) {
  PlainParts::addCanvas(node, 900);
  addPlain<Label>(node, "Notice_Label");
  addPlain<Button>(node, "Btn_Ok");
}

Live<NoticeWindow> NoticeWindow::instance() {
  static Singleton<NoticeWindow> holder(SingletonFindOption::FindOnce, SingletonCreateOption::LoadTemplate,
                                        "UI/NoticeWindow.template");
  // Asked before GetInstance, which may create the window. A new one starts hidden, or Show would
  // take it for an open notice and return.
  bool isNew = !holder.HasInstance();
  auto window = holder.GetInstance();
  if (window && isNew) window->node().setActive(false);
  return window;
}

void NoticeWindow::Show(const Text& message, Callback<> onClose, NoticeType) {
  auto window = instance();
  if (!window || window->IsActive()) return;
  window->callback_ = std::move(onClose);
  window->node().setActive(true);
  for (auto& label : window->node().getBelow<PlainLabel>(true))
    if (label->node().name == "Notice_Label") label->setText(message);
  if (auto buttons = window->node().getBelow<Button>(true); !buttons.empty())
    GUIHelper::SetButtonHandler(buttons.front(), *window, &NoticeWindow::Close);
}

void NoticeWindow::Close() {
  // Hidden first and called through a copy, since the callback may itself call Show, which
  // replaces `callback_`.
  node().setActive(false);
  if (auto callback = callback_) callback();
}

void AnnouncementWindow::ShowWindow(const Text& message, Callback<> onClose) {
  resultCallback_ = std::move(onClose);
  if (tmp_labelMsg) tmp_labelMsg->setText(message);
  instance = *this;
}

void AnnouncementWindow::Close() {
  if (auto callback = resultCallback_) callback();
  instance = nullptr;
  destroy(node());
}

}  // namespace Kelvo
