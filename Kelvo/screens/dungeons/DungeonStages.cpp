#include "Kelvo/screens/dungeons/DungeonStages.h"

#include "Kelvo/screens/characters/CharacterWindow.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/tables/presentation/ImgTables.h"

namespace Kelvo::DungeonStages {

void showPicture(const FieldData& field, Live<Label> name, Live<Image> img) {
  if (name) name->setText(FieldDescTool::buildFieldName(field.id));
  if (auto pictures = Data::table<ImgTable>(); img && pictures)
    GUIHelper::setSprite(img, pictures->getFieldImg(field.id));
}

PlainRow plainRow(Node& node) {
  using namespace PlainParts;
  constexpr float picture = look.icon, number = 90;
  node.add<FitContent>();
  addBackground(node);
  Rect::of(node).setSize({look.column, look.icon + look.gap});
  PlainRow row;
  row.selected = addPlate(node, "selected", chosen, look.round).node();
  row.picture = addPicture(node, "img", {}, {picture, picture}, look.field);
  pin(row.picture->node(), {0, 0.5f}, {look.gap / 2, 0});
  row.name = stretch(addText(node, "name", look.normal, TextSide::Left), {0, 0}, {1, 1}, {picture + 2 * look.gap, 0},
                     {number + look.gap, 0});
  row.right =
      stretch(addText(node, "number", look.normal, TextSide::Right), {1, 0}, {1, 1}, {-number, 0}, {look.gap, 0});
  return row;
}

PlainRow plainTwoLines(Node& node) {
  auto row = plainRow(node);
  constexpr float left = look.icon + 2 * look.gap;
  PlainParts::stretch(row.name->node(), {0, 0.5f}, {1, 1}, {left, 0}, {look.gap, 2});
  PlainParts::stretch(row.right->node(), {0, 0}, {1, 0.5f}, {left, 2}, {look.gap, 0});
  row.right->node().name = "below";  // the name "number" would align it to the right
  row.right->side = TextSide::Left;
  row.right->setSize(look.small);
  return row;
}

void addRewards(List<Text>& rewards, const List<Text>& ids) {
  for (auto& id : ids)
    if (!rewards.contains(id)) rewards.add(id);
}

void refreshCharacterWindow() {
  if (auto window = WindowManager::get<CharacterWindow>(false); window && window->isActive())
    window->InvalidateImmediate();
}

}  // namespace Kelvo::DungeonStages
