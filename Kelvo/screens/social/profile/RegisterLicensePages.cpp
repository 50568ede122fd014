/*
 * Builds the pages on which a player creates a profile, from gender and age to interests and a
 * preview of the result. The pages share one template, and those with a choice hold it themselves
 * until the window reads it through selected. On a page with a grid, a press changes the stored
 * selection and then calls fill, which sets up the items again from that state. The region page
 * and the preview also read other pages through the window, so those have to come earlier.
 */
#include "Kelvo/screens/social/profile/RegisterLicensePages.h"

#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/social/profile/LicenseWidget.h"
#include "Kelvo/screens/social/profile/RegisterLicense_Photo.h"
#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/game/NationWidget.h"
#include "Kelvo/ui/game/PhotoWidget.h"
#include "Kelvo/ui/game/SystemDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/LicenseAttrTable.h"
#include "KelvoBattleLib/tables/content/SocialTables.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(RegisterLicense_Gender, RegisterLicense_Age, RegisterLicense_Nation, RegisterLicense_Address,
        RegisterLicense_AddressItem, RegisterLicense_Prefs, RegisterLicense_PrefsItem, RegisterLicense_Check)

using SceneHelper::setActive;

// --- plain template

Node& plainPage(Node& node, const char* question) {
  using namespace PlainParts;
  constexpr Vector2 press{150, look.line};
  constexpr float minHeight = 400;
  node.add<FitContent>();
  auto& size = node.add<LayoutSize>();
  size.setMin({-1, minHeight});
  size.setFlexible({-1, 1});
  below(addText(node, "question", look.normal), 0, look.line).setText(question);
  // The page component must already be on the node, since its three button fields are filled here.
  auto& step = *node.get<RegisterLicenseWindow::Step>();
  step.Btn_Prev = pin(addTextButton(node, "Btn_Prev", {}, press, "Back"), {0, 0}, {});
  // Next and Save share the right corner, because the window shows only one of them, depending on
  // whether the page is the last.
  step.Btn_Next = pin(addTextButton(node, "Btn_Next", {}, press, "Next"), {1, 0}, {});
  step.Btn_Confirm = pin(addTextButton(node, "Btn_Confirm", {}, press, "Save profile"), {1, 0}, {});
  auto& stage = addPart(node, "stage", {}, {});
  // The margins leave room for the buttons at the bottom and for the question at the top, so that
  // the content of a page doesn't cover them.
  stretch(stage, {0, 0}, {1, 1}, {0, press.y + look.gap}, {0, look.line});
  return stage;
}

static SmartGrid& plainGrid(Node& node, const char* question, const Vector2& cell) {
  auto& grid = addPlainGrid(plainPage(node, question), "grid", cell);
  Rect::of(grid.scroll->node()).fill();
  grid.scroll->node().get<Image>()->bare = {0, 0, 0, 0};  // the tabs already have the colour of a list
  return grid;
}

// Returns false so that a check can end with a call to it: after a logical or, the toast is shown
// only if the condition before it has failed.
static bool refuse(const char* toast) {
  Toast::ShowMsg(Toast::Key(toast));
  return false;
}

// --- gender

void RegisterLicense_Gender::plain(Node& node) {
  constexpr Vector2 press{260, look.line};
  auto& stage = plainPage(node, "Your gender?");
  // The loop subtracts a row before it places a tab, so the three tabs are 0.5, -0.5 and -1.5 rows
  // from their anchor. A row is the height of a tab plus the gap.
  float down = 1.5f * (press.y + look.gap);
  for (auto [tab, name, caption] :
       {std::tuple(&male, "male", "Male"), {&female, "female", "Female"}, {&etc, "etc", "Somebody else"}}) {
    *tab = addPlain<TabMenu>(stage, name);
    (*tab)->setText(caption);
    Rect::of((*tab)->node()).setSize(press);
    Rect::of((*tab)->node()).setAnchoredPos({0, down -= press.y + look.gap});
  }
}

// The order of this list defines the values that selected returns, and so what the request
// contains. The group starts without a selection, which makes checkNext hold the player on the
// page until a tab is pressed.
void RegisterLicense_Gender::onWake() {
  tabs_ = TabMenuGroup::create(List<Live<TabMenu>>{male, female, etc});
  tabs_->setSelected(nullptr);
}

// The group doesn't exist before onWake; that counts as no selection, like a group in which
// nothing is selected.
int8_t RegisterLicense_Gender::selected() const {
  auto chosen = tabs_ ? tabs_->selected() : nullptr;
  return chosen ? int8_t(tabs_->tabs().indexOf(chosen)) : int8_t(-1);
}

void RegisterLicense_Gender::AutoSelect() { tabs_->setSelected(male); }

// --- age

const List<int> RegisterLicense_Age::ageRange = {10, 15, 20, 25, 30, 35, 40, 45};

void RegisterLicense_Age::plain(Node& node) {
  node.get<RegisterLicense_Age>()->grid = plainGrid(node, "How old are you?", {200, look.line});
}

