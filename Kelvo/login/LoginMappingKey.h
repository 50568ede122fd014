#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/net/WebPlatformClient.h"

// Takes an account from an application that ends to the one that follows it: the old one shows a key, the new one asks
// for it.
namespace Kelvo {

class TabMenu;

struct PacketMappingCreate : Record {
  int resultCode = 0;
  Secret<Text> mappingKey;
  FIELDS(resultCode, mappingKey)
};
struct PacketMappingJoin : Record {
  int resultCode = 0;
  FIELDS(resultCode)
};

namespace LoginMappingKeyUtil {

Text ConvertToDisplay(const Text& mappingKey);  // in groups of four
Text ConvertToSubmit(const Text& mappingKey);

template <class R>
struct AsyncResult : AsyncOp {
  Ref<R> Result;
  Text error = "";  // of the network
  bool done() const override { return Result || !error.isEmpty(); }
};
// Request with the account that is signed in, for both to begin with.
WebPlatformRequest requestOf(std::string_view url);

template <class R>
Ref<AsyncResult<R>> Request(const WebPlatformRequest& request) {
  auto result = make<AsyncResult<R>>();
  WebPlatformClient::Instance->PostForm<R>(
      request, [result](R& reply) { result->Result = &reply; }, [result](Text failure) { result->error = failure; });
  return result;
}

}  // namespace LoginMappingKeyUtil

class LoginMappingKeyDisplayPopUp : public Component {
 public:
  // Of the last sign-in with the platform.
  static inline bool MappingKeySet = false;
  static inline Secret<Text> MappingKey;
  static inline int MappingDate = 0;  // 0: not taken to another application yet
  static void StaticInit();
  static void SetMapping(Secret<Text> mappingKey, int mappingDate);

  Live<Label> mappingKey, errorMsg;
  Live<Button> Btn_Close, Btn_GoToDownloadNewApp, Btn_Copy;
  Live<Node> loading;
  Live<TabMenu> tab_hide;
  FIELDS(mappingKey, errorMsg, Btn_Close, Btn_GoToDownloadNewApp, Btn_Copy, loading, tab_hide)
  static void plain(Node& node);

  static inline Live<LoginMappingKeyDisplayPopUp> instance;
  static void Show();
  void onWake() override;
  void onBegin() override;

 private:
  Routine fetch();
  void refresh();
  static bool hasKey();
  Text error_ = "";
  Text downloadLink_;
};

class LoginMappingKeyLinkPopUp : public Component {
 public:
  Live<TextInput> input_mappingKey;
  Live<Label> errorMsg;
  Live<Button> Btn_Confirm, Btn_Close, Btn_Restart;
  Live<Node> loading;
  Live<TabMenu> tab_hide;
  FIELDS(input_mappingKey, errorMsg, Btn_Confirm, Btn_Close, Btn_Restart, loading, tab_hide)
  static void plain(Node& node);

  static inline Live<LoginMappingKeyLinkPopUp> instance;
  static void Show();
  void onWake() override;
  void onBegin() override;

 private:
  Routine join();
  void refresh();
  void OnTyped(Text typed);
  bool requesting_ = false;
  Text error_ = "";
};

}  // namespace Kelvo
