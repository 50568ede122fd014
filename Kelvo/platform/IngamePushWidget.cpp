/*
 * Draws the notices as rows of a list and as a single pop-up, both built on the same item class. A
 * push in the manager reaches the widget as an event; the widget then refreshes the open list,
 * shows the pop-up, or queues the notice while another pop-up is visible. A tap goes back from the
 * item through a stored callback to the manager, by id, and closes the list. The manager owns the
 * notices, so the widget checks there each frame whether what it shows or holds back still exists.
 */
#include "Kelvo/platform/IngamePushWidget.h"

#include <algorithm>

#include "engine/play/Tween.h"
#include "engine/ui/Plain.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/AvoidOverlap.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/motion/ScaleTween.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/CustomRaycaster.h"
#include "Kelvo/ui/windows/Layer.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/quests/AchievementTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/base/Number.h"

namespace Kelvo {

RECORDS(IngamePushItem, IngamePushPopUp, IngamePushWidget)

using Type = IngamePushManager::PushType;
using Notice = IngamePushManager::PushData;

// --- IngamePushItem

void IngamePushItem::onWake() {
  GUIHelper::AddButtonHandler(panel, *this, [](IngamePushItem& self) { self.answer(false); });
  GUIHelper::AddButtonHandler(btn_close, *this, [](IngamePushItem& self) { self.answer(true); });
}

void IngamePushItem::answer(bool justClose) {
  // Calls a copy, because the handler could lead to Set() on this item, which would replace onTap_
  // during its own call.
  if (auto onTap = onTap_) onTap(id_, justClose);
}

// An achievement has the icon of its table row, found by the numeric id. If the id is no number or
// has no row, the icon of the type is used.
static TexturePath iconOf(const Notice& notice) {
  int number = 0;
  if (notice.type == Type::Achievement_Complete && tryParse(notice.id, number))
    if (auto row = Data::row<AchievementTable>(number)) return row->icon;
  return IngamePushWidget::getIcon(notice.type);
}

void IngamePushItem::Set(const Notice& data, OnTap onTap) {
  id_ = data.id;
  type_ = data.type;
  onTap_ = std::move(onTap);
  auto picture = iconOf(data);
  // The pop-up is reused, so an absent picture must switch the icon off, or the previous one would
  // stay.
  SceneHelper::setActive(icon, !picture.isAbsent());
  if (!picture.isAbsent()) GUIHelper::setSprite(icon, picture);
  // Mail_Receive gives the key mail_receive. If there is data, it fills the text: "{0} asks" with
  // Ann becomes "Ann asks".
  auto key = lower(toText(data.type));
  desc->setText(data.data.isAbsent() ? LocalStringMgr::getString("innerpush", key)
                                     : GUIHelper::fillText(LocalStringMgr::getString("innerpush", key), {data.data}));
  if (auto fade = node().get<CanvasGroup>()) fade->alpha = 1;  // the row may have been fading out
}

constexpr Vector2 itemSize{340, 56};

static void addParts(IngamePushItem& item, Node& plate) {
  using namespace PlainParts;
  item.panel = plate;
  plate.add<Button>();
  item.icon = addPicture(plate, "icon", {}, {40, 40}, {0, 0, 0, 0});
  pin(item.icon->node(), {0, 0.5f}, {look.gap, 0});
  // The right margin is the width of the close button and a gap on each side, so a long text wraps
  // before it.
  item.desc = stretch(addText(plate, "desc", look.small, TextSide::Left), {0, 0}, {1, 1}, {56, 4},
                      {look.line + 2 * look.gap, 4});
  item.desc->setWraps(true);
  item.btn_close =
      pin(addTextButton(plate, "btn_close", {}, {look.line, look.line}, "×"), {1, 0.5f}, {-look.gap, 0}).node();
  HudLook::makeGlass(*item.btn_close);
}

void IngamePushItem::plain(Node& node) {
  PlainParts::setFixedLayout(node, itemSize);
  auto& plate = PlainParts::addPlate(node, "panel", look.row, look.round);
  plate.hitTarget = true;
  addParts(*node.get<IngamePushItem>(), plate.node());
}

// --- IngamePushPopUp

void IngamePushPopUp::plain(Node& node) {
  PlainParts::coverScreen(node);
  node.add<AvoidOverlap>().seconds = 2;
  auto& plate = PlainParts::addPicture(node, "panel", {}, {itemSize.x, 50}, look.panel, look.round);
  plate.hitTarget = true;
  PlainParts::pin(plate.node(), {0, 1}, {60, -90});
  addParts(*node.get<IngamePushPopUp>(), plate.node());
}

void IngamePushPopUp::SetInstant(const Notice& data, OnTap onTap) {
  Set(data, std::move(onTap));
  node().setActive(true);
  // If its own flag stayed on, the pop-up would appear late, once its parents are active again.
  // The notice remains in the manager's list.
  if (!node().activeInScene()) return node().setActive(false);  // hidden by a cutscene or a loading screen
  if (panel) ScaleTween::Play(*panel, 0, 1, 0.3f, false, EaseValue::Method::EaseOut, EaseValue::Style::Once);
}

void IngamePushPopUp::answer(bool justClose) {
  // Hidden before the handler runs, so that a notice pushed by the handler isn't queued behind a
  // pop-up that is already answered.
  node().setActive(false);
  IngamePushItem::answer(justClose);
}

// --- IngamePushWidget

TexturePath IngamePushWidget::getIcon(Type type) {
  if (type == Type::Guild_ExpDungeonClose) return {};
  // Depends on the order of the enum: values from 700 up get the family icon, while
  // Friend_Requested, 600, gets the other one.
  return TexturePath(type >= Type::Propose_Requested ? "Icon/Etc/family_01.png" : "Icon/Etc/btn_Archieve_01.png");
}

void IngamePushWidget::onWake() {
  if (auto notices = IngamePushManager::Instance) notices->OnPushedEvent.add(*this, &IngamePushWidget::onPushed);
  Layer::add(pushListPanel, *this, &IngamePushWidget::Hide);
  GUIHelper::AddButtonHandler(pushListPanel, *this, &IngamePushWidget::Hide);
  GUIHelper::AddButtonHandler(btn_removeAll, *this, [](IngamePushWidget& self) {
    // A press while the rows are fading is ignored, so two removals never run together.
    if (!self.removing_ || self.removing_->done()) self.removing_ = self.start(self.removeAll());
  });
  Hide();
}

bool IngamePushWidget::isOpen() const { return pushListPanel && pushListPanel->active(); }

void IngamePushWidget::Show() {
  if (!IngamePushManager::Instance || IngamePushManager::Instance->Count() == 0) return;
  SceneHelper::setActive(pushListPanel, true);
  // The list contains this notice anyway. The queue is kept, and onFrame() continues with it after
  // the list closes.
  SceneHelper::setActive(IngamePushPopUp::instance, false);
  refresh();
  SceneHelper::setActive(eff, true);
}

void IngamePushWidget::Hide() {
  SceneHelper::setActive(pushListPanel, false);
  SceneHelper::setActive(eff, false);
}

// Shows the newest notice first. The panel is as high as the list, if there is enough room.
void IngamePushWidget::refresh() {
  constexpr float frame = 65;
  // A copy, because it is reversed below while the manager's list stays oldest first.
  auto notices = IngamePushManager::Instance->Datas();
  auto& rows = *grid->node().get<GridLayout>();
  float count = float(notices.size());
  // With rows 56 high, two of them need 112, one spacing and the frame.
  float height = rows.spacing().y * (count - 1) + rows.cell().y * count + frame;
  if (resizablePanel) resizablePanel->setSize(Axis::Vertical, std::min(Rect::of(*pushListPanel).size().y, height));
  std::reverse(notices.begin(), notices.end());
  grid->show<IngamePushItem>(notices, [tap = onTap()](auto& notice, auto& row) { row.Set(notice, tap); });
  grid->setPos(0);
}

IngamePushItem::OnTap IngamePushWidget::onTap() {
  // The pop-up stores this callback too and may outlive the widget, hence the check before Hide().
  return [self = Live(*this)](const Text& id, bool justClose) {
    if (auto notices = IngamePushManager::Instance) justClose ? notices->Remove(id) : notices->DoExecute(id);
    if (self) self->Hide();
  };
}

void IngamePushWidget::popUp(const Notice& data) {
  if (IngamePushPopUp::instance) IngamePushPopUp::instance->SetInstant(data, onTap());
}

static bool isShowing() { return IngamePushPopUp::instance && IngamePushPopUp::instance->isActiveAndEnabled(); }

void IngamePushWidget::onPushed(const Notice& data) {
  if (isOpen())
    refresh();
  else if (isShowing())
    queue_.push_back(data);
  else
    popUp(data);
}

void IngamePushWidget::onFrame() {
  // The player may have answered a request elsewhere while its pop-up was waiting for a window to close.
  if (auto popUp = IngamePushPopUp::instance; isShowing() && !IngamePushManager::Instance->Has(popUp->type()))
    popUp->node().setActive(false);
  // Takes at most one waiting notice per frame. If that one is gone from the manager, nothing is
  // shown and the next has its turn a frame later.
  if (queue_.empty() || isShowing() || isOpen()) return;
  auto next = std::move(queue_.front());
  queue_.pop_front();
  if (IngamePushManager::Instance->HasData(next)) popUp(next);  // otherwise the player has seen it meanwhile
}

// Fades out the rows from the bottom, one after another. Notices that arrive meanwhile are removed, too.
Routine IngamePushWidget::removeAll() {
  // Released by the destructor, so the lock also ends if the routine is destroyed while it waits.
  struct Lock {
    Ref<LockUI::LockState> held = LockUI::Lock(5);
    ~Lock() { held->Dispose(); }
  } lock;
  constexpr float pause = 0.1f;
  auto rows = grid->Objs();
  for (auto row = rows.rbegin(); row != rows.rend(); ++row) {
    if (!*row || !(*row)->active()) continue;
    auto fade = (*row)->get<CanvasGroup>();
    // The pause is as long as the fade, so five rows take about half a second.
    tweenAlpha(fade ? *fade : (*row)->add<CanvasGroup>(), 0, pause);
    co_await seconds(pause);
  }
  // The list is open up to here, which holds back waiting pop-ups. Afterwards their notices no
  // longer exist, and onFrame() drops them.
  IngamePushManager::Instance->RemoveAll();
  Hide();
}

// Placed below the hero's bars. A press outside the panel closes the list.
void IngamePushWidget::plain(Node& node) {
  using namespace PlainParts;
  coverScreen(node);
  auto& cover = addPlate(node, "pushListPanel", {0, 0, 0, 0});
  cover.hitTarget = true;
  cover.node().add<Button>();
  stretch(cover.node(), {0, 0}, {1, 1}, {0, look.gap}, {0, 92});
  pushListPanel = cover.node();
  // The height of 200 lasts only until refresh() derives it from the number of rows.
  auto& panel = addPicture(cover.node(), "panel", {}, {itemSize.x + 2 * look.gap, 200}, look.panel, look.round);
  panel.hitTarget = true;
  pin(panel.node(), {0, 1}, {look.gap, 0});
  resizablePanel = panel.rect();
  auto& all = addTextButton(panel.node(), "btn_removeAll", {}, {itemSize.x, look.line}, "Remove all");
  pin(all.node(), {0.5f, 0}, {0, look.gap});
  btn_removeAll = all.node();
  grid = addPlain<SmartGrid>(panel.node(), "grid");
  auto& cells = *grid->node().get<GridLayout>();
  cells.setCell(itemSize);
  cells.setSpacing({0, look.gap});
  cells.setPadding({});
  // The bottom margin leaves room for the button: its height, the gap below it and 5 more.
  stretch(grid->scroll->node(), {0, 0}, {1, 1}, {look.gap, look.line + look.gap + 5}, {look.gap, look.gap});
  skipPlainFields(node, {"eff"});
}

}  // namespace Kelvo
