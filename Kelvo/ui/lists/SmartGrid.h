#pragma once
#include <algorithm>
#include <functional>

#include "engine/scene/Node.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "Kelvo/Base.h"
#include "Kelvo/ui/lists/PlainCell.h"

namespace Kelvo {

// A list of any length that creates only as many cells as the view can show. It belongs on the content node of a scroll
// view, together with a GridLayout. The content is as large as all entries; while scrolling, the same cells are filled
// again, and padding moves them to the visible lines.
//
// Set the entries with `show`. After changing an entry, call Refresh(true).
class SmartGrid : public Component {
 public:
  struct IDataProvider : Object {
    virtual int count() = 0;
    virtual void Set(int idx, Node& cell) = 0;  // fills the cell with the entry
  };
  struct IEmptyChecker : Object {
    virtual bool isEmpty() = 0;
  };

  struct NullProvider : IDataProvider {
    static const Ref<NullProvider>& instance();
    int count() override { return 0; }
    void Set(int, Node&) override {}
  };

  // Passes each entry to initFunc, with the component U of its cell.
  template <class T, class U>
  struct DataProvider2 : IDataProvider {
    using InitFunc = std::function<void(const T&, U&)>;
    DataProvider2(List<T> datas, InitFunc initFunc) : datas(std::move(datas)), initFunc(std::move(initFunc)) {}
    int count() override { return datas.size(); }
    void Set(int idx, Node& cell) override {
      cell.setActive(datas.has(idx));
      if (datas.has(idx)) show(datas[idx], *cell.get<U>());
    }
    virtual void show(const T& data, U& cell) {
      if (initFunc) initFunc(data, cell);
    }
    List<T> datas;
    InitFunc initFunc;
  };
  // Calls U::Set() with the entry before initFunc.
  template <class T, class U>
  struct DataProvider : DataProvider2<T, U> {
    using DataProvider2<T, U>::DataProvider2;
    void show(const T& data, U& cell) override {
      cell.Set(data);
      DataProvider2<T, U>::show(data, cell);
    }
  };

  struct DataProvider3 : IDataProvider {
    DataProvider3() = default;
    DataProvider3(std::function<int()> getCount, std::function<void(int, Node&)> setter)
        : getCount(std::move(getCount)), setter(std::move(setter)) {}
    int count() override { return getCount ? getCount() : 0; }
    void Set(int idx, Node& cell) override {
      if (setter) setter(idx, cell);
    }
    std::function<int()> getCount;
    std::function<void(int, Node&)> setter;
  };

  // Filters and sorts the entries.
  template <class T, class U>
  class FilteredDataProvider : public DataProvider2<T, U> {
   public:
    using Filter = std::function<bool(const T&)>;
    using Comparison = std::function<bool(const T&, const T&)>;  // whether the first one comes before the second
    using typename DataProvider2<T, U>::InitFunc;

    explicit FilteredDataProvider(InitFunc initFunc) : DataProvider2<T, U>(empty, std::move(initFunc)) {}
    FilteredDataProvider(List<T> datas, InitFunc initFunc) : FilteredDataProvider(std::move(initFunc)) {
      SetDatas(std::move(datas));
    }
    bool IsInvalidated = false;  // set whenever the result changes; the owner resets it

    const List<T>& filtered() const { return this->datas; }
    void SetFilter(Filter filter, Comparison comparison) {
      filter_ = std::move(filter);
      comparison_ = std::move(comparison);
      RefreshFiltered();
    }
    void SetDatas(List<T> datas) {
      all_ = std::move(datas);
      RefreshFiltered();
    }
    void RefreshFiltered() {
      List<T> passed = empty;
      for (auto& data : all_)
        if (!filter_ || filter_(data)) passed.add(data);
      if (comparison_) std::stable_sort(passed.begin(), passed.end(), comparison_);
      this->datas = std::move(passed);
      IsInvalidated = true;
    }

