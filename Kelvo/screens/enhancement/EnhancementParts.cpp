#include "Kelvo/screens/enhancement/EnhancementParts.h"

#include "engine/play/Particles.h"
#include "engine/ui/Plain.h"
#include "engine/ui/PlainLayout.h"
#include "Kelvo/screens/enhancement/picking/ItemSelectWidget.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/Modal.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo::EnhancementParts {

void showCard(Live<Node> card, WidgetWindow& owner, Callback<> onClose) {
  auto ui = MainUI::instance;
  if (card && ui && ui->modal) ui->modal->Show(*card, owner.node(), std::move(onClose), true);
}

void play(Live<Node> effect) {
  if (!effect) return;
  effect->setActive(false);
  effect->setActive(true);
  for (auto& particles : effect->getBelow<Particles>(false)) particles->play(false);
}

// --- plain looks

static constexpr float captionHeight = 26, leastHeight = 150;

static SmartGrid& addGrid(Node& stage, const Text& category, const Text& key, const Vector2& cell) {
  using namespace PlainParts;
  auto& list = addPlain<SmartGrid>(stage, "list");
  list.node().get<GridLayout>()->setCell(cell);
  float above = key.isEmpty() ? 0 : captionHeight;
  stretch(list.scroll->node(), {0, 0}, {1, 1}, {}, {0, above});
  if (key.isEmpty()) return list;
  auto& caption = addText(stage, "caption", {}, {}, look.small);
  stretch(caption.node(), {0, 1}, {1, 1}, {0, -captionHeight});
  caption.side = TextSide::Left;
  caption.colour = look.faint;
  localize(caption, category, key);
  return list;
}

SmartGrid& addList(Node& column, const char* name, const Text& category, const Text& key, const Vector2& cell) {
  auto& stage = PlainParts::addPart(column, name, {}, {look.column, leastHeight});
  auto& size = stage.add<LayoutSize>();
  size.setMin({-1, leastHeight});
  size.setFlexible({-1, 1});
  return addGrid(stage, category, key, cell);
}

SmartGrid& addShelf(Node& column, const char* name, const Text& category, const Text& key, const Vector2& cell,
                    float height) {
  auto& stage = PlainParts::addPart(column, name, {}, {look.column, height});
  stage.add<FitContent>();
  return addGrid(stage, category, key, cell);
}

ItemSelectWidget& addPicker(Node& column, const char* name, const Text& category, const Text& key) {
  auto& list = addList(column, name, category, key, Vector2::one * 80);
  auto& picker = list.scroll->node().parent()->add<ItemSelectWidget>();
  picker.grid = list;
  return picker;
}

void addThing(Node& column, const char* name, Live<ItemIconWidget>& icon, Live<Label>& text) {
  using namespace PlainParts;
  constexpr float side = 64;
  auto& thing = addPart(column, name, {}, {look.column, side});
  thing.add<FitContent>();
  icon = addPlain<ItemIconWidget>(thing, "icon");
  Rect::of(icon->node()).setSize(Vector2::one * side);
  pin(icon->node(), {0, 0.5f}, {});
  auto& plate = addPart(thing, "plate", {}, {});
  stretch(plate, {0, 0}, {1, 1}, {side + look.margin, 0});
  text = addText(plate, "text", {}, {}, look.normal);
  text->rect().fill();
  text->side = TextSide::Left;
}

void explainEmpty(ItemIconWidget& icon, const Text& category, const Text& key) {
  using namespace PlainParts;
  constexpr float width = 240;
  auto& text = addText(*icon.empty1, "explains", {}, {}, look.small);
  stretch(text.node(), {1, 0}, {1, 1}, {look.margin, 0}, {-look.margin - width, 0});
  text.side = TextSide::Left;
  text.colour = look.faint;
  text.setWraps(true);
  localize(text, category, key);
}

Node& addCard(Node& column, const char* name, const Text& category, const Text& key) {
  auto& card = create(name, &column);
  card.add<PlainWindow>();
  Rect::of(card).fill();
  auto& panel = create("Panel", &card);
  auto& back = panel.add<Image>();
  back.bare = look.panel;
  back.round = 2 * look.round;
  auto& title = addPlain<Label>(panel, "Title");
  title.setSize(look.large);
  title.colour = look.title;
  PlainParts::localize(title, category, key);
  panel.add<PlainLayout>().title = title.rect();
  card.setActive(false);
  return panel;
}

Live<Node> addBlock(Node& column, const char* name) {
  auto& block = PlainParts::addPlate(column, name, look.dim);
  block.hitTarget = true;
  block.node().setActive(false);
  return block.node();
}

}  // namespace Kelvo::EnhancementParts
