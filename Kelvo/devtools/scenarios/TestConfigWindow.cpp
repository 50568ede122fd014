/*
 * Stores the options of a scenario and builds the window in which a tester changes them. Show()
 * copies a template for each option that has a widget, and the callbacks of these copies share the
 * option objects with the config, so a change is written there at once. Confirming therefore has
 * nothing to collect: it passes on the same config and hides the window. The scenario later reads
 * its choices through the getters, which treat an option of another type as missing.
 */
#include "Kelvo/devtools/scenarios/TestConfigWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "Kelvo/devtools/console/Console.h"
#include "Kelvo/screens/options/OptionSlider.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(TestConfigWindow)

// --- Config

Ref<TestConfigWindow::ConfigVal> TestConfigWindow::Config::add(const Text& name, ConfigType type) {
  // Only the name counts, not the type: after a toggle "Level", a slider "Level" is refused as
  // well.
  if (configs.any([&](auto& option) { return option->name == name; })) return nullptr;
  auto option = configs.add(make<ConfigVal>());
  option->name = name;
  option->type = type;
  return option;
}

void TestConfigWindow::Config::AddToggle(const Text& name, bool selected) {
  // A toggle always has exactly one element, so GetToggle() and CreateWidget() can read list[0]
  // without a check.
  if (auto option = add(name, ConfigType::Toggle)) option->list.add(make<ConfigElem>())->selected = selected;
}

void TestConfigWindow::Config::AddSlider(const Text& name, int min, int max, int defVal) {
  auto option = add(name, ConfigType::Slider);
  if (!option) return;
  // The order matters, since CreateSlider() reads element 0 as the minimum and element 1 as the
  // maximum, both as int.
  for (int bound : {min, max}) option->list.add(make<ConfigElem>())->val = bound;
  option->sliderVal = defVal;
}

Ref<TestConfigWindow::ConfigVal> TestConfigWindow::Config::Get(const Text& name, ConfigType type) const {
  return configs.getIf([&](auto& option) { return option->name == name && option->type == type; });
}
bool TestConfigWindow::Config::GetToggle(const Text& name) const {
  auto option = Get(name, ConfigType::Toggle);
  return option && option->list[0]->selected;
}
int TestConfigWindow::Config::GetSlider(const Text& name) const {
  auto option = Get(name, ConfigType::Slider);
  return option ? option->sliderVal : 0;
}

// --- TestConfigWindow

void TestConfigWindow::onWake() {
  // The templates stay hidden and only serve for copying; each copy is activated when it is made
  // or shown.
  SceneHelper::setActive(toggleTemplate, false);
  SceneHelper::setActive(sliderTemplate, false);
  SceneHelper::setActive(multiTemplate, false);
  GUIHelper::AddButtonHandler(Btn_Confirm, *this, &TestConfigWindow::OnConfirm);
}

void TestConfigWindow::Show(Ref<Config> config, Callback<Ref<Config>> callback) {
  config_ = std::move(config);
  callback_ = std::move(callback);
  node().setActive(true);
  // Removes the widgets of the previous call, whose callbacks still write to the options they were
  // made for.
  ClearWidgets();
  for (auto& option : config_->configs) {
    auto widget = CreateWidget(option);
    // A skipped option leaves no gap, so an index in widgets_ can differ from the index of the
    // option.
    if (!widget) continue;
    widget->setActive(true);
    widgets_.add(widget);
  }
}

void TestConfigWindow::OnConfirm() {
  // Calls a copy, since the callback may replace callback_ by calling Show(), or destroy this
  // window. The latter is why the next line checks before it uses the node.
  if (auto callback = callback_) callback(config_);
  if (!isDestroyed()) node().setActive(false);
}

void TestConfigWindow::ClearWidgets() {
  for (auto& widget : widgets_)
    if (widget) destroyNow(*widget);
  widgets_.clear();
}

Live<Node> TestConfigWindow::CreateWidget(const Ref<ConfigVal>& option) {
  switch (option->type) {
    case ConfigType::Toggle:
      return CreateToggle(*widgetRoot, option->name, option->list[0]);
    case ConfigType::MultiSelect:
      return CreateMultiSelect(*option);
    case ConfigType::Slider:
      return CreateSlider(option);
    case ConfigType::SingleSelect:
      break;
  }
  return nullptr;
}

