#include "Kelvo/screens/dungeons/DungeonStages.h"

#include "Kelvo/screens/characters/CharacterWindow.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/tables/presentation/ImgTables.h"

namespace Kelvo::DungeonStages {

void showPicture(const FieldData& field, Live<Label> name, Live<Image> img) {
  if (name) name->setText(FieldDescTool::buildFieldName(field.id));
  if (auto pictures = Data::table<ImgTable>()) GUIHelper::setSprite(img, pictures->getFieldImg(field.id));
}

void addRewards(List<Text>& rewards, const List<Text>& ids) {
  for (auto& id : ids)
    if (!rewards.contains(id)) rewards.add(id);
}

void redrawCharacter() {
  if (auto window = WindowManager::get<CharacterWindow>(false); window && window->isActive())
    window->InvalidateImmediate();
}

}  // namespace Kelvo::DungeonStages
