/*
 * Lets the player narrow a search by class, grade and enhancement, and choose its sort order. Each
 * filter raises its own event when it changes; the option widget listens to them from onWake and
 * answers each with OnApply. That reads the current state of all controls anew through
 * MakeSearchOption and hands the result to the callback given to Init, so the values carried by
 * the events aren't used. Until Init has set that callback, changes have no effect outside.
 */
#include "Kelvo/screens/exchange/ExchangeSearchOptionWidget.h"

#include "engine/ui/Control.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Plain.h"
#include "engine/ui/PlainControls.h"
#include "engine/ui/PlainLayout.h"
#include "Kelvo/screens/exchange/ExchangeWindow.h"
#include "Kelvo/ui/controls/RangeSlider.h"
#include "Kelvo/ui/game/ItemGradeWidget.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ItemFilterClass, ItemFilterGrade, ExchangeSearchOptionWidget)

using SceneHelper::setActive;

// --- classes

void ItemFilterClass::plain(Node& node) {
  node.add<FitContent>();  // keeps PlainLayout from rearranging the children
  node.get<ItemFilterClass>()->classFilter = node.add<Dropdown>();
  addPlainLook(node);
}

void ItemFilterClass::onWake() {
  if (!classFilter) return;
  // Clears the listeners first, so that waking again doesn't add the handler twice.
  classFilter->onChanged.clear();
  classFilter->onChanged.add(*this, &ItemFilterClass::OnClassFilterChanged);
  fill();
  // Tells the listeners the current choice. The argument is ignored, since the handler reads the
  // value from the dropdown.
  OnClassFilterChanged(0);
}

void ItemFilterClass::fill() {
  if (!classFilter) return;
  // Options and names grow in step, because the position in the dropdown is the index into
  // `filterOptions_`. Entry 0 is the empty race, which stands for all classes; without the table
  // it is the only one.
  filterOptions_ = {RaceType()};
  List<Text> names = {MonsterDescTool::BuildName("all")};
  if (auto races = Data::table<ChrTable>())
    for (auto& race : races->heroDatas) {
      filterOptions_.add(race);
      names.add(MonsterDescTool::BuildName(race));
    }
  classFilter->rename(names);
}

RaceType ItemFilterClass::GetClassFilter() const {
  // Clamps the index, so a dropdown value beyond the options still gives one of them. Without a
  // dropdown, this is entry 0.
  return filterOptions_.getClamped(classFilter ? classFilter->value() : 0);
}
void ItemFilterClass::OnClassFilterChanged(int) { OnValueChanged.raise(GetClassFilter()); }
void ItemFilterClass::Reset() {
  if (classFilter) classFilter->setValue(0);
}

// --- grades and levels

// The values are shown on the bar between the handles.
static RangeSlider& addRange(Node& column, const char* name) {
  constexpr float band = 30;
  auto& slider = addPlain<RangeSlider>(column, name);
  auto& chosen = slider.slideRect->node();
  slider.slideRect->setSize({0, band});
  chosen.get<Image>()->bare = {0, 0, 0, 0};
  auto& plate = PlainParts::addPlate(chosen, "plate", look.button, look.round);
  plate.rect().fill({-look.margin, 0});  // makes room for the handles outside of the first and the last value
  // Puts one handle at each end of the chosen band, at half its height. They belong to the plate,
  // so they move and stretch with it.
  for (float end : {0.f, 1.f})
    PlainParts::pin(PlainParts::addPicture(plate.node(), "handle", {}, {look.gap, band}, look.title, 3), {end, 0.5f},
                    {});
  // The template gets no picture of its own. The callers add what shows the value, a badge or a
  // number, and the functions passed to Init find it there by type.
  auto& marker = *slider.markerTemplate;
  marker.get<Image>()->bare = {0, 0, 0, 0};
  Rect::of(marker).setSize({band, band});
  return slider;
}