// Index 0 means no selection, so the ranges start at 1 and ageIdx - 1 is the position of a range's
// last year. The first year is one more than the end of the range before. With the eight values
// above, 1 gives "~10", 2 gives "11~15", 8 gives "41~45" and 9, which has no end, gives "46~".
Text RegisterLicense_Age::buildString(int ageIdx) {
  if (ageIdx < 1) return "-";
  if (ageIdx == 1) return format("~{0}", ageRange.first());
  if (ageIdx > ageRange.size()) return format("{0}~", ageRange.last() + 1);
  return format("{0}~{1}", ageRange[ageIdx - 2] + 1, ageRange[ageIdx - 1]);
}

void RegisterLicense_Age::fill() {
  List<int> keys = empty;
  // Goes one beyond the size of ageRange, for the range without an end: eight values give the keys
  // 1 to 9.
  for (int key = 1; key <= ageRange.size() + 1; ++key) keys.add(key);
  grid->show<TabMenu>(*this, keys, [](RegisterLicense_Age& self, int key, TabMenu& tab) {
    tab.key = key;
    tab.setText(buildString(key));
    tab.setSelected(key == self.selected_);
    // Each selection runs fill again, so a tab may still have the handler from the last time.
    // Without this, handlers would add up and one press would call select several times.
    tab.callback.clear();
    tab.callback.add(self, [](RegisterLicense_Age& page, TabMenu& pressed) { page.select(pressed.key); });
  });
}

// The selection has to change before fill, which compares each key with it. The keys end at 9, so
// they fit into the smaller type.
void RegisterLicense_Age::select(int key) {
  selected_ = uint8_t(key);
  fill();
}

bool RegisterLicense_Age::checkNext() { return selected_ > 0 || refuse("registerlicense.selectage"); }

// --- nation and region

void RegisterLicense_Nation::plain(Node& node) {
  node.get<RegisterLicense_Nation>()->grid = plainGrid(node, "Where are you from?", {96, 72});
}

// Loads the list again at each opening and scrolls to the top. The selection isn't touched, so a
// player who comes back still sees the nation chosen before.
void RegisterLicense_Nation::onOpen() {
  nations_ = Data::table<NationTable>()->GetNations();
  fill();
  grid->setPos(0);
}

void RegisterLicense_Nation::fill() {
  grid->show<NationWidget>(*this, nations_, [](RegisterLicense_Nation& self, Nationality nation, NationWidget& flag) {
    flag.Set(nation);
    flag.SetSelected(nation == self.selected_);
    flag.SetCallback(whileAlive(self, &RegisterLicense_Nation::select));
  });
}

void RegisterLicense_Nation::select(Nationality nation) {
  selected_ = nation;
  fill();
}

bool RegisterLicense_Nation::checkNext() {
  return selected_ != Nationality::None || refuse("registerlicense.selectnation");
}

// Takes the first nation of the loaded list, so onOpen must have run before.
void RegisterLicense_Nation::AutoSelect() { select(nations_.first()); }

void RegisterLicense_Address::plain(Node& node) {
  node.get<RegisterLicense_Address>()->grid = plainGrid(node, "Where exactly?", {260, look.line});
}

// The regions depend on the choice on the nation page, which the player may have changed since the
// last opening, so they are read again each time. Outside a window, the list stays as it is.
void RegisterLicense_Address::onOpen() {
  auto window = node().getAbove<RegisterLicenseWindow>();
  if (window) addresses_ = SystemDescTool::GetAddressList(window->nation->selected());
  fill();
  grid->setPos(0);
}

void RegisterLicense_Address::fill() {
  using Address = std::pair<Text, Text>;
  grid->show<RegisterLicense_AddressItem>(
      *this, addresses_, [](RegisterLicense_Address& self, const Address& address, RegisterLicense_AddressItem& item) {
        item.Set(address);
        item.setSelected(address.first == self.selected_);
        item.callback.clear();
        // The handler holds its own copy of the key, since address belongs to a list that onOpen
        // replaces.
        item.callback.add(self, [key = address.first](RegisterLicense_Address& page, TabMenu&) { page.select(key); });
      });
}

// Copies the key before fill, which clears the handler that key comes from.
void RegisterLicense_Address::select(const Text& key) {
  selected_ = key;
  fill();
}

bool RegisterLicense_Address::checkNext() { return !selected_.isAbsent() || refuse("registerlicense.selectaddress"); }

// For a nation without regions nothing is selected here, and an earlier selection stays.
void RegisterLicense_Address::AutoSelect() {
  if (!addresses_.isEmpty()) select(addresses_.first().first);
}

// TabMenu::plain has to come first, because it creates the labels that are collected here.
void RegisterLicense_AddressItem::plain(Node& node) {
  TabMenu::plain(node);
  for (auto& label : node.getBelow<PlainLabel>(true)) node.get<RegisterLicense_AddressItem>()->texts.add(label);
}

// Shows only the second text of the pair; the first is the key that the page stores and compares.
// All labels get the same text, so it is right whichever of them is visible.
void RegisterLicense_AddressItem::Set(const std::pair<Text, Text>& address) {
  for (auto& label : texts)
    if (label) label->setText(address.second);
}

