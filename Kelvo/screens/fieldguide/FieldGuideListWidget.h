/*
 * Declares the list of entries and its rows. The list owns the selection and gives each row its
 * entry, its selected state and a callback; a row only reports presses through that callback. Both
 * keep what Set gave them, so DoInvalidate can redraw them at any time without arguments.
 */
#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/content/FieldGuideTable.h"

namespace Kelvo {

class FieldguideNotifierWidget;
class SmartGrid;

// An entry in the list.
class FieldGuideListItem : public WidgetBase {
 public:
  Live<Label> tmp_name;
  Live<Node> selected;
  Live<Node> completed;  // active once the reward has been received
  Live<Slider> progress;
  Live<SmartGrid> thumbnails;
  // Picture slots, the first one rightmost. Set hides those the entry has no reward for.
  List<Live<Image>> rewards = empty;
  Live<FieldguideNotifierWidget> notifier;
  FIELDS(tmp_name, selected, completed, progress, thumbnails, rewards, notifier)
  void plain(Node& node);
  // The window also uses this as the cell height of the list.
  static constexpr float plainHeight = 116;

  // Replaces the entry, selected state and callback together, so a row can be reused.
  void Set(const FieldGuideData& entry, bool isSelected, Callback<const FieldGuideData&> onClick);
  void DoInvalidate() override;
  void onWake() override;

 private:
  void UpdateProgress();
  // Null until the first Set; until then redraws and presses do nothing.
  Ptr<const FieldGuideData> data_;
  bool isSelected_ = false;
  Callback<const FieldGuideData&> onClick_;
};

// The entries of one type that the guide currently offers.
class FieldGuideListWidget : public WidgetBase {
 public:
  using Entries = List<Ptr<const FieldGuideData>>;

  Live<SmartGrid> grid;
  FIELDS(grid)

  void Set(FieldGuideType type, int week, Callback<const FieldGuideData&> onClick);
  void DoInvalidate() override;
  const Entries& datas() const { return datas_; }
  Ptr<const FieldGuideData> selected() const { return selected_; }  // may no longer be offered

 private:
  // Must run before the rows are filled, since they show the selection.
  void DoSelectFirstData();
  void OnClicked(const FieldGuideData& entry);
  Entries datas_ = empty;
  Ptr<const FieldGuideData> selected_;
  Callback<const FieldGuideData&> onClick_;
};

}  // namespace Kelvo
