/*
 * Keeps the open windows in a list whose last entry is in front. Show() moves the others to
 * inactivePivot and the new one to activePivot; closing gives a window back to its former parent,
 * runs its callback and lets ShowLast() bring the previous one forward. onFrame() closes windows
 * that were hidden or whose linked node was.
 */
#include "Kelvo/ui/windows/Modal.h"

#include "engine/ui/Image.h"
#include "engine/ui/Look.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/windows/Layer.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(Modal)

void Modal::plain(Node& node) {
  node.add<FitContent>();  // keeps PlainLayout from rearranging the children
  Rect::of(node).fill();
  auto& parked = PlainParts::addPane(node, "inactivePivot").add<CanvasGroup>();
  parked.alpha = 0;
  parked.input = false;
  inactivePivot = parked.node();
  bg = PlainParts::addPane(node, "bg").add<Image>();
  bg->bare = look.dim;
  activePivot = PlainParts::addPane(node, "activePivot");
  node.setActive(false);
}

void Modal::onWake() {
  Layer::add(node(), *this, &Modal::Close);
  if (bg) GUIHelper::AddButtonHandler(Live<Node>(bg->node()), *this, &Modal::Close);
}

void Modal::Show(Node& window, Live<Node> linked, Callback<> onClose, bool resetPosition) {
  for (auto& entry : wnds_)
    if (entry.wnd) entry.wnd->setParent(inactivePivot.get(), true);
  // Records the parent before the move below, since closing puts the window back there.
  wnds_.add({window, window.parent(), linked, std::move(onClose)});
  if (auto widget = window.get<WidgetBase>())
    widget->Show(true);
  else
    window.setActive(true);
  node().setActive(true);
  window.setParent(activePivot.get(), true);
  if (!resetPosition) return;
  window.setPos({});
  window.setScale(Vector3::one);
}

void Modal::Close() {
  if (isModalActive()) closeAt(wnds_.size() - 1);
}

void Modal::AllClose() {
  // Empties the list first, so windows that the callbacks show are not closed by this loop.
  for (auto& entry : std::exchange(wnds_, List<ModalWnd>(empty))) DoClose(entry);
  ShowLast();
}

// Removes the entry first, since the callbacks may show and close other windows.
void Modal::closeAt(int index) {
  auto entry = wnds_[index];
  wnds_.removeAt(index);
  DoClose(entry);
  ShowLast();
}

// A window that was destroyed leaves the list without running its callback.
void Modal::DoClose(const ModalWnd& entry) {
  if (!entry.wnd) return;
  entry.wnd->setParent(entry.parentBackup.get(), true);
  if (auto widget = entry.wnd->get<WidgetBase>())
    widget->Close();
  else
    entry.wnd->setActive(false);
  if (entry.onClose) entry.onClose();
}

void Modal::ShowLast() {
  wnds_.removeIf([](auto& entry) { return !entry.wnd; });
  if (isModalActive()) wnds_.last().wnd->setParent(activePivot.get(), true);
  node().setActive(isModalActive());
}

void Modal::onFrame() {
  auto isSeen = [](const Live<Node>& node) { return node && node->activeInScene(); };
  // Closing moves the next entry to the same index, so i advances only past entries that stay. The
  // size is read anew each time, since callbacks may change the list.
  for (int i = 0; i < wnds_.size();)
    if (isSeen(wnds_[i].wnd) && isSeen(wnds_[i].linked))
      ++i;
    else
      closeAt(i);
}

}  // namespace Kelvo