// --- interests

void RegisterLicense_Prefs::plain(Node& node) {
  node.get<RegisterLicense_Prefs>()->grid = plainGrid(node, "What do you like? Choose up to five.", {96, 104});
}

// Reads the rows by position but recognises a selected one by its id, so the selection doesn't
// depend on the order of the table.
void RegisterLicense_Prefs::fill() {
  using Row = Ptr<const LicenseAttrData>;
  List<Row> rows = empty;
  auto table = Data::table<LicenseAttrTable>();
  for (int i = 0; i < table->Count(); ++i) rows.add(table->getAt(i));
  grid->show<RegisterLicense_PrefsItem>(
      *this, rows, [](RegisterLicense_Prefs& self, const Row& row, RegisterLicense_PrefsItem& item) {
        item.Set(*row);
        item.setSelected(self.selected_.contains(row->id));
        item.callback.clear();
        item.callback.add(self, [id = row->id](RegisterLicense_Prefs& page, TabMenu&) { page.choose(id); });
      });
}

// Pressing a selected interest removes it; another one goes to the end of the list, and if there
// are then more than five, the oldest is dropped. From 1, 2, 3, 4, 5, choosing 7 leads to 2, 3, 4,
// 5, 7, while choosing 3 leads to 1, 2, 4, 5.
void RegisterLicense_Prefs::choose(int id) {
  if (!selected_.remove(id)) selected_.add(id);
  if (selected_.size() > maxPrefs) selected_.removeAt(0);
  fill();
}

void RegisterLicense_Prefs::AutoSelect() {
  selected_ = {0, 1, 2, 3, 4};
  fill();
}

// The name has its own background, which adapts to the width of the text.
void RegisterLicense_PrefsItem::plain(Node& node) {
  using namespace PlainParts;
  TabMenu::plain(node);
  Rect::of(node).setSize({96, 104});
  // Removes the labels of an ordinary tab. This has to happen before the item's own name is added,
  // or the loop could find that one too.
  for (auto& label : node.getBelow<PlainLabel>(true)) destroyNow(label->node());
  icon = addPicture(node, "icon", {}, {look.icon, look.icon}, {0, 0, 0, 0});
  pin(icon->node(), {0.5f, 1}, {0, -look.gap});
  auto& plate = addPicture(node, "plate", {}, {96, 28}, {0, 0, 0, 0});
  pin(plate.node(), {0.5f, 0}, {0, 4});
  auto& name = addText(plate.node(), "name", {}, {}, look.small);
  name.rect().fill();
  tmp_name = name;
  // The name starts hidden together with its plate. showName switches the parent of tmp_name, so
  // the name must stay directly below the plate.
  plate.node().setActive(false);
}

void RegisterLicense_PrefsItem::Set(const LicenseAttrData& data) {
  // Each choice fills the grid again and calls this with the row that the item already has. Hiding
  // the name only for a different row keeps the one that the player has just tapped visible.
  if (data_.get() != &data) showName(false);
  data_ = &data;
  GUIHelper::setSprite(icon, data.icon);
  if (tmp_name)
    GUIHelper::setTextStretchableParent(*tmp_name, MonsterDescTool::BuildPrefName(data.id), Axis::Horizontal);
}

// Shows the name before the tab handles the press, since that may refill the grid. If the item
// then gets another row, Set can still hide the name.
void RegisterLicense_PrefsItem::OnClick() {
  showName(true);
  TabMenu::OnClick();
}

// Otherwise the name would still be there when the item becomes active again.
void RegisterLicense_PrefsItem::onDisable() { showName(false); }

void RegisterLicense_PrefsItem::showName(bool isShown) {
  if (tmp_name) setActive(tmp_name->node().parent(), isShown);
}

// --- preview

void RegisterLicense_Check::plain(Node& node) {
  auto& stage = plainPage(node, "Share this profile?");
  auto& card = LicenseWidget::addPlainReadOnly(stage, "license");
  PlainParts::pin(card.node(), {0.5f, 0.5f}, {});
  Rect::of(card.node()).setSize(Axis::Horizontal, 480);  // five preferences fit side by side
  node.get<RegisterLicense_Check>()->license = card;
}

// Builds the card again at each opening, because the player may have gone back and changed
// something. It uses the same selections that the request will contain.
void RegisterLicense_Check::onOpen() {
  auto window = node().getAbove<RegisterLicenseWindow>();
  auto team = Session::getTeamInfo();
  if (!window || !team || !license) return;
  auto [avatar, profile] = window->makeTempLicenseInfo(*team);
  license->Set(avatar, profile);
  // The temporary profile has no photo id, so a newly uploaded picture is put on the card
  // directly. This must follow Set, which fills the card; without a new picture, the card stays as
  // Set left it.
  if (auto& picked = window->photo->tex(); picked && license->avatar->Photo) license->avatar->Photo->SetTex(picked);
}

}  // namespace Kelvo
