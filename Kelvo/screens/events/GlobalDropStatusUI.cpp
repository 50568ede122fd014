/*
 * Shows an icon while a hot time runs, and below it a list with the percentage of each bonus. The
 * plain() method builds the parts and leaves the list closed, onWake() connects the icon and
 * subscribes to the drop manager, and DoInvalidate() fills in the rates when the manager reports a
 * change. The rows table links labels to bonus types for both building and updating.
 */
#include "Kelvo/screens/events/GlobalDropStatusUI.h"

#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/GlobalDropManager.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UILabel.h"
#include "Kelvo/ui/windows/Layer.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(GlobalDropStatusUI)

using SceneHelper::setActive;
using enum HotTimeType;

// The label is a pointer to a member, so one static table serves every instance.
struct GlobalDropStatusUI::Row {
  Live<UILabel> GlobalDropStatusUI::* label;
  HotTimeType type;
};
// The order here is the order in the list. A new bonus needs a label among the fields and a row
// here, or it gets neither an entry nor a rate.
const GlobalDropStatusUI::Row GlobalDropStatusUI::rows[] = {
    {&GlobalDropStatusUI::hotTimeExp, Exp},
    {&GlobalDropStatusUI::hotTimeFieldDrop, FieldDrop},
    {&GlobalDropStatusUI::hotTimePetCombine, PetCombine},
    {&GlobalDropStatusUI::hotTimeVehicleCombine, VehicleCombine},
    {&GlobalDropStatusUI::hotTimeItemCombine, ItemCombine},
    {&GlobalDropStatusUI::hotTimeStrengthen, ItemStrengthen},
    {&GlobalDropStatusUI::hotTimeCraftGrade, CraftGrade},
    {&GlobalDropStatusUI::hotTimeCraftTier, CraftTier},
    {&GlobalDropStatusUI::hotTimeCraftSocket, CraftSocket},
};

// The list is below the icon, and as long as its entries.
void GlobalDropStatusUI::plain(Node& node) {
  using namespace PlainParts;
  constexpr Vector2 press = HudLook::tile;
  constexpr float width = 240, line = 28;
  node.add<FitContent>();
  Rect::of(node).setSize(press);
  mainIcon = addTextButton(node, "Btn_Bonus", {}, press, "Bonus");
  HudLook::makeTile(mainIcon->node(), "bonus");
  auto& below = addPart(node, "below", {}, press);  // has no layout, which would keep the list from fitting its entries
  auto& list = addPicture(below, "list", {}, {width, line}, look.panel);
  list.round = look.round;
  list.hitTarget = true;                   // keeps clicks from reaching what the list covers
  list.rect().setAnchors({0, 0}, {0, 0});  // to the right, since the quests are on the left in portrait
  // The pivot is the upper left corner, so the list keeps its top edge and grows downwards as
  // entries appear.
  list.rect().setPivot({0, 1});
  list.rect().setAnchoredPos({0, -HudLook::gap});
  auto& column = list.node().add<LineLayout>();
  column.setPadding({.left = look.gap, .right = look.gap, .top = look.gap, .bottom = look.gap});
  column.setResizes(false);
  list.node().add<FitContent>().setFit(Axis::Vertical, Fit::Preferred);
  descPanel = list.node();
  auto& title = addText(list.node(), "title", {}, {width - 2 * look.gap, line}, look.small);
  title.colour = look.title;
  title.side = TextSide::Left;
  localize(title, "eventdata", "hottime.title");
  for (auto& row : rows) {
    auto& entry = addPart(list.node(), std::string(toText(row.type)), {}, {width - 2 * look.gap, line});
    auto& rate = addText(entry, "rate", {}, {}, look.small);
    rate.rect().fill();
    rate.side = TextSide::Right;
    auto& name = addText(entry, "name", {}, {}, look.small);
    name.rect().fill();
    name.side = TextSide::Left;
    localize(name, "eventdata", format("hottime.{0}", row.type));
    this->*row.label = entry.add<UILabel>();
  }
  list.node().setActive(false);
}

void GlobalDropStatusUI::onWake() {
  GUIHelper::AddButtonHandler(mainIcon, *this, [](GlobalDropStatusUI& self) {
    if (self.descPanel) self.descPanel->setActive(!self.descPanel->active());
  });
  Layer::add(descPanel, *this, [](GlobalDropStatusUI& self) { self.descPanel->setActive(false); });
  // The manager may not exist yet, in which case nothing triggers an update from here.
  if (auto drops = GlobalDropManager::Instance) drops->Subscribe(*this, &GlobalDropStatusUI::Invalidate);
}

void GlobalDropStatusUI::DoInvalidate() {
  auto drops = GlobalDropManager::Instance;
  // Other global events can be active without a hot time, so the icon needs the second check as
  // well.
  bool runs = drops && !drops->GetActivateds().isEmpty(), isAny = runs && drops->anyHottime();
  setActive(mainIcon, isAny);
  // The icon is what toggles the list, so the list has to go with it. Otherwise it would stay open
  // without its button.
  if (!isAny) setActive(descPanel, false);
  // A rate of 0.5 is shown as 50%. Without active events the labels are hidden, so no old rate
  // remains.
  for (auto& row : rows) {
    auto label = this->*row.label;
    if (runs && label)
      UILabelUtil::setPercent(label, drops->rate(row.type), true, false);
    else
      setActive(label, false);
  }
}

}  // namespace Kelvo
