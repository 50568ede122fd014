/*
 * Follows links in labels and prepares the text that contains them. A click on a link passes its
 * id and text to follow, which shows a character or, if guilds are unlocked, a page of the guild
 * window. Of the helpers, onlyLinks strips other tags from typed text, and convertLink turns the
 * short link tags into coloured markup.
 */
#include "Kelvo/ui/mainscreen/TextLinkHandler.h"

#include <algorithm>

#include "engine/ui/Label.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/screens/guild/GuildWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/WindowManager.h"

namespace Kelvo {

namespace {

// Returns null if there is no window or it has another class, so callers have to check.
Live<GuildWindow> guildWindow(bool open) {
  auto& type = getComponentClass("GuildWindow");
  auto window = open ? WindowManager::open(type, false, {}, {}) : WindowManager::get(type, true, {});
  return dynamic_cast<GuildWindow*>(window.get());
}

void showGuild(const Text& name) {
  if (auto window = guildWindow(true)) window->showGuildByName(name, {});
}

// Opens a page of the player's own guild.
template <void (GuildWindow::*show)(uint64_t guildId)>
void showOwnGuild(const Text&) {
  if (auto window = guildWindow(false)) (*window.*show)(0);
}

struct GuildLink {
  std::string_view id;
  void (*follow)(const Text& text);
};
constexpr GuildLink guildLinks[] = {
    {"guild", showGuild},
    {"raid", showOwnGuild<&GuildWindow::showGuildRaid>},
    {"castle", showOwnGuild<&GuildWindow::showGuildCastleBattle>},
    {"guildexpdungeon", showOwnGuild<&GuildWindow::showGuildExpDungeon>},
};

// An id that is neither "chr" nor in guildLinks does nothing.
void follow(const Text& id, const Text& text) {
  if (id == "chr") MainUI::showOtherChrInfoByName(text);
  for (auto& link : guildLinks) {
    if (id != link.id) continue;
    if (!ContentsLockManager::isLocked(ContentLockType::Guild)) link.follow(text);
  }
}

}  // namespace

void TextLinkHandler::onPointerUp(PointerEvent& event) {
  auto label = node().get<Label>();
  // After the pointer has left the label, hovers_ is false, and a release follows no link.
  auto found = label && hovers_ ? label->linkAt(event.pos) : nullptr;
  event.used = bool(found);
  if (!found || !event.click) return;  // scrolling ends with a release, too
  auto link = *found;                  // a copy, since the opened window may change the text
  follow(link.id, link.text);
}

namespace TextLinkHandlerHelper {

namespace {

void replaceAll(std::string& text, const std::string& from, const std::string& to) {
  // Goes on behind the inserted text, so `to` may contain `from`. An empty `from` would never end.
  for (auto at = text.find(from); at != text.npos; at = text.find(from, at + to.size()))
    text.replace(at, from.size(), to);
}

}  // namespace

void addTextLinkHandler(Label& label) { label.node().add<TextLinkHandler>(); }

void setLinkText(Label& label, const Text& linkId, const Text& linkText) {
  label.setText(format("<link={0}>{1}</link>", linkId, linkText));
}

// These ids are also the tags that onlyLinks() keeps, so a new row lets players type that tag.
constexpr std::pair<std::string_view, std::string_view> colours[] = {
    {"chr", "0099cc"},  {"raid", "4479ff"},   {"guild", "4479ff"},
    {"item", "44ff83"}, {"castle", "4479ff"}, {"guildexpdungeon", "4479ff"},
};

// Searches from the end: removing a tag may join the text around it into a new one, which begins earlier and is found
// next.
Text onlyLinks(const Text& typed) {
  auto text = typed.str();
  // At 0 the search must stop, since open - 1 would wrap around and start from the end again.
  for (auto open = text.rfind('<'); open != text.npos; open = open ? text.rfind('<', open - 1) : text.npos) {
    auto close = text.find('>', open);
    if (close == text.npos) continue;
    std::string_view tag(text.data() + open + 1, close - open - 1);
    if (tag.starts_with('/')) tag.remove_prefix(1);
    // A letter must follow the bracket or its slash, so "a < b > c" stays as it is.
    bool isTag = !tag.empty() && isalpha((unsigned char)tag[0]);
    // The whole tag must equal an id, so a link tag with attributes is removed as well.
    if (isTag &&
        std::ranges::find(colours, tag, &std::pair<std::string_view, std::string_view>::first) == std::end(colours))
      text.erase(open, close - open + 1);
  }
  return text;
}

Text convertLink(const Text& fmt, const Text& param) {
  auto text = fmt.str();
  for (auto& [id, colour] : colours) {
    // The closing bracket is part of the search, so "guild" doesn't match the beginning of
    // "guildexpdungeon".
    replaceAll(text, format("<{0}>", id), format("<color=#{0}><u><link={1}>", colour, id));
    replaceAll(text, format("</{0}>", id), "</link></u></color>");
  }
  auto at = text.find('@');
  // Exactly one "@" marks a reference: "Menu@Title" looks up "Title" in "Menu". With none, with
  // two, or with an unknown key, the converted text itself is returned.
  if (at == text.npos || text.find('@', at + 1) != text.npos) return text;
  auto found = LocalStringMgr::getString(text.substr(0, at), text.substr(at + 1), true);
  if (found.isEmpty()) return text;
  return found.view().find("{0}") == std::string::npos ? found : Text(format(found, param));
}

}  // namespace TextLinkHandlerHelper

}  // namespace Kelvo
