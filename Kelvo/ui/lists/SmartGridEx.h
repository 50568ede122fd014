#pragma once
#include <unordered_map>

#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "Kelvo/Base.h"
#include "Kelvo/ui/lists/PlainCell.h"

namespace Kelvo {

// A column of entries of different heights, such as a chat, with no more cells than its view needs. It stands on the
// content of a scroll view, beside a vertical LineLayout. Pulled beyond its upper end it asks for older entries; until
// they are bound it neither scrolls nor refreshes.
class SmartGridEx : public Component {
 public:
  // Height of the cells, told by a component on their template.
  struct ILayoutItem : LayoutElement {
    virtual Vector2 getLayoutSize(Object& entry) = 0;  // that a cell takes to show it
  };
  struct IDataGetter : Object {
    virtual int count() = 0;
    virtual Ref<Object> Get(int idx) = 0;
    virtual void Set(int idx, Node& cell) = 0;
  };
  template <class T, class U>
  struct DataProvider : IDataGetter {
    using InitFunc = std::function<void(T&, U&)>;
    DataProvider(List<Ref<T>> datas, InitFunc initFunc) : datas(std::move(datas)), initFunc(std::move(initFunc)) {}
    int count() override { return datas.size(); }
    Ref<Object> Get(int idx) override { return datas.has(idx) ? Ref<Object>(datas[idx]) : nullptr; }
    void Set(int idx, Node& cell) override {
      cell.setActive(datas.has(idx));
      if (initFunc && datas.has(idx)) initFunc(*datas[idx], *cell.get<U>());
    }
    List<Ref<T>> datas;
    InitFunc initFunc;
  };

  Live<Node> cell;  // the template of all cells; the first child when there is none
  Vector3 localScale = Vector3::one;
  Live<Node> nothing;  // seen while the list is empty
  bool keepInitialSize = true;
  bool reverse = false;     // the first of its cells is the last one made
  bool fromBottom = false;  // few entries stand at the lower end
  FIELDS(named("template", cell), localScale, nothing, keepInitialSize, reverse, fromBottom)
  static void plain(Node& node);

  void Init();
  // Each entry in a cell with the component U, which shows it by its Set: grid->show<ChatLogWidget>(logs).
  // `remainCount` older ones can be asked for: `moreDataCallback` gets the number of those that are here.
  template <class U, class T>
  void show(List<Ref<T>> entries, std::function<void(int)> moreDataCallback = {}, int remainCount = 0) {
    SetData<T, U>(
        std::move(entries), [](T& entry, U& cell) { cell.Set(&entry); }, std::move(moreDataCallback), remainCount);
  }
  void SetData(Ref<IDataGetter> provider, bool refresh);
  template <class T, class U>
  void SetData(List<Ref<T>> datas, typename DataProvider<T, U>::InitFunc initFunc,
               std::function<void(int)> moreDataCallback = {}, int remainCount = 0) {
    needCell(componentClass<U>());
    bind(make<DataProvider<T, U>>(std::move(datas), std::move(initFunc)), std::move(moreDataCallback), remainCount);
  }
  void setSeen(bool isSeen);  // with the view that it scrolls in
  void Refresh(bool force);
  void setPos(int idx);  // 0 is the lower end, with the newest entry

  int FindIndex(const Node& cell) const;  // -1 for what is none of its cells
  bool HasData() const { return bool(provider_); }
  const std::vector<Live<Node>>& Objs() const { return objs_; }
  Live<Node> getFirst() const { return objs_.empty() ? nullptr : objs_.front(); }
  void setInitSize(const Vector2& size) { initSize_ = size; }
  bool isLoadingMoreData() const { return isLoadingMoreData_; }

  float getLength(int dataIdx);  // of the entries up to this one, without the gaps between them
  float getDataLength() { return getLength(calcLineCount() - 1); }
  int calcLineCount() const { return provider_ ? provider_->count() : 0; }
  int calcViewLineCount();
  int calcStartViewLine();

  void onBegin() override;
  void onFrame() override;

 private:
  Rect& rect() const { return Rect::of(node()); }
  LineLayout& layoutGroup() const;
  Live<ILayoutItem> tempLayout() const { return cell ? cell->get<ILayoutItem>() : nullptr; }
  float viewHeight() const { return (scroll_ ? Rect::of(scroll_->node()) : rect()).size().y; }
  float spacing() const { return layoutGroup().spacing(); }
  float top(int idx) { return getLength(idx - 1) + spacing() * float(idx); }  // where the entry begins
  void needCell(const ComponentClass& type);
  void bind(Ref<IDataGetter> provider, std::function<void(int)> moreDataCallback, int remainCount);
  bool isMeasured() const;
  void measure();
  void resize();
  void reserveObj(int need);

  bool inited_ = false;
  Live<ScrollView> scroll_;
  Padding initPadding_;
  Vector2 initPos_, initSize_;
  int lastStartLine_ = -1;
  Vector2 seenSize_;  // of the view, when cells were made for it
  Ref<IDataGetter> provider_;
  std::vector<Live<Node>> objs_;
  int objStartIdx_ = 0;
  PlainCell plainCell_;

  // Each height belongs to its entry: lists grow, and lose their oldest, while they are bound.
  struct Height {
    Ref<Object> entry;
    float height;
  };
  std::unordered_map<const Object*, Height> heights_;
  std::vector<float> lengths_;  // up to each entry
  Ref<Object> first_, last_;    // when they were added up
  float width_ = 0;             // of the cells by then

  int remainCount_ = 0;
  float onLoadPosition_ = 0;
  bool isLoadingMoreData_ = false;
  std::function<void(int)> onLoadMoreDataCallback_;
};

}  // namespace Kelvo
