/*
 * Builds the pieces that the enhancement screens share: lists, pickers, rows of stones, icons with
 * text, cards and blocks. The list functions are layers: addPicker() uses addList(),
 * addSelectedRow() and addStones() use addFixedList(), and both paths end in addGrid(), which
 * places the grid and its caption. Most functions return the new part so that the caller can keep
 * it. play() stands apart and restarts an effect.
 */
#include "Kelvo/screens/enhancement/EnhancementParts.h"

#include "engine/play/Particles.h"
#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "engine/ui/PlainLayout.h"
#include "Kelvo/screens/enhancement/picking/ItemSelectWidget.h"
#include "Kelvo/screens/enhancement/picking/MaterialSelectGrid.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainScreens.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"

namespace Kelvo::EnhancementParts {

void play(Live<Node> effect) {
  if (!effect) return;
  // Switching the node off first restarts an effect that is still active from the last time.
  effect->setActive(false);
  effect->setActive(true);
  for (auto& particles : effect->getBelow<Particles>(false)) particles->play(false);
}

// --- plain templates

static constexpr float captionHeight = 26, minHeight = 150;

static SmartGrid& addGrid(Node& stage, const Text& category, const Text& key, const Vector2& cell) {
  using namespace PlainParts;
  auto& list = addPlainGrid(stage, "list", cell);
  // A list without a key gets no caption, and its grid fills the whole stage. Otherwise the top 26
  // units are left free for the caption.
  float above = key.isEmpty() ? 0 : captionHeight;
  stretch(list.scroll->node(), {0, 0}, {1, 1}, {}, {0, above});
  if (key.isEmpty()) return list;
  auto& caption = below(addText(stage, "caption", look.small, TextSide::Left), 0, captionHeight);
  caption.colour = look.faint;
  localize(caption, category, key);
  return list;
}

// Takes the free height of the column, but at least minHeight; addFixedList() keeps the height it
// is given.
SmartGrid& addList(Node& column, const char* name, const Text& category, const Text& key, const Vector2& cell) {
  return addGrid(PlainParts::addFlexibleArea(column, name, minHeight), category, key, cell);
}

SmartGrid& addFixedList(Node& column, const char* name, const Text& category, const Text& key, const Vector2& cell,
                        float height) {
  auto& stage = PlainParts::addPart(column, name, {}, {look.column, height});
  stage.add<FitContent>();
  return addGrid(stage, category, key, cell);
}

SmartGrid& addSelectedRow(Node& column) {
  constexpr float side = 80;
  // The height fits a single row: 80 for the cell, 26 for the caption and a gap on both sides.
  auto& list =
      addFixedList(column, "chosen", "picking", "chosen", Vector2::one * side, side + 2 * look.gap + captionHeight);
  list.setEmptyText("picking", "tap");
  return list;
}

ItemSelectWidget& addPicker(Node& column, const char* name, const Text& category, const Text& key) {
  auto& list = addList(column, name, category, key, Vector2::one * 80);
  list.setEmptyText("picking", "nothingfits");
  // The picker sits on the parent of the scroll area, so its node holds the caption as well as the
  // grid.
  auto& picker = list.scroll->node().parent()->add<ItemSelectWidget>();
  picker.grid = list;
  return picker;
}

void addCaption(Node& column, const Text& category, const Text& key) {
  auto& caption = addPlain<Label>(column, "caption");
  caption.setSize(look.small);
  caption.colour = look.faint;
  PlainParts::localize(caption, category, key);
}

MaterialSelectGrid& addStones(Node& column, const char* name, const Text& category, const Text& key) {
  constexpr float side = 72;
  auto& list = addFixedList(column, name, category, key, Vector2::one * side, side + 2 * look.gap + captionHeight);
  auto& stones = list.scroll->node().parent()->add<MaterialSelectGrid>();
  stones.listGrid = list;
  return stones;
}

Live<Label> addSelectedName(MaterialSelectGrid& stones) {
  using namespace PlainParts;
  auto& name = addText(stones.node(), "name", look.small, TextSide::Right);
  shrinkToFit(name);
  // Uses the right half of the caption strip, opposite the caption's left-aligned text. The strip
  // is only free if the stones were added with a key; without one, the grid starts at the top.
  return below(name, 0, captionHeight, {}, {0.5f, 1});
}

void addIconWithText(Node& column, const char* name, Live<ItemIconWidget>& icon, Live<Label>& text, float side) {
  using namespace PlainParts;
  auto& thing = addPart(column, name, {}, {look.column, side});
  thing.add<FitContent>();
  icon = addPlain<ItemIconWidget>(thing, "icon");
  Rect::of(icon->node()).setSize(Vector2::one * side);
  pin(icon->node(), {0, 0.5f}, {});
  auto& plate = addPane(thing, "plate");
  // The icon is a square of the given side at the left edge, so the plate begins at side plus a
  // margin and takes the remaining width.
  stretch(plate, {0, 0}, {1, 1}, {side + look.margin, 0});
  text = addText(plate, "text", look.normal, TextSide::Left);
  shrinkToFit(*text);
}

void explainEmpty(ItemIconWidget& icon, const Text& category, const Text& key) {
  using namespace PlainParts;
  constexpr float width = 240;
  // Anchored to the right edge of the icon's empty state: the text starts one margin beyond it and
  // ends 240 further on, which the negative inset makes possible. icon.empty1 must be set.
  auto& text = *addLine(*icon.empty1, "explains", {1, 0}, {1, 1}, look.margin, -look.margin - width);
  text.colour = look.faint;
  text.setWraps(true);
  localize(text, category, key);
}

// Returns the inner panel, to which the content is added. The card itself is the panel's parent
// and starts inactive, so that parent is what has to be activated to show it.
Node& addCard(Node& column, const char* name, const Text& category, const Text& key) {
  auto& card = create(name, &column);
  card.add<PlainWindow>();
  Rect::of(card).fill();
  auto& panel = create("Panel", &card);
  PlainParts::addBackground(panel, look.panel, 2 * look.round);
  auto& title = addPlain<Label>(panel, "Title");
  title.setSize(look.large);
  title.colour = look.title;
  PlainParts::localize(title, category, key);
  panel.add<PlainLayout>().title = title.rect();
  card.setActive(false);
  return panel;
}

// Expects the panel that addCard() returned: its parent is the card, which is the window to close.
void addOk(Node& card) { CloseWindowBtn::addPlain(card, "Btn_Ok").wnd = card.parent(); }

Live<Node> addBlock(Node& column, const char* name, const Text& category, const Text& key) {
  using namespace PlainParts;
  auto& block = addPlate(column, name, look.dim);
  // Makes the plate take the taps, so they don't reach the controls it covers.
  block.hitTarget = true;
  if (!key.isEmpty()) {
    auto& text = addText(block.node(), "text", look.large);
    text.rect().fill({look.margin, 0});
    text.setWraps(true);
    localize(text, category, key);
  }
  block.node().setActive(false);
  return block.node();
}

}  // namespace Kelvo::EnhancementParts
