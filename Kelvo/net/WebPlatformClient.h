/*
 * Builds requests to the platform's web service, sends them as a form or as URL parameters, and
 * returns the JSON reply as a typed record. A caller builds a WebPlatformRequest, adds values with
 * insertParam and passes it to PostForm or PostParam, naming the record it expects. Both templates
 * create that record and hide its type behind Record, so that one post and one DoPost can serve
 * any reply type.
 */
#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "TovakCoreLib/base/ByteView.h"

namespace Kelvo {

ENUM(AccountType, None, Guest, Google, Apple, Facebook, FakeClient = 100);

// A request to the platform's web service.
struct WebPlatformRequest {
  static constexpr std::string_view Url_AccountCheckValid = "TovakPlatform/Account/CheckValid";
  static constexpr std::string_view Url_AccountCheck = "TovakPlatform/Account/Check";
  static constexpr std::string_view Url_MappingCreate = "TovakPlatform/Account/MappingCreate";
  static constexpr std::string_view Url_MappingJoin = "TovakPlatform/Account/MappingJoin";
  static constexpr std::string_view Url_CouponUse = "TovakPlatform/Exe/CouponUseVer2";
  static constexpr std::string_view Url_SignInWith = "TovakPlatform/Account/";

  Text callUrl = "";
  // Values are escaped on insertion, so callers pass them raw: "x y" is held as "x+y". PostParam
  // sends that as it is, while PostForm escapes it again, to "x%2By".
  Dict<Text, Text> requestDatas = empty;  // parameters with escaped values
  static WebPlatformRequest Build(std::string_view url);
  static WebPlatformRequest ofAccount(std::string_view url, int accountType, const Secret<Text>& accountId,
                                      const Secret<Text>& idToken);
  void insertParam(const Text& key, const Text& value);  // throws if the key is already present
  Text getParameterForGet() const;                       // "?a=1&b=2"
};

// In this and the following records, a reply may have keys that no field matches, and may leave
// out fields, without failing to parse.
struct PacketPlatformPrecheck : Record {
  int resultCode = 0;  // 0 for success, as in the records below
  uint64_t userNid = 0;
  FIELDS(resultCode, userNid)
};
struct PacketPlatformLogin : Record {
  int resultCode = 0;
  Text inspectState, message;
  int remainSec = 0;
  uint64_t userNid = 0;
  Secret<int64_t> userOtp;
  Secret<Text> mappingKey;
  int mappingDate = 0;
  FIELDS(resultCode, inspectState, message, remainSec, userNid, userOtp, mappingKey, mappingDate)
};
struct PacketSignInWithApple : Record {
  int resultCode = 0;
  Text userId;
  Secret<Text> id_Token;
  FIELDS(resultCode, userId, id_Token)
};

struct PacketCouponResult : Record {
  ENUM(ResultCode, Result_SUCC, Result_FAIL_REQUEST, Result_FAIL_COUPON_NOT_EXIST, Result_FAIL_COUPON_NOT_ACTIVE,
       Result_FAIL_COUPON_USED, Result_FAIL_COUPON_BAD_MARKET_TYPE, Result_FAIL_COUPON_BAD_SERVER);
  AsNumber<ResultCode> result_code;
  Text message;
  FIELDS(result_code, message)
};

// Tokens that identify the signed-in player to a web page.
namespace JsonWebToken {
Text getEncodedParamForThai();  // empty before the platform sign-in
Text Base64UrlEncode(ByteView bytes);
}  // namespace JsonWebToken

class WebPlatformClient : public Module<WebPlatformClient> {
 public:
  // Parses the JSON reply into a new R. Both callbacks are optional.
  template <class R>
  void PostForm(const WebPlatformRequest& request, Callback<R&> apiSuccess, Callback<Text> networkFail) {
    // The success callback is wrapped even if it is empty, so post can call it unconditionally.
    // networkFail is passed on unwrapped and may be empty.
    post(request, false, make<R>(), orNothing(apiSuccess), networkFail);
  }
  template <class R>
  void PostParam(const WebPlatformRequest& request, Callback<R&> apiSuccess, Callback<Text> networkFail) {
    post(request, true, make<R>(), orNothing(apiSuccess), networkFail);
  }

  Routine Init() override;

 private:
  template <class R>
  static Callback<Record&> orNothing(Callback<R&> callback) {
    // The cast holds because PostForm and PostParam create the reply with the same R that their
    // callback takes.
    return [callback](Record& reply) {
      if (callback) callback(static_cast<R&>(reply));
    };
  }
  void post(const WebPlatformRequest& request, bool asParam, Ref<Record> reply, Callback<Record&> apiSuccess,
            Callback<Text> networkFail);
  // Takes the request by value, unlike post: a coroutine can outlive the caller's object, which
  // may be a temporary.
  Routine DoPost(WebPlatformRequest request, bool asParam, Ref<Record> reply, Callback<Record&> apiSuccess,
                 Callback<Text> networkFail);
};

}  // namespace Kelvo