void ItemFilterGrade::plain(Node& node) {
  node.add<FitContent>();  // keeps PlainLayout from rearranging the children
  auto& button = PlainParts::addTextButton(node, "Btn_Change", {}, {}, "").node();
  Rect::of(button).fill();
  Btn_SearchOption = button.get<Button>();
  filterDisp = button.findBelow("text")->get<Label>();
  // The value takes the lower 55 percent of the button, the caption the remaining 45.
  constexpr float share = 0.55f;  // height of the value as a fraction; the caption is above it
  auto& caption = PlainParts::addText(button, "caption", look.small);
  PlainParts::stretch(caption, {0, share}, {1, 1}, {look.gap, 0}, {look.gap, 0});
  PlainParts::shrinkToFit(caption);
  caption.setText("Grade and enhancement");
  PlainParts::stretch(*filterDisp, {0, 0}, {1, share}, {look.gap, 0}, {look.gap, 0});
  // The window is built below this widget at first; onWake moves it to the exchange window.
  auto& window = PlainParts::addPlate(node, "GradesWindow", look.dim);
  window.hitTarget = true;
  window.node().add<PlainWindow>();
  auto& panel = PlainParts::addPicture(window.node(), "Panel", {}, {}, look.panel, 2 * look.round).node();
  auto& layout = panel.add<PlainLayout>();
  auto& title = addPlain<PlainLabel>(panel, "Title");
  title.setText("Grade and enhancement");
  title.colour = look.title;
  layout.title = title.rect();
  grade = addRange(panel, "grade");
  auto& badge = addPlain<ItemGradeWidget>(*grade->markerTemplate, "badge");
  // The badge shouldn't take the hits meant for the slider beneath it.
  badge.img->hitTarget = false;
  badge.img->rect().fill();
  strengthen = addRange(panel, "strengthen");
  auto& number = PlainParts::addText(*strengthen->markerTemplate, "number", {}, {}, look.small);
  number.rect().fill();
  Btn_Apply = addPlain<Button>(panel, "Btn_Search");
  window.node().setActive(false);
  this->panel = window.node();
}

void ItemFilterGrade::onWake() {
  auto window = getParent<ExchangeWindow>();
  // From then on the panel is no longer a child of this widget, so it doesn't vanish together with
  // it and has to be closed through ClosePanel. Without an exchange window, it stays where it was
  // built.
  if (panel && window) panel->setParent(&window->node(), false);  // covers the whole window
  GUIHelper::AddButtonHandler(Btn_SearchOption, *this, &ItemFilterGrade::OnSearchOption);
  GUIHelper::AddButtonHandler(Btn_Apply, *this, &ItemFilterGrade::OnApply);
}

void ItemFilterGrade::Init() {
  using enum GradeType;
  // The grades are listed in ascending order, which makes C the lower and RS the upper end of the
  // full range.
  if (grade)
    grade->Init<GradeType>({C, B, A, S, RS}, [](GradeType value, Node& marker) {
      for (auto& badge : marker.getBelow<ItemGradeWidget>(true)) badge->Set(value);
    });
  List<int> levels = empty;
  // Includes the maximum itself, so the slider has MaxStrengthen + 1 steps.
  for (int level = 0; level <= ItemStrengthenTable::MaxStrengthen; ++level) levels.add(level);
  if (strengthen)
    strengthen->Init<int>(levels, [](int value, Node& marker) {
      for (auto& label : marker.getBelow<Label>(true)) GUIHelper::setInt(label, value);
    });
  // Has to follow the setup of both sliders, since it reads their values. Opening the panel before
  // anything was applied then brings back these ranges.
  saved_ = GetValue();
  ClosePanel();
  Invalidate();
}

// Raises no event. The caller starts the search itself, once all filters are reset.
void ItemFilterGrade::Reset() {
  for (auto& slider : {grade, strengthen})
    if (slider) slider->Reset();
  Invalidate();
}

ItemFilterGrade::FilterOption ItemFilterGrade::GetValue() const {
  // A missing slider leaves its full range, so it doesn't restrict the search.
  FilterOption value{{GradeType::C, GradeType::RS}, {0, ItemStrengthenTable::MaxStrengthen}};
  if (grade) value.grade = grade->GetRangeValue<GradeType>();
  if (strengthen) value.strengthen = strengthen->GetRangeValue<int>();
  return value;
}

// Goes back to the ranges last applied, so changes that were left without applying are dropped
// when the panel is opened again.
void ItemFilterGrade::OnSearchOption() {
  if (grade) grade->SetRangeValue(saved_.grade.first, saved_.grade.second);
  if (strengthen) strengthen->SetRangeValue(saved_.strengthen.first, saved_.strengthen.second);
  setActive(panel, true);
}

void ItemFilterGrade::OnApply() {
  // Stores the ranges before the event, so listeners already find the new state here.
  saved_ = GetValue();
  OnValueChanged.raise(saved_);
  setActive(panel, false);
  Invalidate();
}

