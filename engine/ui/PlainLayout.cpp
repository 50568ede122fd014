#include "engine/ui/PlainLayout.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "engine/ui/Pen.h"
#include "engine/ui/Plain.h"
#include "engine/ui/PlainControls.h"
#include "engine/ui/PlainShade.h"
#include "engine/ui/ScrollView.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/base/Text.h"

namespace engine {

RECORDS(PlainLayout, PlainLine)

namespace {

// Returns the width of a label at its original text size, before a PlainLine reduced it.
float widthOf(const PlainLabel& label) {
  auto line = label.node().get<PlainLine>();
  return label.preferredWidth() * (line && line->letters > 0 ? line->letters / label.size() : 1);
}

// Returns the width of the longest text in the node, plus margins.
float textWidth(const Node& node) {
  float width = 0;
  for (auto& label : node.getBelow<PlainLabel>(false)) width = std::max(width, widthOf(*label));
  return width + 2 * look.margin;
}

// Returns the minimum width of a button: its caption in the centre, and room for its other texts at one side.
float minButtonWidth(const Node& node) {
  float caption = 0, others = 0;
  for (auto& label : node.getBelow<PlainLabel>(false)) {
    float width = widthOf(*label);
    others += std::min(width, caption);
    caption = std::max(width, caption);
  }
  return caption + 2 * std::max(look.margin, others > 0 ? others + 1.5f * look.gap : 0);
}

// Returns the size of an image in a row, which keeps its proportions.
Vector2 iconSize(const Rect& rect) {
  auto image = rect.node().get<Image>();
  auto sprite = image ? image->sprite() : nullptr;
  if (!sprite || sprite->shape().height <= 0) return Vector2::one * look.icon;
  return {std::clamp(look.icon * sprite->shape().width / sprite->shape().height, look.icon / 2, 2 * look.icon),
          look.icon};
}

}  // namespace

float PlainLayout::preferredSizeOf(const Rect& rect, Axis axis) const {
  auto request = requestedSize(rect, axis);
  if (request.isRequested) return request.preferred;
  return along(axis, initialSizes_.try_emplace(rect.node().instanceId(), rect.size()).first->second);
}

// Returns whether the node requests a share of the remaining height, as lists do.
static bool wantsRemainingHeight(const Node& node) {
  auto size = node.get<LayoutSize>();
  return size && size->flexibleSize(Axis::Vertical) > 0;
}

PlainLayout::Kind PlainLayout::kindOf(const Rect& rect) {
  auto& node = rect.node();
  if (node.get<ScrollView>() || wantsRemainingHeight(node)) return List;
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

// A card has neither lists nor tabs.
bool PlainLayout::isCard() const {
  return !hasList() && std::ranges::none_of(node().children(), [this](auto* child) {
    auto* rect = child->rect();
    return rect && close != *rect && kindOf(*rect) == Tab;
  });
}

static constexpr float maxTabWidth = 200;

std::vector<PlainLayout::Item> PlainLayout::items() const {
  std::vector<Item> items;
  for (auto* child : node().children()) {
    auto* rect = child->rect();
    if (!child->active() || !child->isAlive() || !rect || !rect->anchorMin().Equals(rect->anchorMax())) continue;
    if (title == *rect || close == *rect) continue;
    auto below = child->children();
    if (child->hasLayout() && !child->get<PlainLayout>() && !child->get<PlainLabel>() &&
        std::none_of(below.begin(), below.end(), [](auto* node) { return node->active(); }))
      continue;  // empty until code adds children
    auto kind = kindOf(*rect);
    float width = kind == Icon ? iconSize(*rect).x : preferredSizeOf(*rect, Axis::Horizontal);
    switch (kind) {
      case Tab:
        items.push_back({rect, kind, std::max(textWidth(*child), 100.f), isWindow() ? maxTabWidth : INFINITY,
                         minButtonWidth(*child)});
        break;
      case Icon:
        items.push_back({rect, kind, width, width});
        break;
      case Words:  // in a row, it gets the remaining width and may have several lines
        items.push_back({rect, kind, isWindow() ? std::max(width, look.column / 2) : look.column / 2, INFINITY});
        break;
      case Number:  // in a window, it also contains its caption at the left
        for (auto& name : child->getBelow<PlainLabel>(false))
          if (&name->node() != child) width += name->preferredWidth() + look.margin;
        items.push_back(
            {rect, kind, isWindow() ? std::max(width, look.column / 2) : width, isWindow() ? INFINITY : width});
        break;
      case Press: {
        auto size = child->get<LayoutSize>();
        float least = std::max({textWidth(*child), 120.f, size ? size->minSize(Axis::Horizontal) : 0});
        items.push_back({rect, kind, least, isWindow() ? std::max(least, 220.f) : least, minButtonWidth(*child)});
        break;
      }
      case Mark:  // invisible
        break;
      case View:
        items.push_back({rect, kind, look.column, INFINITY});
        break;
      default:
        items.push_back({rect, kind, std::max(width, look.column), INFINITY});
    }
  }
  // A window keeps the order of its fields, while a row is sorted by kind.
  std::stable_sort(items.begin(), items.end(), [&](auto& a, auto& b) {
    auto place = [&](Kind kind) { return isWindow() && kind < List && kind != Tab ? View : kind; };
    return std::pair(place(a.kind), main == *a.rect) < std::pair(place(b.kind), main == *b.rect);
  });
  return items;
}

// Distributes buttons or tabs evenly over as few lines as possible, and reduces their width if that saves a line.
// Returns the width at which the next line ends.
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
  int count = lines(width, &Item::minWidth);
  if (int tight = lines(width, &Item::tightWidth); tight < count) {
    for (auto& item : run) item.minWidth = item.tightWidth;
    count = tight;
  }
  constexpr float step = 10;
  float end = width;
  while (end > step && lines(end - step, &Item::minWidth) == count) end -= step;
  return end;
}

// Arranges items in lines from left to right. Returns the position of the lower edge.
float PlainLayout::flow(std::span<Item> items, float left, float top, float width) const {
  bool columns = isWindow();  // in a window, controls don't share a line with texts
  auto standsAlone = [](auto& item) { return item.kind == Control || item.kind == View; };
  auto areApart = [&](auto& first, auto& next) {
    if (standsAlone(first) && next.kind == Press) return true;
    if (columns) return standsAlone(first) != standsAlone(next) || (first.kind == Tab) != (next.kind == Tab);
    return (first.kind == View || next.kind == View) && !(standsAlone(first) && standsAlone(next));
  };
  float y = top;
  for (size_t first = 0, end; first < items.size(); first = end) {
    // A wider gap separates a number from the caption of the next one.
    float gap = columns && items[first].kind < Control && items[first].kind != Tab ? 3 * look.gap : look.gap;
    float used = -gap, lineEnd = breakAt(items.subspan(first), width);
    for (end = first; end < items.size(); ++end) {
      float least = std::min(items[end].minWidth, width);
      if (end > first && (areApart(items[first], items[end]) || used + gap + least > lineEnd)) break;
      used += gap + least;
    }
    auto line = items.subspan(first, end - first);
    // Distributes the remaining width among the items that can grow.
    float spare = width - used;
    for (auto& item : line) item.width = std::min(item.minWidth, width);
    for (bool more = true; more && spare > 0.5f;) {
      auto takes = [](auto& item) { return item.width < item.maxWidth; };
      auto count = std::count_if(line.begin(), line.end(), takes);
      more = false;
      float share = spare / float(count);
      for (auto& item : line) {
        if (!takes(item)) continue;
        float gets = std::min(share, item.maxWidth - item.width);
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
      item.rect->put(Axis::Horizontal, item.x, item.width);  // the height of a text depends on its width
      item.height =
          item.kind == Icon ? iconSize(*item.rect).y : std::max(preferredSizeOf(*item.rect, Axis::Vertical), look.line);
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

// Returns the required height. Lists grow to fill `height`.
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
    for (auto& item : body)  // the last line of groups gets the remaining height
      if (item.y == body.back().y && (item.kind == Control || item.kind == View))
        item.height = std::max(item.height, (height - below - item.y) / body_);
  float start = std::max(end, isCard ? 0 : height - below) + apart;
  for (auto& item : footer) item.y += start;
  if (!isCard) spread(footer, margin, inner);
  return end + below;
}

// Places the main button in the lower right corner, near the thumb, and the others from the left.
void PlainLayout::spread(std::span<Item> footer, float left, float width) const {
  float end = left, before = 0;
  for (auto& item : footer) {
    if (item.x < before) end = left;  // next line
    before = item.x;
    item.x = main == *item.rect ? left + width - item.width : end;
    end = item.x + item.width + look.gap;
  }
}

// Returns the minimum height of a list, whose width must already be set.
float PlainLayout::minListHeight(const Item& list) const {
  float least = isTight_ ? 96 : 160;
  auto& node = list.rect->node();
  auto size = node.get<LayoutSize>();
  float requested = size ? size->minSize(Axis::Vertical) : 0;
  return std::max({least, requested, node.get<PlainLayout>() ? preferredSizeOf(*list.rect, Axis::Vertical) : 0});
}

static constexpr float minListWidth = 0.85f * look.column;  // minimum width of a list

// Arrangement of the lists of a group: in columns, below the other items or beside them.
struct PlainLayout::ListArrangement {
  float beside = 0;  // fraction of the width for the other items, if they are beside the lists
  int columns = 1;
  float width = 0, others = 0;  // width of a list; height of the other items, if they are above the lists
  std::vector<float> rows;      // minimum height of each row
  float minHeight = 0, needed = INFINITY, score = 0;  // minimum height of the lists, and of all items
};

PlainLayout::ListArrangement PlainLayout::arrangementFor(std::span<Item> body, std::span<Item> lists,
                                                         const Vector2& room) const {
  auto isBetter = [&](const ListArrangement& one, const ListArrangement& other) {
    bool fits = one.needed <= room.y, otherFits = other.needed <= room.y;
    return fits != otherFits ? fits : fits ? one.score > other.score : one.needed < other.needed;
  };
  float extra = 0;
  for (auto& list : lists) extra = std::max(extra, list.extraHeight);
  float widest = look.column;
  for (auto& item : body) widest = std::max(widest, item.minWidth);
  float tight = std::min(1 / 2.f, (widest + look.gap) / (room.x + look.gap));
  bool staysAbove = body.empty() || (body.size() == 1 && body[0].kind == Words);  // a heading stays above the lists
  ListArrangement best;
  for (float beside : {0.f, 1 / 2.f, tight, 2 / 3.f}) {
    // Tries the minimum width of the others only if half of the width was better than none.
    if (beside == tight && best.beside != 1 / 2.f) continue;
    float otherWidth = beside > 0 ? (room.x + look.gap) * beside - look.gap : room.x;
    float width = room.x - (beside > 0 ? otherWidth + look.gap : 0);
    if (beside > 0 && (staysAbove || width < minListWidth || room.x < 2 * look.column + look.gap)) break;
    float height = body.empty() ? 0 : flow(body, 0, 0, otherWidth);
    ListArrangement here;
    for (int columns = 1; columns <= int(lists.size()); ++columns) {
      ListArrangement next{beside, columns, (width + look.gap) / float(columns) - look.gap};
      if (columns > 1 && next.width < minListWidth) break;
      if (beside == 0 && !body.empty()) next.others = height + look.gap;
      for (size_t i = 0; i < lists.size(); ++i) {
        lists[i].rect->put(Axis::Horizontal, 0, next.width);
        if (i % columns == 0) next.rows.push_back(0);
        next.rows.back() = std::max(next.rows.back(), minListHeight(lists[i]));
      }
      next.minHeight = -look.gap;
      for (float& row : next.rows) next.minHeight += (row += extra / float(next.rows.size())) + look.gap;
      next.needed = std::max(next.others + next.minHeight, beside > 0 ? height : 0);
      // Nearly square lists show the most.
      next.score = std::min(next.width, (room.y - next.others) / float(next.rows.size()));
      if (isBetter(next, here)) here = std::move(next);
    }
    // Height counts more than width, since lists scroll vertically.
    here.score = width * std::pow(std::max(0.f, room.y - here.others), 1.5f);
    if (beside == 0 || isBetter(here, best)) best = std::move(here);
  }
  return best;
}

// Gives the lists all the remaining space, in columns if it is wide. The other items are placed above them, or beside
// them if that shows more of the lists. Returns the position of the lower edge.
float PlainLayout::arrangeLists(std::span<Item> body, std::span<Item> lists, const Box& room) const {
  auto arrangement = arrangementFor(body, lists, room.size());
  float height = std::max(arrangement.minHeight, room.height - arrangement.others);
  float spare = (height - arrangement.minHeight) / float(arrangement.rows.size());
  auto& first = lists.front().rect->node();
  // Groups keep their order among the other items, and so do lists within a group.
  bool isGroup = bool(first.get<PlainLayout>());
  bool comesFirst = body.empty() || (!isGroup && isWindow()) || first.index() < body.front().rect->node().index();
  Vector2 list(room.x, room.y), other = list;
  float others = (room.width + look.gap) * arrangement.beside;
  if (arrangement.beside > 0 && comesFirst)
    other.x += room.width + look.gap - others;
  else if (arrangement.beside > 0)
    list.x += others;
  else if (comesFirst && isGroup)
    other.y += height + look.gap;
  else
    list.y += arrangement.others;
  float end = flow(body, other.x, other.y, arrangement.beside > 0 ? others - look.gap : room.width);
  // Lists in a single row may request different shares of its width.
  auto shareOf = [](const Item& item) {
    auto size = item.rect->node().get<LayoutSize>();
    float share = size ? size->flexibleSize(Axis::Horizontal) : 0;
    return share > 0 ? share : 1;
  };
  float shares = 0, whole = (arrangement.width + look.gap) * float(arrangement.columns), x = 0;
  for (auto& item : lists) shares += shareOf(item);
  auto widthOf = [&](const Item& item) { return whole * shareOf(item) / shares - look.gap; };
  bool isUneven = arrangement.columns == int(lists.size()) &&
                  std::ranges::all_of(lists, [&](auto& item) { return widthOf(item) >= minListWidth; });
  for (size_t i = 0; i < lists.size(); ++i) {
    auto& item = lists[i];
    size_t row = i / arrangement.columns, column = i % arrangement.columns;
    if (i > 0 && column == 0) list.y += arrangement.rows[row - 1] + spare + look.gap;
    if (column == 0) x = list.x;
    item.x = x;
    item.width = isUneven ? widthOf(item) : arrangement.width;
    x += item.width + look.gap;
    item.y = list.y;
    item.height = arrangement.rows[row] + spare;
    item.rect->put(Axis::Horizontal, item.x, item.width);
  }
  return std::max(body.empty() ? 0 : end, lists.back().y + lists.back().height);
}

// A row consists of images, texts below each other, numbers below each other, and buttons.
bool PlainLayout::isRow(std::span<const Item> items) const {
  auto count = [&](Kind kind) {
    return std::count_if(items.begin(), items.end(), [&](auto& i) { return i.kind == kind; });
  };
  bool isChoice = count(Words) == 1 && count(Icon) + count(Number) == 0;  // a name with buttons for its options
  return !isWindow() && !items.empty() && count(Press) <= (isChoice ? 3 : 2) && count(Words) <= 3 &&
         count(Words) + count(Number) > 0 && count(Control) + count(View) + count(List) + count(Tab) == 0;
}

float PlainLayout::arrangeRow(std::vector<Item>& items, float width, float height) const {
  constexpr float pitch = 1.3f;  // line height relative to the text size
  float inner = width - 2 * look.gap, icons = 0, numbers = 0, allNumbers = 0, presses = 0;
  float tallest = pitch * look.normal;
  int words = 0, figures = 0;
  for (auto& item : items) {
    item.width = std::min(item.minWidth, inner);
    if (item.kind == Icon) icons += item.width + look.gap, tallest = std::max(tallest, look.icon);
    if (item.kind == Number) {
      numbers = std::max(numbers, item.width + look.gap);
      allNumbers += item.width + look.gap;
      ++figures;
    }
    if (item.kind == Press) {
      presses += (item.width = std::min(item.width, textWidth(item.rect->node()))) + look.gap;
      tallest = std::max(tallest, look.line);
    }
    words += item.kind == Words;
  }
  // Several numbers fit beside a single name. A text without numbers may need two lines.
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
        height = std::max(height, page->preferredSize(axis));  // a page that covers the other items
    }
    return height;
  }
  float sum = 2 * look.gap;
  for (auto& item : items) sum += std::min(item.minWidth, look.column) + look.gap;
  return std::clamp(sum - look.gap, look.line, look.column);
}

// Returns the height that a list should get in addition to its minimum, by default.
static float extraHeightOf(const Node& node) {
  constexpr float extra = 100;
  if (!node.active()) return 0;
  if (auto scroll = node.get<ScrollView>()) {
    auto page = scroll->content ? scroll->content->node().get<PlainLayout>() : nullptr;
    // A page should be entirely visible.
    return page && page->isPage ? std::max(extra, scroll->content->size().y) : extra;
  }
  float request = 0;
  if (node.get<PlainLayout>())
    for (auto* child : node.children()) request = std::max(request, extraHeightOf(*child));
  return request;
}

Vector2 PlainLayout::sizeIn(const Vector2& room, bool isGenerous) {
  auto items = this->items();
  if (!isCard()) {
    if (isGenerous)
      for (auto& item : items) item.extraHeight = extraHeightOf(item.rect->node());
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
  page.initialSizes_ = initialSizes_;
  content.add<FitContent>().setFit(Axis::Vertical, Fit::Preferred);
  return true;
}

void PlainLayout::fit(Axis axis) {
  auto parent = node().parent();
  auto& rect = Rect::of(node());
  if (!rect.anchorMin().Equals(rect.anchorMax())) return;
  if (parent && parent->hasLayout()) {
    // The parent sets the size if it has a layout other than FitContent. Nodes with a custom initial size keep that.
    auto parts = parent->components();
    bool places = std::any_of(parts.begin(), parts.end(),
                              [](auto* part) { return part->type().isLayout && !dynamic_cast<FitContent*>(part); });
    auto made = initialSizes_.try_emplace(node().instanceId(), rect.size()).first->second;
    if (places || !made.Equals({look.column, look.line})) return;
  }
  auto scroll = parent ? parent->getAbove<ScrollView>() : nullptr;
  if (axis == Axis::Horizontal && scroll && scroll->content == parent->rect())
    rect.put(axis, 0, parent->rect()->size().x);
  else
    rect.setSize(axis, preferredSize(axis));
}

// Reduces the text size if a row is too low or too narrow for its texts. `need` is the required height relative to the
// actual one. Texts only grow again if there is clearly enough room, since the layout would never settle otherwise.
void PlainLayout::fitTexts(std::span<const Item> items, float need) const {
  constexpr float least = 12, sure = 0.6f;
  bool row = isRow(items);
  auto texts = std::count_if(items.begin(), items.end(), [](auto& item) { return item.kind == Words; });
  for (auto& item : items) {
    auto label = item.kind == Words ? item.rect->node().get<PlainLabel>() : nullptr;
    if (!label || label->size() > look.normal) continue;
    if (row && texts > 1) {  // each text gets one line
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
  // A text that is too high is cut off at its end, and the other items stay centred.
  if (!isWindow() && oneLine && over > 1)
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

// Scaled items keep their upper left corner.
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

// Returns the width of the widest part that can't be broken.
static float widestPart(const TextLayout& text) {
  float widest = 0, x = 0;
  for (auto& cell : text.cells()) {
    x += cell.width;
    if (!cell.space) widest = std::max(widest, x);
    if (cell.end == TextLayout::Cell::EndsLine || cell.end == TextLayout::Cell::MayEndLine) x = 0;
  }
  return widest;
}

void PlainLine::place(Axis axis) {
  constexpr float least = 0.6f, step = 0.05f;
  auto label = node().get<PlainLabel>();
  // A text that wraps also needs its height, which is set last.
  if (!label || label->text().isEmpty() || (axis == Axis::Vertical) != label->wraps()) return;
  if (letters == 0) letters = label->size();
  auto room = Rect::of(node()).size();
  auto& text = label->layout();
  float scale = label->size() / letters;
  float widest = label->wraps() ? widestPart(text) : label->preferredWidth();
  float share = std::min(1.f, 0.99f * room.x * scale / std::max(1.f, widest));
  auto height = [&] { return TextLayout::sizeOf(text.lines(room.x * scale / share)).y * share / scale; };
  while (label->wraps() && share > least && height() > room.y) share -= step;
  label->setSize(letters * std::max(share, least));
  label->setShortens(share < least);  // smaller letters couldn't be read
}

// Scales a panel whose children are placed by hand, so that its size fits into the room. If it has a LayoutSize, it
// also gets all of the room.
static void fitFixedLayout(Node& panel, const Vector2& room) {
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
  float body;  // scale of the content between tabs and buttons
};
constexpr float smallBody = 1 / look.window;
}  // namespace

// If the content is too high, the part between tabs and buttons loses the enlargement of `look.window`, then its lists
// shrink. If it still doesn't fit, the caller makes it scroll.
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

static void placePanel(Node& panel, Vector2 room) {
  auto layout = panel.get<PlainLayout>();
  auto& rect = Rect::of(panel);
  rect.setAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  rect.setPivot({0.5f, 0.5f});
  rect.setAnchoredPos({0, -look.strip / 2});
  if (!layout) return fitFixedLayout(panel, room);
  panel.setScale(Vector3::one * look.window);
  room /= look.window;
  auto show = [&](const Form& form) {
    Vector2 size{form.size.x, std::min(form.size.y, room.y)};
    bool wasSmall = std::ranges::any_of(panel.children(), [](auto* part) { return part->scale().x == smallBody; });
    bool isNew = wasSmall != (form.body == smallBody) || !rect.size().Equals(size);
    rect.setSize(size);
    return isNew;
  };
  // The height of texts in groups is only known after a layout update, so a changed form must be checked again.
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

void PlainWindow::place(Axis axis) {
  if (axis == Axis::Vertical || node().childCount() == 0) return;
  auto room = Rect::of(node()).size() - Vector2(2 * look.margin, 2 * look.margin + look.strip);
  if (!(room.x > 0) || !(room.y > 0)) return;
  auto& panel = node().child(0);
  placePanel(panel, room);
  // A panel that fills the room would only leave a thin frame of the world visible. Hiding that, too, saves drawing the
  // world.
  auto size = Rect::of(panel).size() * panel.scale().x;
  if (auto shade = node().get<PlainShade>())
    shade->bare.a = size.x > room.x - 1 && size.y > room.y - 1 ? 1 : look.dim.a;
}

void PlainShade::draw(Pen& pen) {
  auto corners = canvas()->root().node().rect()->worldCorners();  // clockwise from the lower left one
  Vector2 low = node().toLocal(corners[0]), high = node().toLocal(corners[2]);
  pen.box({low.x, low.y, high.x - low.x, high.y - low.y}, colour * bare);
}

}  // namespace engine
