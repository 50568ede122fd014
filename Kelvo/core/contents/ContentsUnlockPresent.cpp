/*
 * Presents newly unlocked features in a pop-up list. Set() of the window records the features as
 * shown, opens the window and fills the grid with rows. Each row takes its icon from the unlock
 * table through ContentsUnlockStore, raises the badge that belongs to its feature and has the
 * window realign the texts beside the list. A click on a row goes on to MenuWindow::openFeature().
 * The plain() functions build the layout in code.
 */
#include "Kelvo/core/contents/ContentsUnlockPresent.h"

#include <algorithm>

#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/contents/ContentsUnlockStore.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/devtools/MYLOG.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/AvoidOverlap.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/mainscreen/MenuWindow.h"
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(UnlockPresentItem, ContentsUnlockPresent)

using enum ContentType;

namespace {

// Maps a range of features to one badge, with both ends included. The range of the skill slots
// relies on the order of ContentType: a value inserted between its ends would raise the Skill
// badge too.
struct Badge {
  ContentType first, last;
  NotifierManager::NotifyType type;
};
constexpr Badge badges[] = {
    {Craft, Craft, NotifierManager::NotifyType::Craft},
    {Combine, Combine, NotifierManager::NotifyType::Combine},
    {Collection, Collection, NotifierManager::NotifyType::Collection},
    {SkillSlot_01, SkillSlotPanel2, NotifierManager::NotifyType::Skill},
    {Warehouse, Warehouse, NotifierManager::NotifyType::Warehouse},
};

}  // namespace

static constexpr Vector2 rowSize{240, 48};

void UnlockPresentItem::plain(Node& node) {
  using namespace PlainParts;
  setFixedLayout(node, rowSize);
  btn_icon = addTextButton(node, "btn_icon", {}, rowSize, "");
  btn_icon->node().rect()->fill();
  HudLook::makeGlass(btn_icon->node());
  icon = addPicture(node, "icon", {}, {36, 36}, {0, 0, 0, 0});
  pin(icon->node(), {0, 0.5f}, {look.gap, 0});
  tmp_txt = addText(node, "tmp_txt", {}, {}, look.small);
  // The inset of 52 on the left keeps the text clear of the icon, which is 36 wide.
  stretch(tmp_txt->node(), {0, 0}, {1, 1}, {52, 0}, {look.gap, 0});
  shrinkToFit(*tmp_txt);
}

void ContentsUnlockPresent::plain(Node& node) {
  using namespace PlainParts;
  coverScreen(node);
  node.add<AvoidOverlap>().seconds = 12;
  constexpr Vector2 place{-24, -192};
  auto& grid = addPlain<SmartGrid>(node, "grid");
  this->grid = grid;
  pin(grid.scroll->node(), {0.5f, 1}, place);
  Rect::of(grid.scroll->node()).setSize(rowSize);
  // Hides the background of the list, since each row has its own.
  grid.scroll->node().get<Image>()->bare = {0, 0, 0, 0};
  grid.keepInitialSize = false;
  grid.controlScrollSize = true;
  // Room for three rows, each with its gap. Longer lists scroll.
  grid.scrollMaxSize = {0, 3 * (rowSize.y + look.gap)};
  auto& cells = *grid.node().get<GridLayout>();
  cells.setCell(rowSize);
  cells.setSpacing({0, look.gap});
  cells.setPadding({});
  auto& close = addTextButton(node, "btn_close", {}, {40, rowSize.y}, "×");
  // Puts the button beside the list: half a row (120), a gap, and 20 for half of the button's own
  // width of 40.
  pin(close.node(), {0.5f, 1}, place + Vector2(rowSize.x / 2 + look.gap + 20, 0));
  btn_close = close;
  HudLook::makeGlass(close.node());
  auto& head = addPicture(node, "head", {}, {rowSize.x, 24}, HudLook::glass, look.round);
  pin(head.node(), {0.5f, 1}, place + Vector2(0, 24 + look.gap / 2));
  auto& words = addText(head.node(), "words", look.small);
  words.colour = look.title;
  words.setText("Open now");
  // This layout has no texts beside the list, so TextSpacingAdjustment() returns at its first
  // check.
  skipPlainFields(node, {"trans_txt_1", "trans_txt_2"});
}

void UnlockPresentItem::OnClickIcon(ContentType contentType) { MenuWindow::openFeature(contentType); }

void UnlockPresentItem::onWake() {
  // The handler reads contentType_ at the click, so it can be bound once, before Set() has chosen
  // a feature.
  GUIHelper::AddButtonHandler(btn_icon, *this, [](UnlockPresentItem& self) { OnClickIcon(self.contentType_); });
}

void UnlockPresentItem::Set(ContentType contentType) {
  auto store = ContentsUnlockStore::Instance;
  auto data = store ? store->getUnlockData(contentType) : nullptr;
  // A feature without a row in the unlock table leaves the item as it was.
  if (!data) return;
  if (GUIHelper::setSprite(icon, data->icon)) contentType_ = contentType;
  if (tmp_txt) tmp_txt->setText(LocalStringMgr::getString("contentsunlock", toText(contentType), true));
  for (auto& badge : badges)
    if (contentType >= badge.first && contentType <= badge.last) NotifierManager::Notify(badge.type);
  // The side texts depend on the number of rows, so each row that is filled asks for them to be
  // placed again.
  if (auto present = node().getAbove<ContentsUnlockPresent>()) present->TextSpacingAdjustment();
}

void ContentsUnlockPresent::onWake() {
  GUIHelper::AddButtonHandler(btn_close, *this, [](ContentsUnlockPresent& self) { self.Close(); });
}

void ContentsUnlockPresent::DoInvalidate() {
  if (grid && grid->HasData()) grid->Refresh(true);
}

void ContentsUnlockPresent::Set(const List<ContentType>& contentTypes) {
  // With nothing new the window stays closed and no sound is played.
  if (contentTypes.isEmpty()) return;
  SoundPlayer::play("contents_unlock");
  std::string names;
  for (auto type : contentTypes) names += std::string(toText(type)) + ",";
  MYLOG::Log("ContentsUnlock", names);
  // Recorded before the window opens, so the features aren't offered again even if the player
  // closes it without a click.
  if (auto store = ContentsUnlockStore::Instance)
    for (auto type : contentTypes) store->setShown(type);
  Show(true);  // first, since TextSpacingAdjustment() only counts visible rows
  grid->show<UnlockPresentItem>(contentTypes);
  grid->Refresh(true);
}

void ContentsUnlockPresent::TextSpacingAdjustment() {
  if (!trans_txt_1 || !trans_txt_2 || !grid) return;
  // Remembers the original positions on the first call only. Later calls start from these,
  // otherwise the texts would drift further apart each time.
  if (!std::exchange(isSavePos_, true)) {
    savePosX_txt1_ = trans_txt_1->pos().x;
    savePosX_txt2_ = trans_txt_2->pos().x;
  }
  // Half the width of all rows side by side: three cells of 240 give 360, so the left text moves
  // 360 to the left and the right one 360 to the right.
  float half = grid->getCellSize().x * float(node().getBelow<UnlockPresentItem>(false).size()) * 0.5f;
  auto place = [](Node& text, float x) { text.setPos({x, text.pos().y, text.pos().z}); };
  place(*trans_txt_1, savePosX_txt1_ - half);
  place(*trans_txt_2, savePosX_txt2_ + half);
}

}  // namespace Kelvo
