#pragma once
#include <deque>

#include "engine/scene/Node.h"
#include "Kelvo/core/FrameOrder.h"
#include "Kelvo/net/IReceiveFilter.h"

namespace Kelvo {

class AlertAutoMovePopUp;
class BattleWavePopup;
class BossTargetHud;
class BossWarningPopUp;
class CastleBattleResultPopUp;
class ChatWindow;
class Combatant;
class ContentsUnlockPresent;
class DieHelpPopUp;
class Dialog;
class DialogRightTop;
class DiePopUp;
class DungeonRoomInvitePopUp;
class EnterFieldPopUp;
class FieldBossRewardPopUp;
class GameGuidePopUp;
class GetItemPopupController;
class HarvestResultPopUp;
class HeroControlWidget;
class HeroController;
class InfoBar;
class InviteWindow;
class ItemIconWidget;
class ItemSelectWidget;
class LobbyNpc;
class MainMenuWindow;
class MainTargetHud;
class MainUI;
class MinimapMark;
class Modal;
class MonsterToolTip;
class QuestChapterCompletePopUp;
class QuestPopUp;
class QuestTaskStartPopUp;
class ReadyStart;
class RegionMapWindow;
class RewardPopUp;
class SkillUseHandler;
class WarpFieldPopUp;
class WorldProxy;
struct IGetItemInfo;

// A pop-up that can be queued until it can be shown over the game.
struct IPopupQueue : Object {
  virtual bool show(MainUI& ui) = 0;  // returns false while it can't start, which blocks the queue
  virtual void hide(MainUI& ui) = 0;
  virtual bool isCompleted(MainUI& ui) = 0;
};

// The UI around every field and dungeon. It is kept when the field changes.
class MainUI : public Component, public IReceiveFilter {
 public:
  static constexpr auto frameOrder = FrameOrder::MainScreen;
  static inline Live<MainUI> instance;

  Live<Canvas> mainCanvas;
  Live<Camera> uiCamera;
  Live<Node> hudTextRoot;
  Live<InfoBar> infoBar;
  Live<Modal> modal;
  Live<Node> popupRoot;  // parent of pop-ups that the template doesn't bind
  Live<ContentsUnlockPresent> unlockPresent;
  Live<GetItemPopupController> getItemPopupController;
  FIELDS(mainCanvas, uiCamera, hudTextRoot, infoBar, modal, popupRoot, unlockPresent, getItemPopupController)
  void plain(Node& node);

  Live<AlertAutoMovePopUp> alertAutoMove;
  Live<BossWarningPopUp> fieldBossWarning;
  Live<Dialog> dialog;
  Live<DialogRightTop> dialogRightTop;
  Live<RegionMapWindow> RegionMap;  // null unless it is open
  // Pop-ups over the game. Each is loaded with the main screen and closed when a field begins. They are null without a
  // main screen.
#define MAIN_POP_UPS(POP_UP)                      \
  POP_UP(DiePopUp, die)                           \
  POP_UP(DiePopUp, dungeonDie)                    \
  POP_UP(DieHelpPopUp, dieHelp)                   \
  POP_UP(GameGuidePopUp, gameGuide)               \
  POP_UP(ReadyStart, readyStart)                  \
  POP_UP(BattleWavePopup, battleWave)             \
  POP_UP(BossWarningPopUp, bossWarning)           \
  POP_UP(EnterFieldPopUp, enterField)             \
  POP_UP(WarpFieldPopUp, warpField)               \
  POP_UP(FieldBossRewardPopUp, fieldBossReward)   \
  POP_UP(RewardPopUp, reward)                     \
  POP_UP(QuestPopUp, quest)                       \
  POP_UP(QuestTaskStartPopUp, questStart)         \
  POP_UP(QuestChapterCompletePopUp, questChapter) \
  POP_UP(DungeonRoomInvitePopUp, roomInvite)      \
  POP_UP(HarvestResultPopUp, harvestResult)       \
  POP_UP(CastleBattleResultPopUp, castleResult)
  struct PopUps {
#define POP_UP(Type, name) Live<Type> name;
    MAIN_POP_UPS(POP_UP)
#undef POP_UP
  };
  static inline PopUps popups;

  // Call init() once, then clear() whenever a stage ends, and reset() whenever one begins.
  void init(Ptr<const FieldData> field);
  void clear();
  void reset(Ptr<const FieldData> field);
  static Ptr<const FieldData> fieldData() { return instance ? instance->fieldData_ : nullptr; }
  // While true, a closing pop-up must not open another one.
  static bool clearing() { return instance && instance->clearing_; }

  // Call setWorld() when a battle begins, and setHero() whenever the hero enters it.
  void setWorld(Ref<WorldProxy> worldProxy, Ref<BattleSimulation> simul);
  void setHero(Ref<Monster> hero);
  void setHUD(bool active);
  static void showWorld(bool shown);  // false while a window with its own background covers the world
  // Draws the effects of a window in front of the UI. Call it each time that the window is shown.
  static void stackAbove(const List<Live<Canvas>>& effects);
  // Shows a window in front of all others, until the player presses beside it or `owner` is hidden. Returns false if
  // there is no main screen.
  static bool showModal(Live<Node> window, Live<Node> owner, Callback<> onClose = {});
  void onBattleEnd(bool isField, bool isFieldDungeon);
  bool refreshPetTeamName();
  static void OnSocialGroupSet();  // called when the session receives a new group of online contacts

