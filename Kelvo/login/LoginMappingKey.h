#pragma once
#include "engine/ResetAtStart.h"
#include "engine/scene/Node.h"
#include "Kelvo/net/WebPlatformClient.h"

// Transfers an account from a discontinued application to its successor: the old one shows a key, which the player
// types into the new one.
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

Text ConvertToDisplay(const Text& mappingKey);  // groups of four characters
Text ConvertToSubmit(const Text& mappingKey);

template <class R>
struct AsyncResult : AsyncOp {
  Ref<R> Result;
  Text error = "";  // error of the network
  bool done() const override { return Result || !error.isEmpty(); }
};
// Creates a request with the data of the signed-in account, which both pop-ups need.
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
  // From the last platform sign-in.
  static inline bool& MappingKeySet = resetAtStart(false);
  static inline Secret<Text>& MappingKey = resetAtStart();
  static inline int& MappingDate = resetAtStart(0);  // 0 if the account hasn't been transferred yet
  static void SetMapping(Secret<Text> mappingKey, int mappingDate);

  Live<Label> mappingKey, errorMsg;
  Live<Button> Btn_Close, Btn_GoToDownloadNewApp, Btn_Copy;
  Live<Node> loading;
  Live<TabMenu> tab_hide;
  FIELDS(mappingKey, errorMsg, Btn_Close, Btn_GoToDownloadNewApp, Btn_Copy, loading, tab_hide)
  void plain(Node& node);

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
  void plain(Node& node);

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
