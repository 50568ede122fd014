#include "engine/ui/PlainLayout.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "engine/ui/PlainControls.h"
#include "engine/ui/ScrollView.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/base/Text.h"

namespace engine {

RECORDS(PlainLayout, PlainLine)

namespace {

// As if there were room for it.
float widthOf(const PlainLabel& label) {
  auto line = label.node().get<PlainLine>();
  return label.preferredWidth() * (line && line->letters > 0 ? line->letters / label.size() : 1);
}

// The width of the longest text in it, with some room around.
float wordsIn(const Node& node) {
  float width = 0;
  for (auto& label : node.getBelow<PlainLabel>(false)) width = std::max(width, widthOf(*label));
  return width + 2 * look.margin;
}

// The least that a button needs: its caption in the middle, what else it says at a side.
float tightWords(const Node& node) {
  float caption = 0, others = 0;
  for (auto& label : node.getBelow<PlainLabel>(false)) {
    float width = widthOf(*label);
    others += std::min(width, caption);
    caption = std::max(width, caption);
  }
  return caption + 2 * std::max(look.margin, others > 0 ? others + 1.5f * look.gap : 0);
}

// A picture in a row, in its own proportions.
Vector2 iconSize(const Rect& rect) {
  auto image = rect.node().get<Image>();
  auto sprite = image ? image->sprite() : nullptr;
  if (!sprite || sprite->shape().height <= 0) return Vector2::one * look.icon;
  return {std::clamp(look.icon * sprite->shape().width / sprite->shape().height, look.icon / 2, 2 * look.icon),
          look.icon};
}

}  // namespace

float PlainLayout::wanted(const Rect& rect, Axis axis) const {
  auto wish = wishOf(rect, axis);
  if (wish.said) return wish.preferred;
  return along(axis, made_.try_emplace(rect.node().instanceId(), rect.size()).first->second);
}

// Whoever asks for a share of what is left over gets it, as lists do.
static bool isGreedy(const Node& node) {
  auto size = node.get<LayoutSize>();
  return size && size->flexibleSize(Axis::Vertical) > 0;
}

PlainLayout::Kind PlainLayout::kindOf(const Rect& rect) {
  auto& node = rect.node();
  if (node.get<ScrollView>() || isGreedy(node)) return List;
  if (auto group = node.get<PlainLayout>()) return group->hasList() ? List : Control;
  if (auto label = node.get<PlainLabel>()) return label->side == TextSide::Right ? Number : Words;
  if (node.get<Button>()) return lower(node.name).starts_with("tab") ? Tab : Press;
  if (node.get<RawImage>()) return View;
  if (node.get<engine::Control>() || node.hasLayout()) return Control;
  return node.get<Image>() ? Icon : Mark;
}

bool PlainLayout::hasList() const {
  auto children = node().children();
  return std::any_of(children.begin(), children.end(), [](auto* child) {
    auto* rect = child->rect();
    return child->active() && rect && rect->anchorMin().Equals(rect->anchorMax()) && kindOf(*rect) == List;
  });
}

// What has neither lists nor tabs.
bool PlainLayout::isCard() const {
  return !hasList() && std::ranges::none_of(node().children(), [this](auto* child) {
    auto* rect = child->rect();
    return rect && close != *rect && kindOf(*rect) == Tab;
  });
}

static constexpr float widestTab = 200;

std::vector<PlainLayout::Item> PlainLayout::items() const {
  std::vector<Item> items;
  for (auto* child : node().children()) {
    auto* rect = child->rect();
    if (!child->active() || !child->isAlive() || !rect || !rect->anchorMin().Equals(rect->anchorMax())) continue;
    if (title == *rect || close == *rect) continue;
    auto below = child->children();
    if (child->hasLayout() && !child->get<PlainLayout>() && !child->get<PlainLabel>() &&
        std::none_of(below.begin(), below.end(), [](auto* node) { return node->active(); }))
      continue;  // it waits for what code will put into it
    auto kind = kindOf(*rect);
    float width = kind == Icon ? iconSize(*rect).x : wanted(*rect, Axis::Horizontal);
    switch (kind) {
      case Tab:
        items.push_back(
            {rect, kind, std::max(wordsIn(*child), 100.f), isWindow() ? widestTab : INFINITY, tightWords(*child)});
        break;
      case Icon:
        items.push_back({rect, kind, width, width});
        break;
      case Words:  // in a row it gets what the others leave, and may take several lines
        items.push_back({rect, kind, isWindow() ? std::max(width, look.column / 2) : look.column / 2, INFINITY});
        break;
      case Number:  // in a window its name stands in it, at the left
        for (auto& name : child->getBelow<PlainLabel>(false))
          if (&name->node() != child) width += name->preferredWidth() + look.margin;
        items.push_back(
            {rect, kind, isWindow() ? std::max(width, look.column / 2) : width, isWindow() ? INFINITY : width});
        break;
      case Press: {
        auto size = child->get<LayoutSize>();
        float least = std::max({wordsIn(*child), 120.f, size ? size->minSize(Axis::Horizontal) : 0});
        items.push_back({rect, kind, least, isWindow() ? std::max(least, 220.f) : least, tightWords(*child)});
        break;
      }
      case Mark:  // nothing to be seen
        break;
      case View:
        items.push_back({rect, kind, look.column, INFINITY});
        break;
      default:
        items.push_back({rect, kind, std::max(width, look.column), INFINITY});
    }
  }
  // A window keeps the order of its fields; a row has its own.
  std::stable_sort(items.begin(), items.end(), [&](auto& a, auto& b) {
    auto place = [&](Kind kind) { return isWindow() && kind < List && kind != Tab ? View : kind; };
    return std::pair(place(a.kind), main == *a.rect) < std::pair(place(b.kind), main == *b.rect);
  });
  return items;
}

// Buttons share as few lines as they can, closer to each other if that helps, and fill them equally. Gives the width at
// which the next line ends.
float PlainLayout::breakAt(std::span<Item> items, float width) {
  auto kind = items.front().kind;
  if (kind != Tab && kind != Press) return width;
  auto run =
      items.first(std::find_if(items.begin(), items.end(), [&](auto& i) { return i.kind != kind; }) - items.begin());
  auto lines = [&](float end, float Item::* size) {
    int lines = 1;
    float used = -look.gap;
    for (auto& item : run) {
      float least = std::min(item.*size, width);
      if (used > 0 && used + look.gap + least > end) ++lines, used = -look.gap;
      used += look.gap + least;
    }
    return lines;
  };
  int count = lines(width, &Item::least);
  if (int tight = lines(width, &Item::tight); tight < count) {
    for (auto& item : run) item.least = item.tight;
    count = tight;
  }
  constexpr float step = 10;
  float end = width;
  while (end > step && lines(end - step, &Item::least) == count) end -= step;
  return end;
}

// Fills lines from left to right. Gives the lower end.
float PlainLayout::flow(std::span<Item> items, float left, float top, float width) const {
  bool columns = isWindow();  // controls stand below each other, apart from texts
  auto standsAlone = [](auto& item) { return item.kind == Control || item.kind == View; };
  auto areApart = [&](auto& first, auto& next) {
    if (standsAlone(first) && next.kind == Press) return true;
    if (columns) return standsAlone(first) != standsAlone(next) || (first.kind == Tab) != (next.kind == Tab);
    return (first.kind == View || next.kind == View) && !(standsAlone(first) && standsAlone(next));
  };
  float y = top;
  for (size_t first = 0, end; first < items.size(); first = end) {
    // A number must not touch the next one's name.
    float gap = columns && items[first].kind < Control && items[first].kind != Tab ? 3 * look.gap : look.gap;
    float used = -gap, lineEnd = breakAt(items.subspan(first), width);
    for (end = first; end < items.size(); ++end) {
      float least = std::min(items[end].least, width);
      if (end > first && (areApart(items[first], items[end]) || used + gap + least > lineEnd)) break;
      used += gap + least;
    }
    auto line = items.subspan(first, end - first);
    // What is left over goes to those that can take it.
    float spare = width - used;
    for (auto& item : line) item.width = std::min(item.least, width);
    for (bool more = true; more && spare > 0.5f;) {
      auto takes = [](auto& item) { return item.width < item.most; };
      auto count = std::count_if(line.begin(), line.end(), takes);
      more = false;
      float share = spare / float(count);
      for (auto& item : line) {
        if (!takes(item)) continue;
        float gets = std::min(share, item.most - item.width);
        item.width += gets;
        spare -= gets;
        more = true;
      }
    }
    bool buttons = std::all_of(line.begin(), line.end(), [](auto& item) { return item.kind == Press; });
    float x = left + (buttons ? std::max(0.f, spare) / 2 : 0), height = 0;
    for (auto& item : line) {
      item.x = x;
      x += item.width + gap;
      item.rect->put(Axis::Horizontal, item.x, item.width);  // a text needs its width to know its height
      item.height =
          item.kind == Icon ? iconSize(*item.rect).y : std::max(wanted(*item.rect, Axis::Vertical), look.line);
      height = std::max(height, item.height);
    }
    for (auto& item : line) {
      if (item.kind == Icon || item.kind == Press)
        item.y = y + (height - item.height) / 2;
      else
        std::tie(item.y, item.height) = std::pair(y, height);
    }
    y += height + look.gap;
  }
  return items.empty() ? top : y - look.gap;
}

// Gives the height that it takes; lists take what is missing to `height`.
float PlainLayout::arrange(std::vector<Item>& items, float width, float height) {
  if (isRow(items)) return arrangeRow(items, width, height);
  float margin = isPage ? 0 : isWindow() ? panelEdge : look.gap, inner = width - 2 * margin, y = margin;
  if (title || close) y += look.line + look.gap;
  auto afterTabs = std::find_if(items.begin(), items.end(), [](auto& item) { return item.kind != Tab; });
  if (afterTabs != items.begin()) y = flow(std::span(items.begin(), afterTabs), margin, y, inner) + look.gap;
  auto lists = std::find_if(afterTabs, items.end(), [](auto& item) { return item.kind >= List; });
  auto buttons = std::find_if(lists, items.end(), [](auto& item) { return item.kind == Press; });
  if (!isWindow() && lists == buttons) return flow(items, margin, y, inner) + margin;

  std::span body(afterTabs, lists), list(lists, buttons), footer(buttons, items.end());
  float foot = flow(footer, margin, 0, inner);
  float apart = isTight_ ? look.gap : 2 * look.gap;
  float below = footer.empty() ? margin : foot + apart + margin;
  Box room{0, 0, inner / body_, (height - below - y) / body_};
  float end = y + body_ * (list.empty() ? flow(body, 0, 0, room.width) : arrangeLists(body, list, room));
  for (auto& item : std::span(afterTabs, buttons))
    std::tie(item.x, item.y, item.scale) = std::tuple(margin + body_ * item.x, y + body_ * item.y, body_);
  bool isCard = isPage || this->isCard();
  if (!isCard && list.empty())
    for (auto& item : body)  // the last groups have the height that is left
      if (item.y == body.back().y && (item.kind == Control || item.kind == View))
        item.height = std::max(item.height, (height - below - item.y) / body_);
  float start = std::max(end, isCard ? 0 : height - below) + apart;
  for (auto& item : footer) item.y += start;
  if (!isCard) spread(footer, margin, inner);
  return end + below;
}

// The main button stands in the lower right corner, under the thumb, the others from the left on.
void PlainLayout::spread(std::span<Item> footer, float left, float width) const {
  float end = left, before = 0;
  for (auto& item : footer) {
    if (item.x < before) end = left;  // the next line
    before = item.x;
    item.x = main == *item.rect ? left + width - item.width : end;
    end = item.x + item.width + look.gap;
  }
}

// How low a list can be. Its width is known by now.
float PlainLayout::leastHeight(const Item& list) const {
  float least = isTight_ ? 96 : 160;
  auto& node = list.rect->node();
  auto size = node.get<LayoutSize>();
  float said = size ? size->minSize(Axis::Vertical) : 0;
  return std::max({least, said, node.get<PlainLayout>() ? wanted(*list.rect, Axis::Vertical) : 0});
}

static constexpr float narrow = 0.85f * look.column;  // a list is no narrower

// How the lists of a group stand: in columns, below the other parts or beside them.
struct PlainLayout::Shelves {
  float beside = 0;  // the share of the width that the others have then
  int columns = 1;
  float width = 0, others = 0;  // of a list; the height that the others take from them
  std::vector<float> rows;      // the least heights
  float least = 0, need = INFINITY, seen = 0;
};

PlainLayout::Shelves PlainLayout::shelvesFor(std::span<Item> body, std::span<Item> lists, const Vector2& room) const {
  auto isBetter = [&](const Shelves& one, const Shelves& other) {
    bool fits = one.need <= room.y, otherFits = other.need <= room.y;
    return fits != otherFits ? fits : fits ? one.seen > other.seen : one.need < other.need;
  };
  float more = 0;
  for (auto& list : lists) more = std::max(more, list.more);
  float widest = look.column;
  for (auto& item : body) widest = std::max(widest, item.least);
  float tight = std::min(1 / 2.f, (widest + look.gap) / (room.x + look.gap));
  bool staysAbove = body.empty() || (body.size() == 1 && body[0].kind == Words);  // a heading
  Shelves best;
  for (float beside : {0.f, 1 / 2.f, tight, 2 / 3.f}) {
    if (beside == tight && best.beside != 1 / 2.f) continue;  // the others only give what they don't need
    float otherWidth = beside > 0 ? (room.x + look.gap) * beside - look.gap : room.x;
    float width = room.x - (beside > 0 ? otherWidth + look.gap : 0);
    if (beside > 0 && (staysAbove || width < narrow || room.x < 2 * look.column + look.gap)) break;
    float height = body.empty() ? 0 : flow(body, 0, 0, otherWidth);
    Shelves here;
    for (int columns = 1; columns <= int(lists.size()); ++columns) {
      Shelves next{beside, columns, (width + look.gap) / float(columns) - look.gap};
      if (columns > 1 && next.width < narrow) break;
      if (beside == 0 && !body.empty()) next.others = height + look.gap;
      for (size_t i = 0; i < lists.size(); ++i) {
        lists[i].rect->put(Axis::Horizontal, 0, next.width);
        if (i % columns == 0) next.rows.push_back(0);
        next.rows.back() = std::max(next.rows.back(), leastHeight(lists[i]));
      }
      next.least = -look.gap;
      for (float& row : next.rows) next.least += (row += more / float(next.rows.size())) + look.gap;
      next.need = std::max(next.others + next.least, beside > 0 ? height : 0);
      next.seen = std::min(next.width, (room.y - next.others) / float(next.rows.size()));  // squares show most
      if (isBetter(next, here)) here = std::move(next);
    }
    // Height counts more, since it is what one scrolls along.
    here.seen = width * std::pow(std::max(0.f, room.y - here.others), 1.5f);
    if (beside == 0 || isBetter(here, best)) best = std::move(here);
  }
  return best;
}

// Lists take all that is left, in columns where it is wide. The other parts stand above them, or beside them if more of
// the lists is seen then. Gives the lower end.
float PlainLayout::arrangeLists(std::span<Item> body, std::span<Item> lists, const Box& room) const {
  auto shelves = shelvesFor(body, lists, room.size());
  float height = std::max(shelves.least, room.height - shelves.others);
  float spare = (height - shelves.least) / float(shelves.rows.size());
  auto& first = lists.front().rect->node();
  bool isGroup = bool(first.get<PlainLayout>());  // then it keeps its place among the others, as all do within a group
  bool comesFirst = body.empty() || (!isGroup && isWindow()) || first.index() < body.front().rect->node().index();
  Vector2 list(room.x, room.y), other = list;
  float others = (room.width + look.gap) * shelves.beside;
  if (shelves.beside > 0 && comesFirst)
    other.x += room.width + look.gap - others;
  else if (shelves.beside > 0)
    list.x += others;
  else if (comesFirst && isGroup)
    other.y += height + look.gap;
  else
    list.y += shelves.others;
  float end = flow(body, other.x, other.y, shelves.beside > 0 ? others - look.gap : room.width);
  // In one line they may ask for unequal shares of it.
  auto shareOf = [](const Item& item) {
    auto size = item.rect->node().get<LayoutSize>();
    float share = size ? size->flexibleSize(Axis::Horizontal) : 0;
    return share > 0 ? share : 1;
  };
  float shares = 0, whole = (shelves.width + look.gap) * float(shelves.columns), x = 0;
  for (auto& item : lists) shares += shareOf(item);
  auto widthOf = [&](const Item& item) { return whole * shareOf(item) / shares - look.gap; };
  bool isUneven = shelves.columns == int(lists.size()) &&
                  std::ranges::all_of(lists, [&](auto& item) { return widthOf(item) >= narrow; });
  for (size_t i = 0; i < lists.size(); ++i) {
    auto& item = lists[i];
    size_t row = i / shelves.columns, column = i % shelves.columns;
    if (i > 0 && column == 0) list.y += shelves.rows[row - 1] + spare + look.gap;
    if (column == 0) x = list.x;
    item.x = x;
    item.width = isUneven ? widthOf(item) : shelves.width;
    x += item.width + look.gap;
    item.y = list.y;
    item.height = shelves.rows[row] + spare;
    item.rect->put(Axis::Horizontal, item.x, item.width);
  }
  return std::max(body.empty() ? 0 : end, lists.back().y + lists.back().height);
}

// In a row stand pictures, texts below each other, numbers below each other, and buttons.
bool PlainLayout::isRow(std::span<const Item> items) const {
  auto count = [&](Kind kind) {
    return std::count_if(items.begin(), items.end(), [&](auto& i) { return i.kind == kind; });
  };
  bool isChoice = count(Words) == 1 && count(Icon) + count(Number) == 0;  // a name, and what it may be
  return !isWindow() && !items.empty() && count(Press) <= (isChoice ? 3 : 2) && count(Words) <= 3 &&
         count(Words) + count(Number) > 0 && count(Control) + count(View) + count(List) + count(Tab) == 0;
}

float PlainLayout::arrangeRow(std::vector<Item>& items, float width, float height) const {
  constexpr float pitch = 1.3f;  // of lines
  float inner = width - 2 * look.gap, icons = 0, numbers = 0, allNumbers = 0, presses = 0;
  float tallest = pitch * look.normal;
  int words = 0, figures = 0;
  for (auto& item : items) {
    item.width = std::min(item.least, inner);
    if (item.kind == Icon) icons += item.width + look.gap, tallest = std::max(tallest, look.icon);
    if (item.kind == Number) {
      numbers = std::max(numbers, item.width + look.gap);
      allNumbers += item.width + look.gap;
      ++figures;
    }
    if (item.kind == Press) {
      presses += (item.width = std::min(item.width, wordsIn(item.rect->node()))) + look.gap;
      tallest = std::max(tallest, look.line);
    }
    words += item.kind == Words;
  }
  // Beside a name there is room for several numbers. A text alone may need two lines.
  bool oneLine = icons == 0 && words <= 1 && allNumbers < inner / 2;
  if (oneLine) numbers = allNumbers;
  int lines = std::max(words, figures == 0 ? 2 : oneLine ? 1 : figures);
  tallest = std::max(tallest, float(lines) * pitch * look.normal);
  float own = std::max(tallest, height - 2 * look.gap);
  float texts = std::max(40.f, inner - icons - numbers - presses + (words ? 0 : look.gap));
  float icon = look.gap, press = width - presses, word = 0, figure = 0, number = width - presses - numbers;
  for (auto& item : items) {
    auto put = [&](float x, float w, float y, float h) {
      item.x = x, item.width = w, item.y = y, item.height = h;
      item.rect->put(Axis::Horizontal, x, w);
    };
    float line = own / float(std::max(1, item.kind == Words ? words : oneLine ? 1 : figures));
    if (item.kind == Icon)
      put(icon, item.width, look.gap + (own - look.icon) / 2, look.icon), icon += item.width + look.gap;
    if (item.kind == Words) put(look.gap + icons, texts - look.gap / 2, look.gap + line * word++, line);
    if (item.kind == Number && oneLine)
      put(number, item.width, look.gap, line), number += item.width + look.gap;
    else if (item.kind == Number)
      put(number, numbers - look.gap, look.gap + line * figure++, line);
    if (item.kind == Press)
      put(press, item.width, look.gap + (own - look.line) / 2, look.line), press += item.width + look.gap;
  }
  return own + 2 * look.gap;
}

float PlainLayout::preferredSize(Axis axis) {
  auto items = this->items();
  if (axis == Axis::Vertical) {
    float height = arrange(items, Rect::of(node()).size().x, 0);
    for (auto* child : node().children()) {
      auto* rect = child->active() ? child->rect() : nullptr;
      if (!rect || !rect->anchorMin().Equals({0, 0}) || !rect->anchorMax().Equals({1, 1})) continue;
      if (auto page = child->get<PlainLayout>())
        height = std::max(height, page->preferredSize(axis));  // over the others
    }
    return height;
  }
  float sum = 2 * look.gap;
  for (auto& item : items) sum += std::min(item.least, look.column) + look.gap;
  return std::clamp(sum - look.gap, look.line, look.column);
}

// What a list would like to have above its least height, if no class has said that.
static float wishOfList(const Node& node) {
  constexpr float more = 100;
  if (!node.active()) return 0;
  if (auto scroll = node.get<ScrollView>()) {
    auto page = scroll->content ? scroll->content->node().get<PlainLayout>() : nullptr;
    return page && page->isPage ? std::max(more, scroll->content->size().y) : more;  // all of it
  }
  float wish = 0;
  if (node.get<PlainLayout>())
    for (auto* child : node.children()) wish = std::max(wish, wishOfList(*child));
  return wish;
}

Vector2 PlainLayout::sizeIn(const Vector2& room, bool isGenerous) {
  auto items = this->items();
  if (!isCard()) {
    if (isGenerous)
      for (auto& item : items) item.more = wishOfList(item.rect->node());
    return {room.x, std::max(room.y, arrange(items, room.x, 0))};
  }
  float one = look.column + 2 * look.margin, width = std::min(room.x, one * 1.3f);
  float height = arrange(items, width, 0);
  while (width < room.x && height > std::min(room.y, width)) {
    width = std::min(room.x, width + one / 2);
    height = arrange(items, width, 0);
  }
  return {width, height};
}

void PlainLayout::scaleBody(float scale) { body_ = scale; }

void PlainLayout::tighten(bool isTight) {
  for (auto& group : node().getBelow<PlainLayout>(false)) group->isTight_ = isTight;
}

bool PlainLayout::scrollBody() {
  auto isBody = [&](Node& child) {
    auto* rect = child.rect();
    if (!rect || title == *rect || close == *rect || !rect->anchorMin().Equals(rect->anchorMax())) return false;
    auto kind = kindOf(*rect);
    return kind != Tab && kind != Press;
  };
  auto body = node().children();
  std::erase_if(body, [&](auto* child) { return !isBody(*child); });
  if (body.empty() || (body.size() == 1 && body[0]->get<ScrollView>())) return false;
  auto& content = addPlainScroll(node(), "Body").node();
  auto& scroll = content.getAbove<ScrollView>()->node();
  scroll.get<Image>()->bare = {0, 0, 0, 0};
  scroll.setIndex(body[0]->index());
  for (auto* child : body) {
    child->setParent(&content, false);
    child->setScale(Vector3::one);
  }
  auto& page = content.add<PlainLayout>();
  page.isPage = true;
  page.made_ = made_;
  content.add<FitContent>().setFit(Axis::Vertical, Fit::Preferred);
  return true;
}

void PlainLayout::fit(Axis axis) {
  auto parent = node().parent();
  auto& rect = Rect::of(node());
  if (!rect.anchorMin().Equals(rect.anchorMax())) return;
  if (parent && parent->hasLayout()) {
    // One that only fits itself leaves its children where they are. Those to which somebody gave a size keep it.
    auto parts = parent->components();
    bool places = std::any_of(parts.begin(), parts.end(),
                              [](auto* part) { return part->type().isLayout && !dynamic_cast<FitContent*>(part); });
    auto made = made_.try_emplace(node().instanceId(), rect.size()).first->second;
    if (places || !made.Equals({look.column, look.line})) return;
  }
  auto scroll = parent ? parent->getAbove<ScrollView>() : nullptr;
  if (axis == Axis::Horizontal && scroll && scroll->content == parent->rect())
    rect.put(axis, 0, parent->rect()->size().x);
  else
    rect.setSize(axis, preferredSize(axis));
}

// A row may be too low or too narrow for its texts. `need` is the share of its height that all would take. Letters that
// got smaller grow again only when there is room for sure, or the layout would never rest.
void PlainLayout::fitTexts(std::span<const Item> items, float need) const {
  constexpr float least = 12, sure = 0.6f;
  bool row = isRow(items);
  auto texts = std::count_if(items.begin(), items.end(), [](auto& item) { return item.kind == Words; });
  for (auto& item : items) {
    auto label = item.kind == Words ? item.rect->node().get<PlainLabel>() : nullptr;
    if (!label || label->size() > look.normal) continue;
    if (row && texts > 1) {  // each has one line
      label->setWraps(false);
      float width = label->preferredWidth() / label->size();
      label->setSize(std::clamp(0.98f * item.width / std::max(width, 1.f), least, look.normal));
      continue;
    }
    float share = row ? label->preferredHeight() / item.height : need;
    if (share > 1.01f && label->size() == look.normal) label->setSize(look.small);
    if (share < sure && label->size() == look.small) label->setSize(look.normal);
  }
}

void PlainLayout::place(Axis axis) {
  auto& own = Rect::of(node());
  auto items = this->items();
  if (!isWindow()) {
    float height = arrange(items, own.size().x, own.size().y);
    fitTexts(items, height / std::max(own.size().y, 1.f));
  }
  float over = arrange(items, own.size().x, own.size().y) - own.size().y;
  auto centre = [](auto& item) { return item.y + item.height / 2; };
  bool oneLine = std::all_of(items.begin(), items.end(),
                             [&](auto& item) { return std::abs(centre(item) - centre(items.front())) < 1; });
  if (!isWindow() && oneLine && over > 1)  // the end of a text is cut off, and the others stay in the middle
    for (auto& item : items)
      if (item.kind != Words) item.y -= over / 2;
  if (close && axis == Axis::Horizontal)
    close->put(axis, own.size().x - panelEdge - look.line, look.line);
  else if (close)
    close->put(axis, panelEdge, look.line);
  if (title && axis == Axis::Horizontal)
    title->put(axis, panelEdge, own.size().x - 2 * panelEdge - (close ? look.line + look.gap : 0));
  else if (title)
    title->put(axis, panelEdge, look.line);
  for (auto& item : items) {
    item.show(Axis::Horizontal);
    if (axis == Axis::Vertical) item.show(axis);
  }
}

// One with a scale keeps its upper left corner.
void PlainLayout::Item::show(Axis axis) const {
  bool across = axis == Axis::Horizontal;
  float size = across ? width : height;
  rect->put(axis, across ? x : y, size);
  if (scale == 0) return;
  rect->node().setScale(Vector3::one * scale);
  auto pos = rect->anchoredPos();
  along(axis, pos) += (1 - scale) * size * (across ? -rect->pivot().x : 1 - rect->pivot().y);
  rect->setAnchoredPos(pos);
}

// The width of the widest part that must stay in one line: a word, or all of a line where the text doesn't wrap.
static float widestPart(const TextLayout& text, bool wraps) {
  float widest = 0, x = 0;
  for (auto& cell : text.cells()) {
    x += cell.width;
    if (!cell.space) widest = std::max(widest, x);
    if (cell.end == TextLayout::Cell::EndsLine || (wraps && cell.end == TextLayout::Cell::MayEndLine)) x = 0;
  }
  return widest;
}

void PlainLine::place(Axis axis) {
  constexpr float least = 0.6f, step = 0.05f;
  auto label = node().get<PlainLabel>();
  // One that wraps needs to know its height.
  if (!label || label->text().isEmpty() || (axis == Axis::Vertical) != label->wraps()) return;
  if (letters == 0) letters = label->size();
  auto room = Rect::of(node()).size();
  auto& text = label->layout();
  float scale = label->size() / letters;
  float share = std::min(1.f, 0.99f * room.x * scale / std::max(1.f, widestPart(text, label->wraps())));
  auto height = [&] { return TextLayout::sizeOf(text.lines(room.x * scale / share)).y * share / scale; };
  while (label->wraps() && share > least && height() > room.y) share -= step;
  label->setSize(letters * std::max(share, least));
}

// A form that is laid by hand, for its size. One that is greedy has all of the room.
static void fitByHand(Node& panel, const Vector2& room) {
  auto& rect = Rect::of(panel);
  auto size = panel.get<LayoutSize>();
  auto least = size ? Vector2(size->minSize(Axis::Horizontal), size->minSize(Axis::Vertical)) : rect.size();
  if (!(least.x > 0) || !(least.y > 0)) return;
  float scale = std::min({look.window, room.x / least.x, room.y / least.y});
  panel.setScale(Vector3::one * scale);
  if (size) rect.setSize(room / scale);
}

namespace {
struct Form {
  Vector2 size;
  float body;  // the scale of what stands between tabs and buttons
};
constexpr float smallBody = 1 / look.window;
}  // namespace

// What doesn't fit is shown smaller between tabs and buttons, as Look has it. Then its lists get lower, and at last it
// scrolls.
static Form formIn(const Vector2& room, PlainLayout& panel) {
  auto with = [&](float body, bool isTight) {
    panel.scaleBody(body);
    panel.tighten(isTight);
    return Form{panel.sizeIn(room, body == 1), body};
  };
  auto form = with(1, false);
  if (form.size.y > room.y) form = with(smallBody, false);
  if (form.size.y > room.y) form = with(smallBody, true);
  return form;
}

void PlainWindow::place(Axis axis) {
  if (axis == Axis::Vertical || node().childCount() == 0) return;
  auto& panel = node().child(0);
  auto layout = panel.get<PlainLayout>();
  auto room = Rect::of(node()).size() - Vector2(2 * look.margin, 2 * look.margin + look.strip);
  if (!(room.x > 0) || !(room.y > 0)) return;
  auto& rect = Rect::of(panel);
  rect.setAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  rect.setPivot({0.5f, 0.5f});
  rect.setAnchoredPos({0, -look.strip / 2});
  if (!layout) return fitByHand(panel, room);
  panel.setScale(Vector3::one * look.window);
  room /= look.window;
  auto show = [&](const Form& form) {
    Vector2 size{form.size.x, std::min(form.size.y, room.y)};
    bool wasSmall = std::ranges::any_of(panel.children(), [](auto* part) { return part->scale().x == smallBody; });
    bool isNew = wasSmall != (form.body == smallBody) || !rect.size().Equals(size);
    rect.setSize(size);
    return isNew;
  };
  // Texts within groups only know their height once they are placed, so a new form may be a wrong one.
  auto settle = [&] {
    auto form = formIn(room, *layout);
    for (int looks = 3; show(form) && looks > 0; --looks) {
      rebuildNow(rect);
      form = formIn(room, *layout);
    }
    return form;
  };
  if (settle().size.y <= room.y + 1 || !layout->scrollBody()) return;
  rebuildNow(rect);
  settle();
}

}  // namespace engine
