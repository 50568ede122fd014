/*
 * Declares the settings pages as windows that follow one pattern. Controls are Live fields, listed
 * again in FIELDS; onWake attaches options or handlers to them, and DoInvalidate writes the
 * current state into them. A page overrides just the steps it needs. Since DoInvalidate reads the
 * state afresh, a handler changes the data first and calls it afterwards.
 */
#pragma once
#include "Kelvo/screens/options/OptionRadio.h"
#include "Kelvo/screens/options/OptionSlider.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/LocalStringTable.h"

namespace KelvoBattleLib {
struct OptionSchema;
}

// The pages of the settings.
namespace Kelvo {

class SmartGrid;

// Options stored on this device: graphics, sound and visibility.
class OptionSystemWindow : public WidgetWindow {
 public:
  Live<OptionRadio> refreshRate, shadow, antialiasing, myEffectOnly, grapicQuality;
  Live<OptionSlider> bgm, sfx, voice;
  // A new radio needs its field here, an entry in FIELDS and a row in `radioRows`. `downloadvoice`
  // has no row, since onWake sets it up separately.
  Live<OptionRadio> downloadvoice, savingmode, skillVoice, grassvisible, hudvisible, monsterHudVisible, petHudVisible,
      dmgvisible, notification, fixedGamePad, enabledRenderTarget, cameraShake, hideCompleteRewards, hudStateVisible,
      hidePlayer, autoQuestProgress;
  FIELDS(base<WidgetWindow>(this), refreshRate, shadow, antialiasing, myEffectOnly, grapicQuality, bgm, sfx, voice,
         downloadvoice, savingmode, skillVoice, grassvisible, hudvisible, monsterHudVisible, petHudVisible, dmgvisible,
         notification, fixedGamePad, enabledRenderTarget, cameraShake, hideCompleteRewards, hudStateVisible, hidePlayer,
         autoQuestProgress)
  void plain(Node& node);

  void onWake() override;
  void onEnable() override;
};

// Options of the character, stored on the server: which requests of other players he accepts.
class OptionGameFuncWindow : public WidgetWindow {
 public:
  Live<TabMenu> allowWhisper, allowFriend, allowPartyInvite, allowProposeInvite, allowaAdoptInvite, allowProposePopup,
      allowCheckStat;
  // Unlike the toggles above, these two take their values from OptionManager and not from the
  // character.
  Live<OptionRadio> miniChatWorldOn, monsterChatBalloon;
  Live<OptionSlider> autoBattleSight;
  FIELDS(base<WidgetWindow>(this), allowWhisper, allowFriend, allowPartyInvite, allowProposeInvite, allowaAdoptInvite,
         allowProposePopup, allowCheckStat, miniChatWorldOn, monsterChatBalloon, autoBattleSight)
  void plain(Node& node);

  void DoInvalidate() override;
  void onWake() override;

 private:
  // Defined in the .cpp file, next to the table and the loops that walk it.
  struct Permission;
  static const Permission permissions[];
};

// Account information, links, and buttons to log out or to select another character.
class OptionInfoWindow : public WidgetWindow {
 public:
  Live<Label> tmp_buildNum, tmp_userid, tmp_channel, tmp_channelstatus;
  Live<Button> Btn_CopyUserId, Btn_LogOut, Btn_SelectCharacter, Btn_CS, Btn_Help, Btn_Coupon, Btn_ChangeChannel,
      Btn_TermsOfService, Btn_Credits;
  // Typed as the base class, so that users of this header needn't know CreditsWindow.
  Live<WidgetWindow> credits;
  // If true, the coupon button opens the CouponWindow and stays visible without an address. If
  // false, it opens the web page, and is hidden when there is no address.
  bool useCouponWindow = true;
  FIELDS(base<WidgetWindow>(this), tmp_buildNum, tmp_userid, tmp_channel, tmp_channelstatus, Btn_CopyUserId, Btn_LogOut,
         Btn_SelectCharacter, Btn_CS, Btn_Help, Btn_Coupon, Btn_ChangeChannel, Btn_TermsOfService, Btn_Credits, credits,
         useCouponWindow)
  void plain(Node& node);

  static void DoLogout();
  static void DoGoToChrSelect();
  void Show(bool show) override;  // hides the credits
  void DoInvalidate() override;
  void onWake() override;
};

// Lets the player choose the language. Some build stages prescribe the languages, and `flags`
// counts for the others.
class OptionNationWindow : public WidgetWindow {
 public:
  List<LanguageType> flags{SupportedNations.begin(), SupportedNations.end()};  // languages to choose from
  Live<SmartGrid> grid;
  FIELDS(base<WidgetWindow>(this), flags, grid)

  void DoInvalidate() override;
};

class OptionNationWindowBtn : public TabMenu {
 public:
  Live<Image> flag;
  FIELDS(base<TabMenu>(this), flag)
  void plain(Node& node);

  void Set(LanguageType language);
  LanguageType languageType() const { return _languageType; }

 private:
  // languageType() reports Korean until Set has been called.
  LanguageType _languageType = LanguageType::Korean;
};

// Its buttons can be pressed with a guest account only; DoInvalidate checks the account type.
class OptionAccountWindow : public WidgetWindow {
 public:
  Live<Button> Btn_Google, Btn_Facebook;
  FIELDS(base<WidgetWindow>(this), Btn_Google, Btn_Facebook)
  void DoInvalidate() override;
};

}  // namespace Kelvo
