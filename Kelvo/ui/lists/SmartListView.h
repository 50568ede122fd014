#pragma once
#include "Kelvo/ui/lists/SmartGrid.h"

namespace Kelvo {

template <class T>
struct ISmartListViewFilter : Object {
  Event<> onFilterChanged;
  virtual List<T> ApplyFilter(const List<T>& source) = 0;
};
template <class T>
struct SmartListViewFilterNull : ISmartListViewFilter<T> {
  List<T> ApplyFilter(const List<T>& source) override { return source; }
};

class SmartListViewBase : public Component {
 public:
  Live<SmartGrid> grid;  // the one beside it when there is none
  FIELDS(grid)

  void SetSmartGrid(Live<SmartGrid> grid) { this->grid = grid; }
  void onWake() override { bind(); }

 protected:
  virtual void needCell(SmartGrid& grid) = 0;
  virtual int count() const = 0;
  virtual void show(int idx, Node& cell) = 0;
  void bind();
};

// Shows those items of a list that pass its filter. Each gets a cell with the component U.
template <class T, class U>
class SmartListView : public SmartListViewBase {
 public:
  using Setter = std::function<void(U&, const T&)>;

  void SetSource(const List<T>& source, Setter setter) {
    filtered_ = ApplyFilter(source);
    setter_ = std::move(setter);
    bind();
  }
  void SetFilter(Ref<ISmartListViewFilter<T>> filter) { filter_ = std::move(filter); }  // for the next source
  List<T> ApplyFilter(const List<T>& source) const {
    auto passed = filter_ ? filter_->ApplyFilter(source) : List<T>();
    return passed.isNone() ? source : passed;
  }

 protected:
  void needCell(SmartGrid& grid) override { grid.needCell<U>(); }
  int count() const override { return filtered_.size(); }
  void show(int idx, Node& cell) override {
    if (setter_) setter_(*cell.get<U>(), filtered_[idx]);
  }

 private:
  Ref<ISmartListViewFilter<T>> filter_;
  List<T> filtered_;
  Setter setter_;
};

}  // namespace Kelvo
