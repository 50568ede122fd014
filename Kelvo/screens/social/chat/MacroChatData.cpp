/*
 * Loads, splits, joins and stores the chat macros of one character and language. ensureLoaded
 * compares the remembered team id and language with the current ones and reads again if either
 * differs. A stored text without the header is replaced by the default macros, which are saved at
 * once.
 */
#include "Kelvo/screens/social/chat/MacroChatData.h"

#include <ranges>

#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/core/data/LocalData.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/Session.h"

namespace Kelvo {

static constexpr auto Header = "MACRO";
static constexpr auto savedName = "MacroChatWidget";

static List<Text> split(const Text& text, char separator) {
  List<Text> parts = empty;
  for (auto part : std::views::split(text.view(), separator)) parts.add(std::string_view(part.begin(), part.end()));
  return parts;
}

void MacroChatData::ensureLoaded() {
  if (loadedTeamId_ != Session::teamId() || loadedLang_ != LocalData::CurNation()) deserialize();
}

void MacroChatData::deserialize() {
  loadedTeamId_ = Session::teamId();
  loadedLang_ = LocalData::CurNation();
  macros = split(ClientSaveData::HeroDependency::Get(loadedTeamId_, savedName, toText(loadedLang_)), ',');
  macros.removeIf(&Text::isEmpty);
  // The header tells a list that the player has emptied, stored as "MACRO" alone, from nothing
  // stored at all. Only the latter brings the defaults back.
  if (macros.isEmpty() || macros.first() != Header) return makeDefault();
  macros.removeAt(0);
}

void MacroChatData::makeDefault() {
  macros = split(LocalStringMgr::getString("chatmacros", "default"), ';');
  saveCurrent();
}

Text MacroChatData::serialize() const {
  std::string text = Header;
  for (auto& macro : macros) text.append(",").append(macro);
  return text;
}

void MacroChatData::saveCurrent() const {
  ClientSaveData::HeroDependency::Set(Session::teamId(), savedName, serialize(), toText(LocalData::CurNation()));
}

}  // namespace Kelvo