bool ItemFilterGrade::ClosePanel() {
  // Must be read before the panel is hidden, or the result would always be false.
  bool wasOpen = panel && panel->activeInScene();
  setActive(panel, false);
  return wasOpen;
}

void ItemFilterGrade::DoInvalidate() {
  // Shows the values of the sliders, not those in `saved_`, and thus the same ones that a search
  // uses.
  if (filterDisp) filterDisp->setText(GetValue().GetDispString());
}

Text ItemFilterGrade::FilterOption::GetDispString() const {
  // Equal ends are written once, and the sign is repeated at both ends of a range: grades A to A
  // with levels 3 to 7 give "A, +3~+7".
  auto range = [](const char* sign, auto ends) {
    return ends.first == ends.second ? format("{0}{1}", sign, ends.first)
                                     : format("{0}{1}~{0}{2}", sign, ends.first, ends.second);
  };
  return range("", grade) + ", " + range("+", strengthen);
}

// --- ExchangeSearchOptionWidget

void ExchangeSearchOptionWidget::plain(Node& node) {
  auto& line = node.add<GridLayout>();  // wraps to two lines if the window is narrow
  line.setCell({200, look.line});
  line.setSpacing({look.gap, look.gap});
  line.setStretches(true);
  filterClass = addPlain<ItemFilterClass>(node, "For");
  filterGrade = addPlain<ItemFilterGrade>(node, "grades");
  tab_orderType = addPlain<TabMenu>(node, "Lowest price first");
  Btn_Reset = addPlain<Button>(node, "Btn_Reset");
  skipPlainFields(node, {"Btn_Apply"});  // each change is applied at once
}

void ExchangeSearchOptionWidget::onWake() {
  GUIHelper::AddButtonHandler(Btn_Reset, *this, &ExchangeSearchOptionWidget::OnResetSearchOption);
  // Optional, because the plain layout has no such button.
  if (Btn_Apply) GUIHelper::AddButtonHandler(Btn_Apply, *this, &ExchangeSearchOptionWidget::OnApply);
  if (tab_orderType) tab_orderType->callback.add(*this, &ExchangeSearchOptionWidget::OnSortChanged);
  if (filterClass) filterClass->OnValueChanged.add(*this, &ExchangeSearchOptionWidget::OnFilterClassChanged);
  if (filterGrade) filterGrade->OnValueChanged.add(*this, &ExchangeSearchOptionWidget::OnFilterGradeChanged);
}

// Fills the class list again, so that its names match the current language, and sets the grade
// sliders up anew.
void ExchangeSearchOptionWidget::Init(Callback<const SearchOption&> callback) {
  callback_ = std::move(callback);
  if (filterClass) filterClass->fill();
  if (filterGrade) filterGrade->Init();
}

ExchangeSearchOptionWidget::SearchOption ExchangeSearchOptionWidget::MakeSearchOption() const {
  // Starts from the defaults in SearchOption, which stay in force for each control that is
  // missing: all classes, the full ranges and the order of registration.
  SearchOption option;
  if (filterClass) option.raceType = filterClass->selected();
  if (tab_orderType && tab_orderType->selected()) option.orderType = ExchangeOrderType::Price;
  if (filterGrade) {
    auto ranges = filterGrade->GetValue();
    option.grade = ranges.grade;
    option.strengthen = ranges.strengthen;
  }
  // The slider has no step below C, so C as the lower end means no lower limit: C~A becomes
  // None~A, while B~A stays as it is.
  if (option.grade.first == GradeType::C) option.grade.first = GradeType::None;  // includes items without a grade
  return option;
}

void ExchangeSearchOptionWidget::OnApply() {
  if (callback_) callback_(MakeSearchOption());
}

void ExchangeSearchOptionWidget::OnSortChanged(TabMenu& tab) {
  // Works as a switch: a click turns sorting by price on or off. It has to flip before OnApply,
  // which reads the state of the tab.
  tab.setSelected(!tab.selected());
  OnApply();
}

void ExchangeSearchOptionWidget::OnResetSearchOption() {
  if (filterClass) filterClass->Reset();  // may already start a search, with the old ranges
  if (filterGrade) filterGrade->Reset();
  // Searches after both filters are reset, so the last request has the full ranges. The sort order
  // is kept.
  OnApply();
}

}  // namespace Kelvo
