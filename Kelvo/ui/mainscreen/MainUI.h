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

// Something that waits for its turn to be shown over the game.
struct IPopupQueue : Object {
  virtual bool show(MainUI& ui) = 0;  // false while it can't start; all behind it wait
  virtual void hide(MainUI& ui) = 0;
  virtual bool isCompleted(MainUI& ui) = 0;
};

// The frame around every field and dungeon. It outlives them.
class MainUI : public Component, public IReceiveFilter {
 public:
  static constexpr auto frameOrder = FrameOrder::MainScreen;
  static inline Live<MainUI> instance;

  Live<Canvas> mainCanvas;
  Live<Camera> uiCamera;
  Live<Node> hudTextRoot;
  Live<InfoBar> infoBar;
  Live<Modal> modal;
  Live<Node> popupRoot;  // below it stand those that the template doesn't name
  Live<ContentsUnlockPresent> unlockPresent;
  Live<GetItemPopupController> getItemPopupController;
  FIELDS(mainCanvas, uiCamera, hudTextRoot, infoBar, modal, popupRoot, unlockPresent, getItemPopupController)
  static void plain(Node& node);

  Live<AlertAutoMovePopUp> alertAutoMove;
  Live<BossWarningPopUp> fieldBossWarning;
  Live<Dialog> dialog;
  Live<DialogRightTop> dialogRightTop;
  Live<RegionMapWindow> RegionMap;  // while it is open
  // Pop-ups that lie over the game. Each is loaded with the main screen, and closed when a field begins. They read as
  // none without it.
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

  // init once, then clear and reset with each stage that ends and begins.
  void init(Ptr<const FieldData> field);
  void clear();
  void reset(Ptr<const FieldData> field);
  static Ptr<const FieldData> fieldData() { return instance ? instance->fieldData_ : nullptr; }
  bool clearing() const { return clearing_; }  // what closes now brings nothing else back

  // The battle that runs, and then the hero whenever he enters it.
  void setWorld(Ref<WorldProxy> worldProxy, Ref<BattleSimulation> simul);
  void setHero(Ref<Monster> hero);
  void setHUD(bool active);
  static void showWorld(bool shown);                          // a window with a background of its own covers it
  static void stackAbove(const List<Live<Canvas>>& effects);  // those of a window, each time that it is shown
  void onBattleEnd(bool isField, bool isFieldDungeon);
  bool refreshPetTeamName();
  void OnSocialGroupSet();  // there is another one, of the contacts who are online

  // Ask by the class, MainUI::heroController(): none without a battle or without a main screen.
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

  int ChannelNumber() const;
  void setChannelNumber(int number);
  void RefreshMinimap(Entity& entity, bool add, Callback<MinimapMark&> onAdded = {});

  Live<MainMenuWindow> mainMenuWindow();  // loaded when it is missing
  Live<Node> dungeonUIPivot();
  // A new one of the class below that pivot. Modes say makeUI.
  Live<Node> createDungeonUI(std::string_view name);
  template <class T>
  Live<T> createDungeonUI() {
    auto made = createDungeonUI(typeName<T>());
    return made ? made->template get<T>() : nullptr;
  }
  bool isMainWndOpened() const;
  bool isIdle();  // nothing lies over the game, and nothing waits
  void showUI() { setUI(true); }
  void hideUI() { setUI(false); }
  void showOptionWindow();
  void showNpcInfo(Live<LobbyNpc> targetNpc);
  // Another character, over all windows, once the server has told about him.
  void showOtherChrInfo(uint64_t id);
  void showOtherChrInfoByName(const Text& name);
  void showMonsterInfo(const Monster& target, Node& linked);  // beside that node

  // Pop-up for a new thing, one after the other as soon as the player sees the main screen. Of more than ten the oldest
  // go.
  void popUpGetItem(Ref<IGetItemInfo> item);
  bool hasReservedGetItemPopup() const { return !reserveGetItem_.empty(); }
  void OnTempInventoryActivated();  // the first thing that expires has come in

  Ref<IPopupQueue> enqueue(Ref<IPopupQueue> entry);
  void clearPopupQueue();

  // Conversations: one waits for its turn, a small one at the edge begins at once.
  Ref<IPopupQueue> playDialog(const List<Text>& dialogs, Callback<> onDlgEnded, bool onlyInMain);
  void playRightTopDialog(const List<Text>& dialogs, Callback<> onDlgEnded);

  ENUM(QuestPopUpType, ReceiveReward, DailyQuestAccept, DailyQuestDrop);
  Ref<IPopupQueue> showQuestPopUp(const Ref<QuestInfo>& quest, QuestPopUpType type);
  void showQuestStartPopUp(const Ref<QuestInfo>& quest);
  void hideQuestStartPopUp();
  Ref<IPopupQueue> showRewardPopUp(const Ref<RewardInfo>& reward);
  void showRewardPopUp(const List<Ref<RewardInfo>>& rewards);  // one after the other
  void showItemTooltip(ItemIconWidget& icon);                  // beside it

  // These are loaded when somebody first asks for them. None without a main screen, or until their features have come.
  static Live<MonsterToolTip> monsterTooltip();
  static Live<ChatWindow> chatWindow();
  static Live<InviteWindow> inviteWindow();
  static Live<ItemSelectWidget> itemSelect();
  void InvalidateChatWindow();  // these two load nothing
  void SetChatWindowActive(bool on);
  void showDungeonWaitingRoom_Normal(uint64_t roomId, const Text& fieldId, bool isPublic, bool isAutoStart);
  void showDungeonRoomInvite(const Text& dungeonId, uint64_t roomId, int difficulty, Ref<AvatarGuildSchema> invitor);

  // Services of people in the field. Each window comes with its feature.
  ENUM(NpcService, CollectorShop, NpcShop, EventShop, FamilyLeaveShop, Identify, ReturnToTown);
  void ShowNpcService(NpcService service, const Text& npcId);

  void OnMsg(const Ref<NetMsgResult>&) override {}
  void onWake() override;
  void onBegin() override;
  void onFrame() override;
  void onLateFrame() override;  // the back key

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
