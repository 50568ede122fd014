/*
 * Shows the credits as a two-column list on top of the page that opens it. Waking loads a CSV file
 * and parses it with GetDatas; DoInvalidate hands the stored rows to the grid, which shows them as
 * CreditsListItem rows. Closing merely deactivates the node, so the parsed rows are kept for the
 * next time.
 */
#include "Kelvo/screens/options/CreditsWindow.h"

#include "engine/ui/Plain.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/windows/Layer.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(CreditsListItem, CreditsWindow)

void CreditsListItem::plain(Node& node) {
  using namespace PlainParts;
  node.add<FitContent>();
  Rect::of(node).setSize({look.column, 32});
  job = addText(node, "job", {}, {}, look.small);
  job->side = TextSide::Right;
  job->colour = look.faint;
  // The job ends and the name begins one gap from the middle, so the columns line up across the
  // rows.
  stretch(job->node(), {0, 0}, {0.5f, 1}, {}, {look.gap, 0});
  nick = addText(node, "nick", {}, {}, look.normal);
  nick->side = TextSide::Left;
  stretch(nick->node(), {0.5f, 0}, {1, 1}, {look.gap, 0}, {});
}

void CreditsListItem::Set(const CreditsData& data) {
  if (job) job->setText(data.job);
  if (nick) nick->setText(data.name);
}

// Covers the page that contains it, whose height follows the minimum set here.
void CreditsWindow::plain(Node& node) {
  auto& back = node.add<Image>();
  back.bare = look.panel;
  back.hitTarget = true;
  grid = addPlainGrid(node, "names", {look.column, 32});
  grid->scroll->node().add<LayoutSize>().setMin({-1, 9 * look.line});
  closeButton = addPlain<Button>(node, "Btn_Back");
  node.setActive(false);
}

void CreditsWindow::onWake() {
  auto close = [](CreditsWindow& self) { self.node().setActive(false); };
  GUIHelper::AddButtonHandler(closeButton, *this, close);
  Layer::add(node(), *this, close);
  creditsDatas_ = GetDatas(FileSystemDataProvider::loadCSV("customassetbundles/etclist", "credit.csv"));
}

// For "job,name\nSound,A\r\n\nArt,B" this gives {Sound, A}, a blank row and {Art, B}. A line break
// at the end adds no row. Text after a second comma is dropped, and quotes have no special
// meaning.
List<CreditsListItem::CreditsData> CreditsWindow::GetDatas(std::string_view text) {
  List<CreditsListItem::CreditsData> rows = empty;
  auto takeUntil = [](std::string_view& rest, char end) {
    // If `end` isn't found, find returns npos, and the limit makes the part the whole rest.
    auto length = std::min(rest.find(end), rest.size());
    auto part = rest.substr(0, length);
    rest.remove_prefix(std::min(length + 1, rest.size()));
    return part;
  };
  takeUntil(text, '\n');
  while (!text.empty()) {
    auto line = takeUntil(text, '\n');
    if (line.ends_with('\r')) line.remove_suffix(1);
    auto job = takeUntil(line, ',');
    rows.add({job, takeUntil(line, ',')});
  }
  return rows;
}

void CreditsWindow::DoInvalidate() {
  if (grid) grid->show<CreditsListItem>(creditsDatas_);
  WidgetWindow::DoInvalidate();
}

}  // namespace Kelvo
