#pragma once
#include <initializer_list>

#include "Kelvo/ui/game/RewardWidgets.h"

namespace KelvoBattleLib {
struct RewardData;
}

namespace Kelvo {

class SmartGrid;

struct RewardGridRules {
  bool clearGrid = true;
  bool mergeItemsByType = false;               // of what was granted
  Live<Node> frame = nullptr;                  // each entry fills a copy of it; it may stand in the grid
  Live<Label> name = nullptr, text = nullptr;  // of the first item in a row
};

// Shows a reward, be it a row that tells what may come or what a server has granted: an entry for each thing in it.
//
//   RewardWidget::Set(reply.reward, *grid, RewardWidget::RewardPointType::WithBg);
//   RewardWidget::SetGrid(quest->rewardId, *grid);
//
// Where a Live, a Ref or a Ptr is none, nothing of it shows.
class RewardWidget {
 public:
  ENUM(RewardPointType, NoBg, WithBg);  // the look of points
  ENUM(GridOption, ItemOnly, PointOnly, All);
  using Entries = List<Live<Node>>;
  using Counts = Dict<ItemType, int>;

  // --- into a grid. They answer how many entries came in.

  static int SetGrid(Ptr<const RewardData> row, LayoutGroup& grid, RewardPointType pointType = RewardPointType::NoBg,
                     GridOption option = GridOption::All, const RewardGridRules& rules = {});
  static int SetGrid(const Text& rewardId, LayoutGroup& grid, RewardPointType pointType = RewardPointType::NoBg,
                     GridOption option = GridOption::All, const RewardGridRules& rules = {});
  static int SetGrid(const List<Text>& rewardIds, LayoutGroup& grid, RewardPointType pointType = RewardPointType::NoBg,
                     GridOption option = GridOption::All, const RewardGridRules& rules = {});
  static int SetGrid(const Counts& counts, LayoutGroup& grid, const RewardGridRules& rules = {});
  static int SetGrid(const List<ItemType>& types, LayoutGroup& grid, const RewardGridRules& rules = {});
  static int SetGridItems(Ptr<const RewardData> row, LayoutGroup& grid, RewardPointType pointType) {
    return SetGrid(row, grid, pointType, GridOption::ItemOnly);
  }
  static int SetGridPoints(Ptr<const RewardData> row, LayoutGroup& grid, RewardPointType pointType) {
    return SetGrid(row, grid, pointType, GridOption::PointOnly);
  }
  static int SetGridPoints(LayoutGroup& grid, RewardPointType pointType,
                           std::initializer_list<std::pair<RewardType, int64_t>> points);  // but those of type None
  // The points of all rows together, each kind once.
  static int SetPointGrid(const List<Text>& rewardIds, LayoutGroup& grid, RewardPointType pointType);

  static int Set(const Ref<RewardInfo>& reward, LayoutGroup& grid, RewardPointType pointType = RewardPointType::NoBg,
                 GridOption option = GridOption::All, const RewardGridRules& rules = {});
  static int Set(const List<Ref<RewardInfo>>& rewards, LayoutGroup& grid, RewardPointType pointType,
                 GridOption option);  // behind what is there
  // All but the points.
  static int SetSmartGrid(const Ref<RewardInfo>& reward, SmartGrid& grid, bool mergeItemsByType);
  static void ClearGrid(LayoutGroup& grid, Live<Node> except = nullptr);
  static Rect& SetSize(GridLayout& grid, int columns, int rows);  // just as large as so many entries

  // --- the first thing of a reward, on a picture or an icon that is there already

  static void Set(Ptr<const RewardItem> item, Live<Image> icon, Live<Label> count);
  static void Set(Ptr<const RewardData> row, Live<Image> icon, Live<Label> count);
  static void Set(Ptr<const RewardData> row, Live<ItemIconWidget> icon, Live<Label> name, Live<Label> text);
  static void Set(const Ref<RewardInfo>& reward, Live<Image> icon, Live<Label> name, Live<Label> text);

  // --- single entries below the parent. They are none where nobody has drawn one and the class has no form of its own.

  static Live<Node> CreatePoint(Live<Node> parent, RewardType type, int64_t amount, RewardPointType pointType) {
    return CreatePoint(parent, type, amount, amount, pointType);
  }
  static Live<Node> CreatePoint(Live<Node> parent, RewardType type, int64_t min, int64_t max,
                                RewardPointType pointType);
  static Live<Node> CreateMaterial(Live<Node> parent, const Ref<MaterialSchema>& material);
  // With whatever an entry can show: CreateItem(parent, pet), CreateItem(parent, type, min, max).
  template <class... What>
  static Live<Node> CreateItem(Live<Node> parent, const What&... what) {
    auto entry = loadItem(parent);
    if (entry) entry->Set(what...);
    return nodeOf(entry);
  }
  // The entry of points as its template has it, of a class that belongs to a screen.
  template <class T>
  static Live<T> DoCreate(Live<Node> parent, RewardType type, RewardPointType pointType) {
    auto entry = loadPoint(parent, type, pointType);
    return entry ? entry->get<T>() : nullptr;
  }
  static void DoDestroy(Live<Node> entry);

  // --- all entries of a reward, in order, below a parent that keeps what it has

  static Entries Create(Live<Node> parent, Ptr<const RewardData> row, GridOption option, RewardPointType pointType,
                        Live<Node> frame = nullptr);
  static Entries Create(Live<Node> parent, const Ref<RewardInfo>& reward, GridOption option, RewardPointType pointType,
                        bool mergeItemsByType, Live<Node> frame = nullptr);
  static Entries Create(Live<Node> parent, const Counts& counts, Live<Node> frame = nullptr);
  static Entries Create(Live<Node> parent, const List<ItemType>& types, Live<Node> frame = nullptr);
  static void AddObj(Live<Node> parent, Entries& entries, Live<Node> entry, Live<Node> frame);

 private:
  static Live<Node> loadPoint(Live<Node> parent, RewardType type, RewardPointType pointType);
  static Live<RewardWidget_Item> loadItem(Live<Node> parent);
  static Live<Node> nodeOf(Live<Component> entry) { return entry ? Live<Node>(entry->node()) : nullptr; }
};

}  // namespace Kelvo
