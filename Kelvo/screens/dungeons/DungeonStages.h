#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/world/maps/FieldDescTool.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"

// Helpers for lists of dungeons, of which one is selected.
namespace Kelvo::DungeonStages {

// Returns the field, or null if it is another kind of dungeon.
template <class Dungeon>
Ptr<const Dungeon> as(Ptr<const FieldData> field) {
  return dynamic_cast<const Dungeon*>(field.get());
}

// Returns the remembered dungeon, or else the first one. Null if there are no dungeons.
template <class Dungeon>
Ptr<const Dungeon> rememberedOrFirst(const Text& remembered, const auto& dungeons) {
  if (!remembered.isEmpty())
    if (auto known = as<Dungeon>(Data::row<FieldTable>(remembered))) return known;
  return dungeons.isEmpty() ? nullptr : Ptr<const Dungeon>(dungeons.first().get());
}

void showPicture(const FieldData& field, Live<Label> name, Live<Image> img);

// Shows a dungeon in each cell by Set(dungeon, isSelected). Clicking a cell selects its dungeon.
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

// Adds the ids that aren't in the list yet.
void addRewards(List<Text>& rewards, const List<Text>& ids);

// Plain template of a row: image, name, a text on the right, and a highlight while the row is selected.
struct PlainRow {
  Live<Label> name, right;
  Live<Image> picture;
  Live<Node> selected;
};
PlainRow plainRow(Node& node);
PlainRow plainTwoLines(Node& node);  // for a longer text, which is shown below the name

void refreshCharacterWindow();  // the character window shows tickets, too

}  // namespace Kelvo::DungeonStages
