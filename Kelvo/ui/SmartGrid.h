#pragma once
#include <functional>

#include "engine/scene/Node.h"
#include "engine/ui/ScrollView.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// A list of any length with no more cells than its screen holds.
class SmartGrid : public Component {
 public:
  struct IDataProvider : Object {
    virtual int count() = 0;
    virtual void Set(int idx, Node& cell) = 0;  // fills the cell with the entry
  };
  struct IEmptyChecker : Object {
    virtual bool isEmpty() = 0;
  };

  Live<ScrollView> scroll;  // the parent's when there is none
  Live<Node> title;         // takes a whole line
  Live<Node> cell;          // the template of all cells; the first child when there is none
  Live<Node> nothing;       // seen while the list is empty
  bool keepInitialSize = true;
  bool reverse = false;
  bool fromBottom = false;
  FIELDS(scroll, title, named("template", cell), nothing, keepInitialSize, reverse, fromBottom)

  void Init();
  void SetData(Ref<IDataProvider> provider, bool refresh = true);
  // Fills the component U of each cell: grid->SetData2<ItemSchema, ItemCell>(items, [](ItemSchema& item, ItemCell&
  // cell) { … }). SetData has the cell show the entry by its own Set first.
  template <class T, class U>
  void SetData2(List<T> datas, std::function<void(const T&, U&)> initFunc, bool refresh = true) {
    SetData3([datas] { return datas.size(); },
             [datas, initFunc](int idx, Node& cell) { initFunc(datas[idx], *cell.get<U>()); }, refresh);
  }
  template <class T, class U>
  void SetData(List<T> datas, std::function<void(const T&, U&)> initFunc, bool refresh = true) {
    SetData2<T, U>(
        datas,
        [initFunc](const T& data, U& cell) {
          cell.Set(data);
          if (initFunc) initFunc(data, cell);
        },
        refresh);
  }
  void SetData3(std::function<int()> getCount, std::function<void(int, Node&)> setter, bool refresh = true);
  void Clear();
  void Refresh(bool force);
  void setPos(int idx);  // its line is the first one seen
  void SetEmptyChecker(Ref<IEmptyChecker> checker);
  bool HasData() const;
  int FindIndex(const Node& cell) const;  // -1 for what is none of its cells
  Live<Node> getFirst() const;
  std::vector<Live<Node>> Objs() const;
  int calcCountPerLine() const;
};

}  // namespace Kelvo
