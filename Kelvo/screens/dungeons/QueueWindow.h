#pragma once
#include "engine/assets/Asset.h"
#include "Kelvo/net/IReceiveFilter.h"
#include "Kelvo/screens/dungeons/BattleWindow.h"

namespace Kelvo {

// Base of windows in which one queues for a battle. Closing it leaves the queue first; only then, or when the server
// refuses that, it hides. Its class sends the requests, and tells by `setWaiting` and `setStarting` what the server
// says.
class QueueWindow : public BattleWindow, public IReceiveFilter {
 public:
  ENUM(State, None, Waiting, Starting);

  Live<Button> Btn_Start;
  Live<Label> dungeonName, dungeonStatus, dungeonQueueTicket;
  Live<Label> remainTime;  // also of the tickets
  Live<Node> waiting, starting;
  List<Asset<Sprite>> startCountSprites;  // from 1 on
  Live<Image> startCountImg;
  Live<Label> tmp_startCount;  // shows the number where there are no pictures
  FIELDS(base<BattleWindow>(this), Btn_Start, dungeonName, dungeonStatus, dungeonQueueTicket, remainTime, waiting,
         starting, startCountSprites, startCountImg, tmp_startCount)
  static void plain(Node& node);

  State state() const { return state_; }
  void Show(bool show) override;
  bool Close() override;

 protected:
  virtual void DoLeave() = 0;
  template <class M, class X>
  static void leaveBy(X& window) {
    askOnce(
        window, make<M>(), [](X& self, typename M::Result&) { self.setState(State::None); },
        [](X& self, const ReqError&) { self.closesNext_ = true; });
  }
  void setWaiting(int reservationNumber);
  void setStarting(int64_t startTime);
  void setCrowd(int playing, int waiting);
  void drawQueue(ContentType content, const Text& fieldId);

 private:
  void setState(State state);
  void showCount();
  Routine redrawEachSecond();

  State state_{};
  bool closesNext_ = false;       // although the server keeps the player in the queue
  int64_t startTime_ = 0;         // in ticks of the game clock
  int dungeonParticipants_ = -1;  // nobody has told yet
  int queueTicketNumber_ = 0;
  int saveStartingCount_ = 5;  // what the picture shows
  Handle counting_;
};

}  // namespace Kelvo
