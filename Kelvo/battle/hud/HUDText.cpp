/*
 * Creates rising texts and moves them until their curves end. Each Add() takes an entry from the
 * pool, fills it, looks for a free place if wanted, and inserts it into a list sorted by the start
 * of movement. onFrame() then applies the curves and gives finished entries back. init() has to
 * run after the curves are set, since it derives the lifetime from them.
 */
#include "Kelvo/battle/hud/HUDText.h"

#include <algorithm>
#include <cmath>

#include "engine/play/ShowRandom.h"
#include "engine/view/Overlap.h"
#include "Kelvo/battle/hud/HudTextEntryPool.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/base/Number.h"

namespace Kelvo {

RECORDS(HUDText)

void HUDText::plain(Node& node) {
  auto& text = *node.get<HUDText>();
  text.yOffsetCurve = Curve::line(0, 0, 1, 70);
  // Fully visible for half a second, then fading to 0 at one second.
  text.alphaCurve.keys = {{0, 1}, {0.5f, 1, 0, -2}, {1, 0, -2}};
  text.scaleCurve = Curve::line(0, 1.5f, 0.12f, 1);
  // A constant factor of 1 gives all texts the same speed, on which moveToFreePlace() relies.
  text.yOffsetRandomRateCurve = text.xOffsetRandomRateCurve = Curve::line(0, 1, 1, 1);
  text.xOffsetRandomCurve = Curve::line(0, -12, 1, 12);
  text.offsetY = 50;  // above names
  text.keepsApart = true;
}

void HUDText::init() {
  end_ = std::max({yOffsetCurve.length(), alphaCurve.length(), scaleCurve.length(), xOffsetCurve.length()});
}

void HUDText::Add(const Text& text, float stay, const Colour& color) {
  constexpr float aboveNumbers = 26;
  add(nullptr, stay, [&](HUDTextEntry& entry) {
    entry.setText(text, color);
    // Lifts a word above the number of the same hit before the search for a free place begins.
    if (keepsApart) entry.yOffsetStart += aboveNumbers;
  });
}
void HUDText::Add(const ColouredLines& texts, float stay) {
  add(nullptr, stay, [&](HUDTextEntry& entry) { entry.setTexts(texts); });
}
void HUDText::Add(const Vector3& pos, AttributeType attr, float val, const Colour& color, bool isCritical, float stay) {
  add(&pos, stay, [&](HUDTextEntry& entry) { entry.setText(attr, toInt(std::nearbyint(val)), color, isCritical); });
}

template <class Fill>
void HUDText::add(const Vector3* worldPos, float stay, const Fill& fill) {
  if (!isActiveAndEnabled()) return;
  auto entry = Create(worldPos);
  if (!entry) return;
  // The order matters: the place depends on the size of the content, and the position in the list
  // on the delay.
  entry->stay = stay;
  fill(*entry);
  if (keepsApart) moveToFreePlace(*entry);
  auto later = [&](auto& other) { return other && other->movementStart() > entry->movementStart(); };
  mList.insert(std::find_if(mList.begin(), mList.end(), later), entry);
}

Live<HUDTextEntry> HUDText::Create(const Vector3* worldPos) {
  auto entry = HudTextEntryPool::Instance ? HudTextEntryPool::Instance->Alloc() : nullptr;
  if (!entry) return nullptr;
  entry->node().setScale(Vector3::one);
  entry->scaleOffset = 1;
  // Pooled entries still hold the offsets of their last use.
  entry->yOffset = entry->xOffset = 0;
  if (worldPos)
    UIFollowTarget::StartFollow(*worldPos, *entry);
  else
    entry->keepAt(node().worldPos());
  // Each curve gets its own draw: 0.25 on a line from -12 to 12 gives -6.
  auto drawn = [](const Curve& curve) { return curve.at(showRandom().NextFloat()); };
  entry->xOffsetStart = drawn(xOffsetRandomCurve);
  entry->yOffsetStart = drawn(yOffsetRandomCurve);
  entry->xOffsetRate = drawn(xOffsetRandomRateCurve);
  entry->yOffsetRate = drawn(yOffsetRandomRateCurve);
  entry->setShouldShow(true);
  return entry;
}

// Moves a new text aside or up if it would cover the others of any unit. Since all rise at the same speed, they remain
// apart.
void HUDText::moveToFreePlace(HUDTextEntry& entry) const {
  auto root = entry.node().parent();
  if (!root) return;
  std::vector<Box> taken;
  for (auto* other : root->children())
    if (auto text = other->get<HUDTextEntry>(); text && text != &entry && other->active())
      taken.push_back(text->area());
  // area() reads the position of the root, so this must be set first.
  entry.updateLocalPosition(offsetY);
  auto wanted = entry.area();
  constexpr int rows = 6;
  constexpr float gap = 12;  // two numbers without a gap would read as one
  // Tries the middle, right and left of each row before going one height up. A text 87 wide moves
  // 99 aside. If all 18 places are taken, it stays where it was.
  for (int row = 0; row < rows; ++row)
    for (int column : {0, 1, -1}) {
      Vector2 aside(float(column) * (wanted.width + gap), float(row) * wanted.height);
      Box place(wanted.x + aside.x - gap, wanted.y + aside.y, wanted.width + 2 * gap, wanted.height);
      constexpr float tolerance = 2;
      if (std::ranges::any_of(taken, [&](auto& other) { return overlap(place, other, tolerance); })) continue;
      // Added to the start offsets, because onFrame() overwrites the others.
      entry.xOffsetStart += aside.x;
      entry.yOffsetStart += aside.y;
      return entry.updateLocalPosition(offsetY);
    }
}

void HUDText::Delete(size_t index) {
  auto entry = mList[index];
  mList.erase(mList.begin() + ptrdiff_t(index));
  if (!entry) return;
  UIFollowTarget::StopFollow(*entry);
  if (HudTextEntryPool::Instance)
    HudTextEntryPool::Instance->Free(*entry);
  else
    destroy(entry->node());
}

void HUDText::Clear() {
  while (!mList.empty()) Delete(mList.size() - 1);
}

void HUDText::onFrame() {
  // Goes backwards, since Delete() shifts the entries behind the index.
  for (size_t i = mList.size(); i-- > 0;) {
    // With a longest curve of 1 second, a text that stays for 0.5 is removed after 1.5 seconds.
    if (!mList[i] || frameTime.game - mList[i]->movementStart() > end_) {
      Delete(i);
      continue;
    }
    auto& entry = *mList[i];
    auto moving = float(frameTime.game - entry.movementStart());
    entry.yOffset = yOffsetCurve.at(moving);
    entry.xOffset = xOffsetCurve.at(moving);
    entry.setAlpha(alphaCurve.at(moving));
    // Counts from creation, so the scale is animated even while the text still waits to rise.
    entry.scaleOffset = std::max(scaleCurve.at(float(frameTime.game - entry.time)), 0.001f);
    entry.updateLocalPosition(offsetY);
  }
}

// The entries stay in mList, so isVisible() remains true until they are deleted.
void HUDText::onDisable() {
  for (auto& entry : mList)
    if (entry) UIFollowTarget::StopFollow(*entry);
}

}  // namespace Kelvo
