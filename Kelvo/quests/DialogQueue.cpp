/*
 * Hands queued conversations to the box or the edge dialog in batches. show() takes the leading
 * run of names that belong to the same dialog, and isCompleted() calls it again once neither
 * dialog is playing. The end callback leaves the queue together with the last batch, so it is
 * reported once.
 */
#include "Kelvo/quests/DialogQueue.h"

#include "Kelvo/core/data/LocalData.h"
#include "Kelvo/quests/Dialog.h"

namespace Kelvo {

static bool plays(const Live<Dialog>& dialog) { return dialog && dialog->isPlaying(); }

bool DialogQueue::show(MainUI& ui) {
  if (plays(ui.dialog) || plays(ui.dialogRightTop) || (onlyInMain_ && !ui.isMainWndOpened())) return false;
  if (dlgs_.isEmpty()) return true;
  auto table = LocalData::GetTable<DialogTable>();
  bool atEdge = table && table->isRightTopDialog(dlgs_[0]);
  Live<Dialog> player = atEdge ? Live<Dialog>(ui.dialogRightTop) : ui.dialog;
  if (player && player->isBusy()) return false;  // the edge dialog notifies its caller before it has ended
  List<Text> batch = empty;
  // If only edge is an edge dialog, the list edge, talk, press gives two batches: edge alone, then
  // talk and press together.
  while (dlgs_.size() > 0 && (table && table->isRightTopDialog(dlgs_[0])) == atEdge) {
    batch.add(dlgs_[0]);
    dlgs_.removeAt(0);
  }
  Callback<> ended;
  if (dlgs_.isEmpty()) ended = std::exchange(onDlgEnded_, {});
  bool waits = !table || table->shouldWait(batch);
  if (player) player->Play(batch, waits ? ended : Callback<>(), true);
  if (ended && (!waits || !player)) ended();
  return true;
}

void DialogQueue::cancel() {
  dlgs_ = empty;
  onDlgEnded_ = {};
}

void DialogQueue::hide(MainUI& ui) {
  if (ui.dialog) ui.dialog->Stop(true, false);
}

bool DialogQueue::isCompleted(MainUI& ui) {
  if (dlgs_.isEmpty()) return !plays(ui.dialog);
  if (!plays(ui.dialog) && !plays(ui.dialogRightTop)) show(ui);
  return dlgs_.isEmpty() && !plays(ui.dialog);
}

}  // namespace Kelvo
