/*
 * Sends requests with account data to the platform's web server and reads its JSON replies. A
 * request collects escaped parameters, and post() starts a routine that checks the address, sends
 * the parameters in the query or as a form, and waits for the answer. The answer fills the record
 * that the caller supplied, which then goes to apiSuccess; failures of the address check, the
 * transfer or the parsing go to networkFail instead. Apart from that, the file builds a signed
 * token that identifies the current account and team.
 */
#include "Kelvo/net/WebPlatformClient.h"

#include <nlohmann/json.hpp>

#include "engine/Settings.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/login/LoginModule.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "Kelvo/net/WebClientExtension.h"
#include "Kelvo/platform/LogWriter.h"
#include "KelvoBattleLib/protocol/JsonSerialize.h"
#include "KelvoBattleLib/protocol/Shields.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/util/Base64.h"
#include "TovakCoreLib/util/Hash.h"
#include "TovakCoreLib/util/Json.h"

namespace Kelvo {

RECORDS(PacketPlatformPrecheck, PacketPlatformLogin, PacketSignInWithApple, PacketCouponResult)

// --- requests

WebPlatformRequest WebPlatformRequest::Build(std::string_view url) {
  WebPlatformRequest request;
  request.callUrl = url;
  return request;
}

WebPlatformRequest WebPlatformRequest::ofAccount(std::string_view url, int accountType, const Secret<Text>& accountId,
                                                 const Secret<Text>& idToken) {
  auto& setting = KelvoBuildSetting::currentSetting();
  bool apple = accountType == int(AccountType::Apple);
  auto request = Build(url);
  request.insertParam("accountType", std::to_string(accountType));
  // The account type decides, not the device: an Apple account sends the iOS name, and every other
  // type the Android one.
  request.insertParam("packageName", apple ? setting.packageName_Ios : setting.packageName_And);
  request.insertParam("accountId", accountId.reveal());
  request.insertParam("idToken", idToken.reveal());
  return request;
}

void WebPlatformRequest::insertParam(const Text& key, const Text& value) {
  auto escaped = urlEscape(value);
  // Writes spaces as in form encoding: "a%20b%20c" becomes "a+b+c". Each round shortens the text,
  // so the loop ends.
  for (size_t at; (at = escaped.find("%20")) != escaped.npos;) escaped.replace(at, 3, "+");
  requestDatas.add(key, escaped);
}

Text WebPlatformRequest::getParameterForGet() const {
  std::string text;
  // Values were escaped by insertParam(), but keys are inserted as they are. The pairs a=1 and b=2
  // give "?a=1&b=2"; without parameters the text is empty and the address stays unchanged.
  for (auto [key, value] : requestDatas) text += (text.empty() ? '?' : '&') + key.str() + '=' + value.str();
  return text;
}

// --- WebPlatformClient

Routine WebPlatformClient::Init() { co_return; }

void WebPlatformClient::post(const WebPlatformRequest& request, bool asParam, Ref<Record> reply,
                             Callback<Record&> apiSuccess, Callback<Text> networkFail) {
  start(DoPost(request, asParam, std::move(reply), std::move(apiSuccess), std::move(networkFail)));
}

// Accepts "127.0.0.1" or "localhost", with an optional port and nothing else: text before an @ would be a user name.
static bool isThisDevice(std::string_view host) {
  for (std::string_view name : {"127.0.0.1", "localhost"})
    if (host.starts_with(name)) {
      // "localhost:80" leaves ":80", which passes, while "localhostile" leaves "ile", which fails
      // because it doesn't start with a colon.
      auto port = host.substr(name.size());
      return port.empty() || (port[0] == ':' && port.find_first_not_of("0123456789", 1) == port.npos);
    }
  return false;
}

// Account data is only sent over HTTPS, to this device, or if the user's settings allow it.
static bool isSafe(std::string_view address) {
  constexpr std::string_view plain = "http://";
  if (address.starts_with("https://") || settings().get("AllowPlainPlatform", 0) == 1) return true;
  if (!address.starts_with(plain)) return false;
  address.remove_prefix(plain.size());
  // The host ends at the first slash: "localhost:80/login" is checked as "localhost:80". Without a
  // slash, find() returns npos and substr() takes all the rest.
  return isThisDevice(address.substr(0, address.find('/')));
}

Routine WebPlatformClient::DoPost(WebPlatformRequest request, bool asParam, Ref<Record> reply,
                                  Callback<Record&> apiSuccess, Callback<Text> networkFail) {
  auto check = VersionCheckModule::Instance;
  // Without a VersionCheckModule the address is empty, which isSafe() refuses unless the setting
  // allows plain addresses.
  auto address = check ? check->platformServerAddr().str() : "";
  // Capturing by reference works across co_await, since parameters and locals live in the
  // coroutine's frame.
  auto fail = [&](const Text& error) {
    if (LogWriter::Instance && !error.isEmpty())
      LogWriter::Instance->sendLog("WebPlatform networkError = " + request.callUrl.str(), error);
    if (networkFail) networkFail(error);
  };
  // This must come before the request is built and started, so that no account data leaves the
  // device for a refused address.
  if (!isSafe(address)) {
    fail("the platform's address isn't safe");
    co_return;
  }
  auto parameters = asParam ? request.getParameterForGet().str() : "";
  auto post = make<HttpRequest>(address + request.callUrl.str() + parameters, "POST");
  List<HttpBody::Field> fields = empty;
  if (!asParam)
    // Values are escaped twice, as the platform expects.
    for (auto [key, value] : request.requestDatas) fields.add({key, value});
  post->body = HttpBody::form(fields);
  co_await WebClientExtension::fetch(post);
  if (!post->error().isEmpty()) {
    fail(post->error());
    co_return;
  }
  try {
    auto json = parseJson(WebClientExtension::readText(*post));
    JsonReader(json).read(*reply);
  } catch (const std::exception&) {  // the message may quote secrets, which must not be logged
    Logger::error("The platform's reply to " + request.callUrl.str() + " can't be read");
    fail("the reply can't be read");
    co_return;
  }
  // Runs outside the try block, or an exception from the callback would be reported as an
  // unreadable reply.
  apiSuccess(*reply);
}

// --- tokens

namespace {

struct JwtHeader : Record {
  // The algorithm named here must match the hmacSha256() call that signs the token.
  Text alg = "HS256", typ = "JWT";
  FIELDS(alg, typ)
};
struct JwtBody : Record {
  int account_type = 0;
  Text account_id = "", user_nid, character_nid;
  FIELDS(account_type, account_id, user_nid, character_nid)
};

}  // namespace

RECORDS(JwtHeader, JwtBody)

Text JsonWebToken::Base64UrlEncode(ByteView bytes) {
  auto text = toBase64(bytes);
  // Cuts the padding. If there is none, find() returns npos, the largest size_t, and min() keeps
  // the whole text. The single byte 0xFF is encoded as "/w==" and ends up as "_w".
  text.resize(std::min(text.size(), text.find('=')));
  for (char& digit : text) digit = digit == '+' ? '-' : digit == '/' ? '_' : digit;
  return text;
}

// Returns an empty text if there is no login module or no platform account.
Text JsonWebToken::getEncodedParamForThai() {
  auto account = LoginModule::Instance ? LoginModule::Instance->platformSvr() : nullptr;
  if (!account) return "";
  JwtBody body;
  body.account_type = account->accountType;
  body.user_nid = std::to_string(account->userNid);
  body.character_nid = std::to_string(Session::teamId());
  auto input = Base64UrlEncode(bytesOf(JsonSerialize::serializeToJson(JwtHeader()))).str() + '.' +
               Base64UrlEncode(bytesOf(JsonSerialize::serializeToJson(body))).str();
  // The signature covers the encoded header, the dot and the encoded body, so exactly this text
  // must precede it in the result.
  auto signature = hmacSha256(bytesOf(Data::shield().tokenKey.reveal()), bytesOf(input));
  return input + '.' + Base64UrlEncode(signature).str();
}

}  // namespace Kelvo