   private:
    List<T> all_ = empty;
    Filter filter_;
    Comparison comparison_;
  };

  Live<ScrollView> scroll;  // defaults to the parent's
  Live<Node> title;         // optional; takes up a whole line
  Live<Node> cell;          // template of all cells; defaults to the first child
  Vector3 localScale = Vector3::one;
  Live<Node> nothing;  // shown while the list is empty
  bool keepInitialSize = true;
  bool reverse = false;
  bool fromBottom = false;
  bool controlScrollSize = false;  // resizes the scroll view to its content
  Vector2 scrollMaxSize;           // upper limit for that size; 0 leaves a side unchanged
  FIELDS(scroll, title, named("template", cell), localScale, nothing, keepInitialSize, reverse, fromBottom,
         controlScrollSize, scrollMaxSize)
  void plain(Node& node);
  // For plain templates: sets the text of an empty list, which defaults to "Nothing here". An empty category shows no
  // text.
  void setEmptyText(const Text& category, const Text& key);

  void Init();
  // Fills the component U of each visible cell, as long as the owner exists:
  //   grid->show<ItemCell>(*this, items, [](BagWindow& self, auto& item, ItemCell& cell) { … });
  // The list is copied, so call this again when it has changed. Instead of a list, pass a count to receive the index of
  // each entry. If the count is a function, each Refresh() calls it again:
  //   grid->show<ItemCell>(*this, &BagWindow::count, &BagWindow::fill);  // void fill(int idx, ItemCell& cell)
  // Omit the owner if `fill` doesn't need it, and `fill` if U::Set() shows an entry.
  template <class U, class X, class Source, class F>
  void show(X& owner, Source source, F fill) {
    if constexpr (std::is_invocable_v<Source&, X&>)
      show<U>([self = Live<X>(owner), source] { return self ? std::invoke(source, *self) : 0; },
              whileAlive(owner, std::move(fill)));
    else
      show<U>(std::move(source), whileAlive(owner, std::move(fill)));
  }
  template <class U, class Source, class F>
  void show(Source source, F fill) {
    needCell<U>();
    if constexpr (std::is_integral_v<Source>)
      show<U>([source] { return source; }, std::move(fill));
    else if constexpr (std::is_invocable_v<Source&>)
      SetData3(std::move(source), [fill](int idx, Node& cell) {
        if (auto shown = cell.get<U>()) fill(idx, *shown);
      });
    else {
      static_assert(std::is_invocable_v<F&, const typename Source::value_type&, U&>,
                    "fill must accept the owner (if you pass one), the entry and the cell");
      SetData2<typename Source::value_type, U>(std::move(source), std::move(fill));
    }
  }
  template <class U, class Source>
  void show(Source entries) {
    show<U>(std::move(entries), [](auto& entry, U& cell) {
      if constexpr (requires { cell.Set(entry); })
        cell.Set(entry);
      else
        cell.Set(*entry);
    });
  }
  // The same with data providers, which `show` creates itself. SetData() calls U::Set() with the entry before initFunc.
  void SetData(Ref<IDataProvider> provider, bool refresh = true);
  template <class T, class U>
  void SetData2(List<T> datas, std::function<void(const T&, U&)> initFunc, bool refresh = true) {
    needCell<U>();
    SetData(make<DataProvider2<T, U>>(std::move(datas), std::move(initFunc)), refresh);
  }
  template <class T, class U>
  void SetData(List<T> datas, std::function<void(const T&, U&)> initFunc, bool refresh = true) {
    needCell<U>();
    SetData(make<DataProvider<T, U>>(std::move(datas), std::move(initFunc)), refresh);
  }
  void SetData3(std::function<int()> getCount, std::function<void(int, Node&)> setter);
  void Clear();
  void setVisible(bool isSeen);  // shows or hides the list together with its scroll view
  void Refresh(bool force);
  void setPos(int idx);  // scrolls to the line of this entry
  void setPos2(const Vector2& pos);
  Vector2 GetScrollPos() const;

