#include "Kelvo/ui/mainscreen/MenuWindow.h"

#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Look.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/platform/BatterySaver.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(MenuWindow, MenuContext)

struct MenuWindow::Row {
  Live<Node> MenuWindow::* button;
  ContentLockType lock{};
  void (*open)(Live<Node> button) = nullptr;  // none as long as there is no such window
};

// A window's row: {&MenuWindow::Btn_Pet, {}, [](auto button) { open<PetWindow>(button, false); }}
const MenuWindow::Row MenuWindow::rows[] = {
    {&MenuWindow::Btn_Hero},
    {&MenuWindow::Btn_Costume},
    {&MenuWindow::Btn_Skill},
    {&MenuWindow::Btn_Quest},
    {&MenuWindow::Btn_Guild, ContentLockType::Guild},
    {&MenuWindow::Btn_Craft, ContentLockType::Craft},
    {&MenuWindow::Btn_Combine, ContentLockType::ItemCombine},
    {&MenuWindow::Btn_Exchange, ContentLockType::Exchange},
    {&MenuWindow::Btn_Vehicle},
    {&MenuWindow::Btn_Pet},
    {&MenuWindow::Btn_Collection, ContentLockType::Collection},
    {&MenuWindow::Btn_Option, {}, [](auto) { MainUI::instance->showOptionWindow(); }},
    {&MenuWindow::Btn_Rank},
    {&MenuWindow::Btn_BatterySave,
     {},
     [](auto) {
       if (auto saver = BatterySaver::Instance) saver->EnterSaveMode();
     }},
    {&MenuWindow::Btn_Achievement},
    {&MenuWindow::Btn_DailyMission},
    {&MenuWindow::Btn_Mail},
    {&MenuWindow::Btn_DailyCheck},
    {&MenuWindow::Btn_Event},
    {&MenuWindow::Btn_Warehouse, ContentLockType::Warehouse},
    {&MenuWindow::Btn_FieldGuide, ContentLockType::FieldGuide},
    {&MenuWindow::Btn_Family, ContentLockType::Family},
    {&MenuWindow::Btn_Extract, ContentLockType::Extract},
};

// Two columns, as long as there are buttons.
void MenuWindow::plain(Node& node) {
  auto& fit = node.add<FitContent>();
  fit.setFit(Axis::Horizontal, Fit::Preferred);
  fit.setFit(Axis::Vertical, Fit::Preferred);
  auto& grid = node.add<GridLayout>();
  grid.setLines(GridLines::Columns, 2);
  grid.setStretches(false);
  grid.setCell({160, look.line});
  grid.setSpacing({look.gap, look.gap});
  grid.setPadding({look.gap, look.gap, look.gap, look.gap});
  auto& back = node.add<Image>();
  back.bare = look.panel;
  back.round = look.round;
}

void MenuWindow::onWake() {
  for (auto& row : rows) {
    auto button = this->*row.button;
    if (!row.open) {
      SceneHelper::setActive(button, false);
      continue;
    }
    GUIHelper::AddButtonHandler(button, *this, [&row](MenuWindow& self) {
      auto locks = ContentsLockManager::Instance;
      if (row.lock != ContentLockType::None && locks && locks->isLock(row.lock, true)) return;
      row.open(self.*row.button);
    });
  }
}

ContentType MenuWindow::contentOf(Live<Node> button) {
  auto content = button ? button->get<ContentsButton>() : nullptr;
  return content ? content->contentType : ContentType::None;
}

void MenuContext::OnActivate(bool activate) {
  if (activate) ChangeContext();
}

void MenuContext::ChangeContext() {
  target->setActive(true);
  for (auto* child : root->children())
    if (child != target.get()) child->setActive(false);
}

}  // namespace Kelvo
