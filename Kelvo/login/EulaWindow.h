#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class TabMenu;

// Asks for consent to the terms of use and the privacy policy, once.
class EulaWindow : public Component {
 public:
  Text url_eula, url_privacy, url_eula_9, url_privacy_9, url_eula_10, url_privacy_10, url_eula_11, url_privacy_11;
  Live<TabMenu> chkAgreeEula, chkAgreePrivacy;
  Live<Button> Btn_ShowEula, Btn_ShowPrivacy, Btn_Confirm;
  FIELDS(url_eula, url_privacy, url_eula_9, url_privacy_9, url_eula_10, url_privacy_10, url_eula_11, url_privacy_11,
         chkAgreeEula, chkAgreePrivacy, Btn_ShowEula, Btn_ShowPrivacy, Btn_Confirm)
  void plain(Node& node);

  static inline Live<EulaWindow> instance;
  static Live<EulaWindow> Show();  // null if the player has already agreed

  void ShowWindow();

 private:
  void OnCheck(TabMenu& tab);
  void OnConfirm();
  const Text* page(bool privacy) const;
  void connect(Live<Button> button, bool privacy);
};

}  // namespace Kelvo
