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
  Live<SmartGrid> grid;  // defaults to the grid on the same node
  FIELDS(grid)

  void SetSmartGrid(Live<SmartGrid> grid) { this->grid = grid; }
  void onWake() override { bind(); }

 protected:
  virtual void bind() = 0;
};

// Shows the items of a list that pass its filter, each in a cell with the component U.
template <class T, class U>
class SmartListView : public SmartListViewBase {
 public:
  using Setter = std::function<void(U&, const T&)>;

  void SetSource(const List<T>& source, Setter setter) {
    filtered_ = ApplyFilter(source);
    setter_ = std::move(setter);
    bind();
  }
  // The filter takes effect with the next SetSource().
  void SetFilter(Ref<ISmartListViewFilter<T>> filter) { filter_ = std::move(filter); }
  List<T> ApplyFilter(const List<T>& source) const {
    auto passed = filter_ ? filter_->ApplyFilter(source) : List<T>();
    return passed.isAbsent() ? source : passed;
  }

 private:
  void bind() override {
    if (!grid) grid = node().template get<SmartGrid>();
    if (!grid) return;
    grid->show<U>(filtered_, [setter = setter_](auto& entry, U& cell) {
      if (setter) setter(cell, entry);
    });
  }

  Ref<ISmartListViewFilter<T>> filter_;
  List<T> filtered_;
  Setter setter_;
};

}  // namespace Kelvo
