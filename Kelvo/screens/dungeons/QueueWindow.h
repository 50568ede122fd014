#pragma once
#include "engine/assets/Asset.h"
#include "Kelvo/net/IReceiveFilter.h"
#include "Kelvo/screens/dungeons/BattleWindow.h"

namespace Kelvo {

// Base of lobbies with a queue. Closing the window first leaves the queue. Once the player has left, or the server has
// refused that, the next attempt closes it. Derived classes send the requests, and pass the server's messages on by
// `setWaiting` and `setStarting`.
class QueueWindow : public BattleWindow, public IReceiveFilter {
 public:
  ENUM(State, None, Waiting, Starting);

  Live<Button> Btn_Start;
  Live<Label> dungeonName, dungeonStatus, dungeonQueueTicket;
  Live<Label> remainTime;  // also shows the remaining tickets
  Live<Node> waiting, starting;
  List<Asset<Sprite>> startCountSprites;  // numbers, starting with 1
  Live<Image> startCountImg;
  Live<Label> tmp_startCount;  // shows the number as text
  FIELDS(base<BattleWindow>(this), Btn_Start, dungeonName, dungeonStatus, dungeonQueueTicket, remainTime, waiting,
         starting, startCountSprites, startCountImg, tmp_startCount)
  void plain(Node& node);

  State state() const { return state_; }
  void Show(bool show) override;
  bool Close() override;

 protected:
  virtual void DoLeave() = 0;
  template <class M, class X>
  static void leaveBy(X& window) {
    requestOnce(
        window, make<M>(), [](X& self, typename M::Result&) { self.setState(State::None); },
        [](X& self, const ReqError&) { self.isLeaveRefused_ = true; });
  }
  // Asks the server how many players are in the field and in its queue.
  template <class M, class X>
  static void requestStatus(X& window, const Text& fieldId) {
    window.statusOf_ = fieldId;
    auto request = make<M>();
    request->dungeonId = fieldId;
    NetMsgExtension::RequestWithLock(request, window, [fieldId](X& self, typename M::Result& reply) {
      if (!self.isDestroyed() && self.statusOf_ == fieldId) self.setCrowd(reply.playingCount, reply.waitingCount);
    });
  }
  void setWaiting(int reservationNumber);
  void setStarting(int64_t startTime);
  void drawQueue(ContentType content, const Text& fieldId);

 private:
  void setCrowd(int playing, int waiting);
  void setState(State state);
  void showCount();
  Routine redrawEachSecond();

  State state_{};
  Text statusOf_;  // field whose status was requested last
  // The server refused to remove the player from the queue, so the next Close() closes the window.
  bool isLeaveRefused_ = false;
  int64_t startTime_ = 0;         // in ticks of the game clock
  int dungeonParticipants_ = -1;  // number of players; -1 until the server has sent it
  int queueTicketNumber_ = 0;
  int saveStartingCount_ = 5;  // number on startCountImg
  Handle counting_;
};

}  // namespace Kelvo
