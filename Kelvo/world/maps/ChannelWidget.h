#pragma once
#include "engine/ResetAtStart.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "TovakCoreLib/math/Vector2.h"

namespace Kelvo {

class SmartGrid;

// A channel in the list, with its number of players shown as a state.
class ChannelItem : public WidgetBase {
 public:
  struct ChannelText {
    ENUM(State, Good, Normal, Bad, COUNT);
    static Text ConvertTextToColorText(State state);
    static Text GetStateText(State state);
    static Text GetStateHexColor(State state);
  };
  static inline int& CurrentChannelNumber = resetAtStart(-1);

  Live<Label> m_name, m_state;
  Live<Node> m_highlight;
  FIELDS(m_name, m_state, m_highlight)
  void plain(Node& node);

  void Set(int maxUser, int channelNumber, int channelUserCount, Callback<int> onClickItem);
  Text GetStateText() const;                                           // empty above three times maxUser / 3
  bool FilterPolicy() const { return channelUserCount_ >= maxUser_; }  // whether the channel is full
  void OnClickItem();

  void DoInvalidate() override;
  void onWake() override;

 private:
  Callback<int> onClickItem_;
  int maxUser_ = 0, channelNumber_ = -1, channelUserCount_ = 0;
};

// Shows the current channel of the field, and lets the player change it. Numbers start at 0 internally and at 1 on the
// screen; -1 means that there is no channel.
class ChannelWidget : public WidgetBase {
 public:
  static constexpr int CHANNEL_CHANGE_COOLTIME_SECONDS = 30;
  struct ChannelInfo {
    int Number = 0, UserCount = 0;
  };

  Live<Node> channelChange;  // the list of channels
  Live<Button> channelOpen, channelClose;
  Live<Label> channelNumber;
  Live<SmartGrid> smartGrid;
  FIELDS(channelChange, channelOpen, channelClose, channelNumber, smartGrid)
  void plain(Node& node);

  int ChannelNumber() const { return currentChannelNumber_; }
  void setChannelNumber(int number);
  static Text GetChannelText(int number);
  static int GetChannelNumber(int number) { return number + 1; }

  void Show(bool on) override;  // shows or hides the list
  void ToggleShow() { Show(!IsOpened()); }
  bool IsOpened() const;
  void Invalidate() override;
  void OnOpenChannelChange();
  void OnCloseChannelChange();
  void ClearChannelInfo() { channelInfos_ = nullptr; }
  void EnableChannelOpenButton(bool on);
  void OnClickChannelItem(int channelNumber);
  void OpenTween(Callback<> callback);
  void CloseTween(Callback<> callback);

  void onWake() override;
  void onBegin() override;
  void onDisable() override;

 private:
  void tweenWidth(float from, float to, float seconds, Callback<> callback);

  int currentChannelNumber_ = -1, maxChannelNumber_ = -1;
  List<ChannelInfo> channelInfos_;
  Vector2 initSize_;
  int64_t clickCooltimeTicks_ = 0;  // time of the last request to change the channel
};

}  // namespace Kelvo
