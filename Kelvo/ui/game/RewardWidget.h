#pragma once
#include <initializer_list>

#include "Kelvo/ui/game/RewardWidgets.h"

namespace KelvoBattleLib {
struct RewardData;
struct RewardPoint;
}  // namespace KelvoBattleLib

namespace Kelvo {

class SmartGrid;

struct RewardGridRules {
  bool clearGrid = true;
  bool mergeItemsByType = false;  // only for granted rewards
  Live<Node> frame = nullptr;     // each entry is added to a copy of this node, which may be a child of the grid
  Live<Label> name = nullptr, text = nullptr;  // show the name and description of a row's first item
};

// Shows the entries of a reward, which is either a row with possible rewards, or a reward granted by a server.
//
//   RewardWidget::Set(reply.reward, *grid, RewardWidget::RewardPointType::WithBg);
//   RewardWidget::SetGrid(quest->rewardId, *grid);
//
// Null arguments are ignored.
class RewardWidget {
 public:
  ENUM(RewardPointType, NoBg, WithBg);  // whether points have a background
  ENUM(GridOption, ItemOnly, PointOnly, All);
  using Entries = List<Live<Node>>;
  using Counts = Dict<ItemType, int>;

  // --- filling a grid. These functions return the number of added entries.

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
                           std::initializer_list<std::pair<RewardType, int64_t>> points);  // skips RewardType::None
  // Shows the sum of all rows for each type of points.
  static int SetPointGrid(const List<Text>& rewardIds, LayoutGroup& grid, RewardPointType pointType);

  static int Set(const Ref<RewardInfo>& reward, LayoutGroup& grid, RewardPointType pointType = RewardPointType::NoBg,
                 GridOption option = GridOption::All, const RewardGridRules& rules = {});
  static int Set(const List<Ref<RewardInfo>>& rewards, LayoutGroup& grid, RewardPointType pointType,
                 GridOption option);  // keeps the existing entries
  // Shows everything but the points.
  static int SetSmartGrid(const Ref<RewardInfo>& reward, SmartGrid& grid, bool mergeItemsByType);
  static void ClearGrid(LayoutGroup& grid, Live<Node> except = nullptr);
  static Rect& SetSize(GridLayout& grid, int columns, int rows);  // resizes the grid to fit this many entries
  // Returns the least amount that the player receives, which may depend on the hero's level.
  static int64_t amountOf(const RewardPoint& point);

  // --- showing the first part of a reward on an existing image or icon

  static void Set(Ptr<const RewardItem> item, Live<Image> icon, Live<Label> count);
  static void Set(Ptr<const RewardData> row, Live<Image> icon, Live<Label> count);
  static void Set(Ptr<const RewardData> row, Live<ItemIconWidget> icon, Live<Label> name, Live<Label> text);
  static void Set(const Ref<RewardInfo>& reward, Live<Image> icon, Live<Label> name, Live<Label> text);

  // --- creating single entries. These functions return null if there is neither a drawn nor a plain template.

  static Live<Node> CreatePoint(Live<Node> parent, RewardType type, int64_t amount, RewardPointType pointType) {
    return CreatePoint(parent, type, amount, amount, pointType);
  }
  static Live<Node> CreatePoint(Live<Node> parent, RewardType type, int64_t min, int64_t max,
                                RewardPointType pointType);
  static Live<Node> CreateMaterial(Live<Node> parent, const Ref<MaterialSchema>& material);
  // Takes the arguments of any RewardWidget_Item::Set(): CreateItem(parent, pet), CreateItem(parent, type, min, max).
  template <class... What>
  static Live<Node> CreateItem(Live<Node> parent, const What&... what) {
    auto entry = loadItem(parent);
    if (entry) entry->Set(what...);
    return nodeOf(entry);
  }
  // Creates an entry for points with the component T, which its template must have.
  template <class T>
  static Live<T> DoCreate(Live<Node> parent, RewardType type, RewardPointType pointType) {
    auto entry = loadPoint(parent, type, pointType);
    return entry ? entry->get<T>() : nullptr;
  }
  static void DoDestroy(Live<Node> entry);

  // --- creating all entries of a reward, in order. Existing children of the parent are kept.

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
