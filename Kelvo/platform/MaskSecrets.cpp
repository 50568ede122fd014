#include "Kelvo/platform/MaskSecrets.h"

#include <algorithm>

#include "Kelvo/login/LoginModule.h"
#include "Kelvo/platform/NotificationSystem.h"

namespace Kelvo {

namespace {

constexpr std::string_view mask = "***";

bool isWord(char c) { return isalnum((unsigned char)c) || c == '_' || c == '-'; }

bool isSecret(std::string_view name) {
  auto small = lower(name);
  return small.find("coupon") != small.npos ||
         std::ranges::any_of(std::initializer_list<std::string_view>{"key", "token", "otp", "password", "secret",
                                                                     "deviceid", "accountid"},
                             [&](auto end) { return small.ends_with(end); });
}

struct Span {
  size_t begin = 0, end = 0;
};

// Returns the name before a colon or an equals sign, without its quotes, which may be escaped.
std::string_view nameBefore(std::string_view text, size_t at) {
  while (at > 0 && std::string_view(" \"'\\").find(text[at - 1]) != text.npos) --at;
  auto end = at;
  while (at > 0 && isWord(text[at - 1])) --at;
  return text.substr(at, end - at);
}

// Returns the position of the closing bracket. Ignores brackets in quotes.
size_t endOfList(std::string_view text, size_t at) {
  int depth = 0;
  bool isQuoted = false;
  for (; at < text.size(); ++at) {
    char c = text[at];
    if (c == '\\')
      ++at;
    else if (c == '"')
      isQuoted = !isQuoted;
    else if (!isQuoted && (c == '[' || c == '{'))
      ++depth;
    else if (!isQuoted && (c == ']' || c == '}') && --depth == 0)
      return at;
  }
  return text.size();
}

// Returns the value after the sign: the text in quotes or brackets, or else a word.
Span valueAfter(std::string_view text, size_t at) {
  at = std::min(text.find_first_not_of(' ', at + 1), text.size());
  bool escaped = at < text.size() && text[at] == '\\';
  at += escaped;
  if (at < text.size() && (text[at] == '[' || text[at] == '{')) return {at + 1, endOfList(text, at)};
  char quote = at < text.size() && (text[at] == '"' || text[at] == '\'') ? text[at] : 0;
  if (!quote) return {at, std::min(text.find_first_of(" \t\r\n,;&\"'\\)]}", at), text.size())};
  auto end = ++at;
  while (end < text.size() && text[end] != quote && !(escaped && text[end] == '\\')) end += text[end] == '\\' ? 2 : 1;
  return {at, std::min(end, text.size())};
}

// Returns the secret that the character at this position introduces, if any. `noQueryBefore` is the end of a word
// without a query, which needn't be searched again: broken text may contain thousands of question marks.
Span secretAt(std::string_view text, size_t at, size_t& noQueryBefore) {
  auto endOfAddress = [&] { return std::min(text.find_first_of(" \t\r\n\"'<>", at), text.size()); };
  switch (text[at]) {
    case ':':
    case '=':
      return isSecret(nameBefore(text, at)) ? valueAfter(text, at) : Span();
    case '?':  // "shop.html?user=7"
      if (at < noQueryBefore) return {};
      if (auto end = endOfAddress(); text.substr(at, end - at).find('=') != text.npos) return {at + 1, end};
      noQueryBefore = endOfAddress();
      return {};
    case '/':  // "coupon/X7F2"
      if (lower(nameBefore(text, at)).find("coupon") != std::string::npos) return {at + 1, endOfAddress()};
      return {};
    default:
      return {};
  }
}

void hide(std::string& text, const Secret<Text>& secret) {
  constexpr int shortest = 6;  // a shorter text may occur by chance
  auto& word = secret.reveal().str();
  if (word.size() < shortest) return;
  for (size_t at = 0; (at = text.find(word, at)) != text.npos; at += mask.size()) text.replace(at, word.size(), mask);
}

}  // namespace

std::string maskSecrets(std::string_view text) {
  std::string masked;
  size_t taken = 0, noQueryBefore = 0;
  for (size_t at = 0; at < text.size(); ++at) {
    auto secret = secretAt(text, at, noQueryBefore);
    if (secret.begin >= secret.end) continue;
    masked.append(text.substr(taken, secret.begin - taken)).append(mask);
    taken = secret.end;
    at = secret.end - 1;
  }
  masked.append(text.substr(taken));

  hide(masked, GameClient::deviceId());
  if (auto push = NotificationSystem::Instance) hide(masked, push->curPushToken());
  if (auto account = LoginModule::Instance ? LoginModule::Instance->platformSvr() : nullptr) {
    hide(masked, account->accountId);
    hide(masked, account->idToken);
  }
  return masked;
}

}  // namespace Kelvo