Node& TestConfigWindow::CreateToggle(Node& parent, const Text& caption, const Ref<ConfigElem>& elem) {
  auto& made = copy(toggleTemplate->node(), &parent);
  made.setActive(true);
  auto& tab = *made.get<TabMenu>();
  tab.setText(caption);
  tab.setSelected(elem->selected);
  // Holds a reference to the element, which thus lives as long as the toggle. A click stores the
  // opposite state first and then shows it.
  tab.callback.add(tab, [elem](TabMenu& self, TabMenu&) {
    elem->selected = !self.selected();
    self.setSelected(elem->selected);
  });
  return made;
}

Node& TestConfigWindow::CreateMultiSelect(const ConfigVal& option) {
  auto& row = copy(*multiTemplate, &*widgetRoot);
  // Looked up before the toggles are added, so the first label is that of the row and not the
  // caption of a toggle.
  if (auto labels = row.getBelow<PlainLabel>(true); !labels.empty()) labels[0]->setText(option.name);
  for (auto& elem : option.list) CreateToggle(row, elem->caption, elem);
  return row;
}

Node& TestConfigWindow::CreateSlider(const Ref<ConfigVal>& option) {
  auto& made = copy(sliderTemplate->node(), &*widgetRoot);
  made.setActive(true);
  auto& slider = *made.get<OptionSlider>();
  // Shows the value of the option, not that of the slider, because the option may lie outside the
  // slider's range.
  auto show = [option](OptionSlider& self) {
    if (self.tmp_label) self.tmp_label->setText(format("{0} : {1}", option->name, option->sliderVal));
  };
  auto change = [option, show](OptionSlider& self, int64_t value) {
    option->sliderVal = int(value);
    show(self);
  };
  slider.setRange(std::any_cast<int>(option->list[0]->val), std::any_cast<int>(option->list[1]->val));
  // Set before the listener is added. Otherwise a default outside the range would be overwritten:
  // 0 in a range from 1 to 15 would be stored as 1.
  slider.setValue(option->sliderVal);
  show(slider);
  slider.onValueChanged.add(slider, change);
  if (!slider.tmp_label) return made;
  GUIHelper::AddButtonHandler(Live<Node>(slider.tmp_label->node()), slider, [change](OptionSlider& self) {
    // The number pad can stay open longer than the slider exists, so the slider is held as a Live
    // reference and checked.
    auto enter = [change, slider = Live(self)](int64_t number) {
      if (!slider) return;
      // The order matters: with a maximum of 15, entering 20 moves the slider to 15 and its
      // listener stores 15, and then the next line stores 20.
      slider->setValue(number);
      change(*slider, number);  // accepts numbers beyond the range of the slider, too
    };
    Console::ShowNumPad(enter, self.value());
  });
  return made;
}

void TestConfigWindow::plain(Node& node) {
  using namespace PlainParts;
  auto& root = addPlainScroll(node, "options").node();
  auto& column = root.add<LineLayout>();
  column.setSpacing(look.gap);
  column.setResizes(false);
  // The widgets are placed beside the templates under this node, which is why ClearWidgets()
  // destroys only what is in widgets_.
  widgetRoot = root;
  toggleTemplate = addPlain<TabMenu>(root, "toggle");
  toggleTemplate->off[0]->get<Image>()->bare = look.row;  // visible on the background of a list
  constexpr float share = 0.45f;                          // fraction of the width for the name
  auto& range = addPicture(root, "slider", {}, {look.column, look.line}, look.row).node();
  auto& slider = range.add<OptionSlider>();
  // CreateSlider() writes the label as name and value, so the slider must leave it alone.
  slider.pointKind = OptionSlider::PointKind::donotupdatelabel;
  slider.slider = addPlain<Slider>(range, "slider");
  // The slider takes the right 55% of the row and its name the left 45%.
  stretch(slider.slider->node(), {share, 0}, {1, 1});
  slider.tmp_label = addText(range, "name", {}, {}, look.small);
  slider.tmp_label->side = TextSide::Left;
  slider.tmp_label->hitTarget = true;  // opens the number pad
  stretch(slider.tmp_label->node(), {}, {share, 1}, {look.gap, 0});
  sliderTemplate = slider;
  auto& row = addPart(root, "several", {}, {look.column, look.line});
  auto& cells = row.add<GridLayout>();
  // The name fills the first cell, and the toggles added by CreateMultiSelect() follow it. The row
  // grows in height when they need more lines.
  cells.setCell({160, look.line});
  cells.setSpacing({look.gap, look.gap});
  row.add<FitContent>().setFit(Axis::Vertical, Fit::Preferred);
  addText(row, "name", {}, {160, look.line}, look.normal);
  multiTemplate = row;
}

}  // namespace Kelvo