  // Call this before SetData3(), or before passing your own provider: a plain grid creates its cell template from U.
  template <class U>
  void needCell() {
    if constexpr (std::derived_from<U, Component> && std::is_default_constructible_v<U>) needCell(componentClass<U>());
  }

  void SetEmptyChecker(Ref<IEmptyChecker> checker) { emptyChecker_ = std::move(checker); }
  void SetEmptyChecker(std::function<bool()> isEmpty);
  bool HasData() const { return bool(provider_); }
  int FindIndex(const Node& cell) const;  // -1 if it isn't one of the cells; ignores `reverse`
  bool IsDataShowing(const std::function<bool(Node&)>& test) const;
  Live<Node> getFirst() const { return objs_.empty() ? nullptr : objs_.front(); }
  Live<Node> getFirstActivated() const;
  const std::vector<Live<Node>>& Objs() const { return objs_; }
  int objStartIdx() const { return objStartIdx_; }
  Vector2 getCellSize() const { return grid().cell(); }
  Vector2 getSize() const { return rect().size(); }
  void setInitSize(const Vector2& size) { initSize_ = size; }

  // A line is a row in a vertical grid, and a column in a horizontal one.
  bool scroll_vertical() const;
  bool grid_vertical() const;
  float getLength(const Vector2& size) const { return grid_vertical() ? size.y : size.x; }
  float getBreadth(const Vector2& size) const { return grid_vertical() ? size.x : size.y; }
  float getScrollLength(const Vector2& size) const { return scroll_vertical() ? size.y : size.x; }
  int calcCountPerLine() const;
  int calcLineCount() const;
  int calcViewLineCount() const;  // one more than fits, since two may be partly visible
  int calcViewObjCount() const { return calcViewLineCount() * calcCountPerLine(); }
  int calcStartViewLine() const;

  void onBegin() override;
  void onFrame() override;

 private:
  Rect& rect() const { return Rect::of(node()); }
  GridLayout& grid() const;
  int count() const { return provider_ ? provider_->count() : 0; }
  Vector2 viewSize() const { return scroll ? Rect::of(scroll->node()).size() : getSize(); }
  float step(Axis axis) const { return along(axis, grid().cell()) + along(axis, grid().spacing()); }
  Axis lineAxis() const { return grid_vertical() ? Axis::Vertical : Axis::Horizontal; }
  Axis scrollAxis() const { return scroll_vertical() ? Axis::Vertical : Axis::Horizontal; }
  bool hasTitle() const { return title && title->active(); }
  float hiddenLength() const;  // length of the content that is out of view
  void needCell(const ComponentClass& type);
  void resize();
  void reserveObj(int need);
  bool addPooled();
  void addObj(Node& made);
  void fill(int startLine);
  void showFrom(int startLine);
  void scrollTo(int idx);

  bool inited_ = false;
  Padding initPadding_;  // from the template; the layout's padding changes while scrolling
  Vector2 initPos_, initSize_;
  int lastStartLine_ = -1;
  Vector2 seenSize_;  // size of the view at the last refresh
  Ref<IDataProvider> provider_;
  Ref<IEmptyChecker> emptyChecker_;
  std::vector<Live<Node>> objs_;
  int objStartIdx_ = 0;  // index of the entry in the first cell
  int topEntry_ = 0;     // the entry scrolled to, which stays on top when the device is rotated
  PlainCell plainCell_;
};

// Makes a cell clickable: SmartGridItem::Set(cell, idx, *this, &ItemWindow::select).
class SmartGridItem : public Component {
 public:
  int idx = 0;
  Event<int> callback;

  template <class X, class F>
  static void Set(Node& cell, int idx, X& owner, F action) {
    auto& item = of(cell);
    item.idx = idx;
    item.callback.clear();
    item.callback.add(owner, action);
  }
  void onWake() override;

 private:
  static SmartGridItem& of(Node& cell);
};

}  // namespace Kelvo