  static Live<MainMenuWindow> mainMenuWindow();  // loaded if missing; null without a main screen
  static int ChannelNumber();                    // -1 if there is none
  static void setChannelNumber(int number);
  // These return null without a battle or a main screen.
  static Ref<WorldProxy> worldProxy();
  static Ref<SkillUseHandler> skillUseHandler();
  static Ref<HeroController> heroController();
  static Ref<Monster> hero();
  static Live<Combatant> heroCombatant();
  static Live<HeroControlWidget> heroControlWidget();
  static Live<MainTargetHud> mainTargetHud();
  static Live<BossTargetHud> bossTargetHud();
  static Live<Node> hudRoot();
  static Live<Node> chatBaloonRoot();

  void RefreshMinimap(Entity& entity, bool add, Callback<MinimapMark&> onAdded = {});

  Live<Node> dungeonUIPivot();
  // Creates the UI of a battle mode below dungeonUIPivot(). Modes call makeUI() instead.
  Live<Node> createDungeonUI(std::string_view name);
  template <class T>
  Live<T> createDungeonUI() {
    auto made = createDungeonUI(typeName<T>());
    return made ? made->template get<T>() : nullptr;
  }
  bool isMainWndOpened() const;
  bool isIdle();  // no window or pop-up is open or queued
  void showUI() { setUI(true); }
  void hideUI() { setUI(false); }
  void showOptionWindow();
  static void showNpcInfo(Live<LobbyNpc> targetNpc);
  // Request the data of another character, and show it in front of all windows.
  static void showOtherChrInfo(uint64_t id);
  static void showOtherChrInfoByName(const Text& name);
  static void showMonsterInfo(const Monster& target, Node& linked);  // next to the linked node

  // Shows a pop-up for a new item, one after another while the main screen is visible. At most ten are queued; further
  // ones replace the oldest.
  void popUpGetItem(Ref<IGetItemInfo> item);
  bool hasReservedGetItemPopup() const { return !reserveGetItem_.empty(); }
  static void OnTempInventoryActivated();  // called when the temporary inventory receives its first item

  Ref<IPopupQueue> enqueue(Ref<IPopupQueue> entry);
  void clearPopupQueue();

  // playDialog() queues a conversation. playRightTopDialog() starts a small one at the edge of the screen at once.
  Ref<IPopupQueue> playDialog(const List<Text>& dialogs, Callback<> onDlgEnded, bool onlyInMain);
  void playRightTopDialog(const List<Text>& dialogs, Callback<> onDlgEnded);

  ENUM(QuestPopUpType, ReceiveReward, DailyQuestAccept, DailyQuestDrop);
  Ref<IPopupQueue> showQuestPopUp(const Ref<QuestInfo>& quest, QuestPopUpType type);
  void showQuestStartPopUp(const Ref<QuestInfo>& quest);
  static void hideQuestStartPopUp();
  Ref<IPopupQueue> showRewardPopUp(const Ref<RewardInfo>& reward);
  void showRewardPopUp(const List<Ref<RewardInfo>>& rewards);  // one after another
  void showItemTooltip(ItemIconWidget& icon);                  // next to the icon

  // These are loaded on first use. They return null without a main screen.
  static Live<MonsterToolTip> monsterTooltip();
  static Live<ChatWindow> chatWindow();
  static Live<InviteWindow> inviteWindow();
  static Live<ItemSelectWidget> itemSelect();
  static void InvalidateChatWindow();  // these two don't load the chat
  static void SetChatWindowActive(bool on);
  void showDungeonWaitingRoom_Normal(uint64_t roomId, const Text& fieldId, bool isPublic, bool isAutoStart);
  void showDungeonRoomInvite(const Text& dungeonId, uint64_t roomId, int difficulty, Ref<AvatarGuildSchema> invitor);

  // Services of NPCs in the field.
  ENUM(NpcService, CollectorShop, NpcShop, EventShop, FamilyLeaveShop, Identify, ReturnToTown);
  void ShowNpcService(NpcService service, const Text& npcId);

  void OnMsg(const Ref<NetMsgResult>&) override {}
  void onWake() override;
  void onBegin() override;
  void onFrame() override;
  void onLateFrame() override;  // handles the back key

 private:
  template <class T>
  static T own(T MainUI::* member);
  void loadPopUps();
  void setUI(bool shown);
  void updatePopupQueue();
  void onBackKey();
  Routine waitForMainWindow();
  Routine showSavedItems();

  Ptr<const FieldData> fieldData_;
  bool clearing_ = false;
  Live<MainMenuWindow> mainMenuWindow_;
  Ref<WorldProxy> worldProxy_;
  Ref<SkillUseHandler> skillUseHandler_;
  Ref<HeroController> heroController_;
  Ref<Monster> hero_;
  std::deque<Ref<IPopupQueue>> popupQueue_;
  Ref<IPopupQueue> showingQueue_;
  std::deque<Ref<IGetItemInfo>> reserveGetItem_;
  Handle waiting_, showingItems_;
};

}  // namespace Kelvo
