#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/world/maps/FieldDescTool.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"

// Lists of dungeons of one kind, of which one is selected.
namespace Kelvo::DungeonStages {

// The row, if it is of that kind.
template <class Dungeon>
Ptr<const Dungeon> as(Ptr<const FieldData> field) {
  return dynamic_cast<const Dungeon*>(field.get());
}

// Stage that the player had chosen, or the first one. None where there are none.
template <class Dungeon>
Ptr<const Dungeon> pick(const Text& remembered, const auto& dungeons) {
  if (!remembered.isEmpty())
    if (auto known = as<Dungeon>(Data::row<FieldTable>(remembered))) return known;
  return dungeons.isEmpty() ? nullptr : Ptr<const Dungeon>(dungeons.first().get());
}

void showPicture(const FieldData& field, Live<Label> name, Live<Image> img);

// Each cell shows its dungeon by Set(dungeon, isSelected); a press selects it.
template <class Stage, class Dungeon, class Window>
void fill(Window& window, Live<SmartGrid> grid, const List<Ref<Dungeon>>& dungeons) {
  if (!grid) return;
  grid->show<Stage>(window, dungeons, [](Window& self, auto& dungeon, auto& stage) {
    stage.Set(*dungeon, self.selected().get() == dungeon.get());
    GUIHelper::SetButtonHandler(Live<Node>(stage.node()), self,
                                [dungeon](Window& self) { self.OnSelect(dungeon.get()); });
  });
  grid->setPos(0);
}

// The ids of all, each once.
void addRewards(List<Text>& rewards, const List<Text>& ids);

// The plain form of a row: a picture, the name, what is said at the right, and a shade over the selected one.
struct PlainRow {
  Live<Label> name, right;
  Live<Image> picture;
  Live<Node> selected;
};
PlainRow plainRow(Node& node);
PlainRow plainTwoLines(Node& node);  // where that is longer, and stands below the name

void redrawCharacter();  // its window shows tickets, too

}  // namespace Kelvo::DungeonStages
