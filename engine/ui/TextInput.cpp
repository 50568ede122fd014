/*
 * Edits a text in place from presses, keys and typed or pasted text. Selection begins and ends an
 * edit: onSelected() keeps the old text for the back key, and raises onEnd at the close. Typing
 * and deleting go through replace(), whereas a text set by code goes through change(). Both leave
 * the caret on a letter boundary of the UTF-8 text and call show(), which brings label, hint and
 * caret up to date before onChanged is raised.
 */
#include "engine/ui/TextInput.h"

#include <algorithm>

#include "engine/platform/Device.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {

RECORDS(TextInput)

namespace {

// Cuts to a number of UTF-16 units; a negative number gives an empty text. "a😀" cut to 2 units
// becomes "a", since the emoji takes two.
Text cut(const Text& text, int units) {
  auto whole = text.utf16();
  if (int(whole.size()) <= units) return text;
  whole.resize(std::max(units, 0));
  if (!whole.empty() && whole.back() >= 0xD800 && whole.back() < 0xDC00) whole.pop_back();  // half of a surrogate pair
  return toUtf8(whole);
}

}  // namespace

void TextInput::setText(Text text) {
  if (change(std::move(text))) onChanged.raise(text_);
}
void TextInput::setTextQuietly(Text text) { change(std::move(text)); }

bool TextInput::change(Text text) {
  if (text.isAbsent()) text = "";
  if (limit > 0) text = cut(text, limit);
  // Compared after the cut: at limit 3, setting "abcd" over "abc" changes nothing and raises no
  // event.
  if (text == text_) return false;
  text_ = std::move(text);
  caretAt_ = text_.byteCount();
  show();
  return true;
}

void TextInput::onSelected(bool selected) {
  if (selected && !interactable) return EventSystem::current()->select(nullptr);
  if (selected == editing_) return;
  editing_ = selected;
  if (selected) {
    before_ = text_;
    caretAt_ = text_.byteCount();
    isUntouched_ = isOpening_ = true;
  }
  show();
  if (!selected) onEnd.raise(text_);
}

void TextInput::onPointerDown(PointerEvent& event) {
  if (!editing_ || !label) return;
  // The press that began the edit leaves isUntouched_ set, so the first digit still replaces the
  // number. A later press chose a place within it, so digits are then inserted there.
  if (!std::exchange(isOpening_, false)) isUntouched_ = false;
  int cell = label->cellAt(event.pos);
  caretAt_ = cell < 0 ? text_.byteCount() : label->layout().cells()[cell].start;
  show();
}

void TextInput::onText(const Text& text) {
  bool isNumber = text.view().find_first_of("-0123456789") != text.view().npos;
  // After selecting a field with "10", typing 5 and 0 gives "50". Input without a digit or minus
  // leaves isUntouched_ as it is.
  if (isNumber && std::exchange(isUntouched_, false) && wholeNumber) replace(0, text_.byteCount(), "");
  std::string taken;
  for (char letter : text.view()) {
    bool minus = letter == '-' && caretAt_ == 0 && taken.empty() && !text_.view().starts_with('-');
    // Bytes of letters beyond ASCII are negative where char is signed, and would be dropped
    // without the cast.
    bool fits = wholeNumber ? minus || (letter >= '0' && letter <= '9') : uint8_t(letter) >= ' ' || letter == '\n';
    if (fits && (letter != '\n' || manyLines)) taken += letter;
  }
  if (limit > 0) taken = cut(taken, limit - text_.length()).str();
  if (!taken.empty()) replace(caretAt_, caretAt_, taken);
}

void TextInput::onKey(Key key) {
  // Pasted text goes to onText(), which still needs the flag to replace an old number.
  if (key != Key::Paste) isUntouched_ = false;
  int end = text_.byteCount();
  switch (key) {
    case Key::Left:
      caretAt_ = step(caretAt_, -1);
      return show();
    case Key::Right:
      caretAt_ = step(caretAt_, 1);
      return show();
    case Key::Home:
      caretAt_ = 0;
      return show();
    case Key::End:
      caretAt_ = end;
      return show();
    case Key::Backspace:
      return replace(step(caretAt_, -1), caretAt_, "");
    case Key::Delete:
      return replace(caretAt_, step(caretAt_, 1), "");
    case Key::Enter:
      return manyLines ? onText("\n") : submit();
    case Key::Paste:
      return onText(device().clipboard());
    case Key::Back:
      // Restored before the edit ends, so that onEnd gets the old text.
      setText(before_);
      if (isSelected()) EventSystem::current()->select(nullptr);
      return;
    default:
      return;
  }
}

void TextInput::submit() {
  onSubmit.raise(text_);
  // Tested after the event, since a handler may have moved the selection.
  if (isSelected()) EventSystem::current()->select(nullptr);
}

// Skips UTF-8 continuation bytes: in "aé", a step back from 3 passes 2 and ends at 1.
int TextInput::step(int from, int by) const {
  auto insideLetter = [&](int at) { return at > 0 && at < text_.byteCount() && (text_.view()[at] & 0xC0) == 0x80; };
  int at = from + by;
  while (insideLetter(at)) at += by;
  return std::clamp(at, 0, text_.byteCount());
}

// Doesn't check the limit; onText() has already cut what it inserts.
void TextInput::replace(int start, int end, std::string_view by) {
  if (start == end && by.empty()) return;
  auto text = text_.str();
  text_ = text.replace(start, end - start, by);
  caretAt_ = start + int(by.size());
  show();
  onChanged.raise(text_);
}

void TextInput::show() {
  if (hint) hint->setActive(text_.isEmpty());
  if (caret) caret->node().setActive(editing_);
  if (!label) return;
  label->setText(text_);
  label->setWraps(manyLines);
  auto place = label->placeOf(editing_ ? caretAt_ : 0);
  auto& rect = label->rect();
  Vector2 past;
  // How far the caret is outside the visible area: at x 130 in a label 100 wide, 30.
  if (manyLines)
    past.y = place.y - std::clamp(place.y, std::min(0.0f, place.height - rect.size().y), 0.0f);
  else if (editing_)
    past.x = place.x - std::clamp(place.x, 0.0f, std::max(0.0f, rect.size().x));
  // Takes back the previous scroll before applying the new one, which preserves the label's own
  // position.
  rect.setAnchoredPos(rect.anchoredPos() + std::exchange(past_, past) - past);
  if (!caret || !editing_) return;
  caret->setAnchors({0, 1}, {0, 1});
  caret->setPivot({0, 1});
  caret->setAnchoredPos(place.min());
  caret->setSize(Axis::Vertical, place.height);
}

}  // namespace engine
