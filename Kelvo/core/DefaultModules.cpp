/*
 * Fixes which modules the game has and in which order they start. The table holds descriptions of
 * classes and no instances, so asking for it starts nothing. A new module needs its include and an
 * entry at a place that suits the modules it relies on. Some entries, such as UIFollowTarget and
 * HUDVisibleManager, have no include of their own name and come in through other headers.
 */
#include "Kelvo/core/DefaultModules.h"

#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/assets/SpriteAtlasModule.h"
#include "Kelvo/assets/TextureUpDownLoader.h"
#include "Kelvo/assets/UITemplatePool.h"
#include "Kelvo/battle/hud/CombatantHudPool.h"
#include "Kelvo/battle/hud/HudTextEntryPool.h"
#include "Kelvo/battle/scene/BattleResourcePool.h"
#include "Kelvo/core/contents/AcquirableInfoManager.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/contents/ContentsUnlockStore.h"
#include "Kelvo/core/contents/CraftInfoManager.h"
#include "Kelvo/core/contents/EventDataManager.h"
#include "Kelvo/core/contents/GlobalDropManager.h"
#include "Kelvo/core/contents/ItemUsageMgr.h"
#include "Kelvo/core/contents/NoticeDataManager.h"
#include "Kelvo/core/contents/PeriodItemManager.h"
#include "Kelvo/core/contents/ShortcutSlotDataMgr.h"
#include "Kelvo/core/contents/SpecialInfoManager.h"
#include "Kelvo/core/data/DataModule.h"
#include "Kelvo/core/GameContentsModule.h"
#include "Kelvo/core/GameObjectHolder.h"
#include "Kelvo/core/MainUIModule.h"
#include "Kelvo/core/MiscModule.h"
#include "Kelvo/core/OptionManager.h"
#include "Kelvo/effects/EffectAutoDestroy.h"
#include "Kelvo/effects/LockRotate.h"
#include "Kelvo/effects/looks/CameraObstacleManager.h"
#include "Kelvo/effects/looks/RendererEffectManager.h"
#include "Kelvo/effects/looks/ScreenEffectMgr.h"
#include "Kelvo/effects/sound/AudioListenerManager.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/effects/StayOnGround.h"
#include "Kelvo/net/SyncedTickProvider.h"
#include "Kelvo/platform/BatterySaver.h"
#include "Kelvo/platform/GameNotificationManager.h"
#include "Kelvo/platform/IngamePushManager.h"
#include "Kelvo/platform/LogWriter.h"
#include "Kelvo/quests/GameGuideMgr.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/screens/pets/AutoFeedManager.h"
#include "Kelvo/screens/social/chat/BadWordChecker.h"
#include "Kelvo/screens/social/chat/ChatClient.h"
#include "Kelvo/screens/social/chat/SystemMsgStore.h"
#include "Kelvo/screens/store/StoreLockManager.h"
#include "Kelvo/ui/motion/UILinkActionManager.h"

namespace Kelvo {

// Shortens the entries of the table below. It only looks up the description of a class and creates
// no module. Being static, the template stays local to this source file and can't clash with a
// function of the same name elsewhere.
template <class T>
static const ComponentClass* module() {
  // The table keeps this address for the rest of the run, so the description must be a lasting
  // object and not a temporary.
  return &componentClass<T>();
}

// The position in the table is the starting order, so moving an entry changes behavior. For
// example, AssetLoader comes before MainUIModule, and GameContentsModule follows both.
std::span<const ComponentClass* const> defaultModules() {
  // Must be static, because the returned span only points to the array and would dangle if the
  // array ended with the call. The two consts protect both the entries and the descriptions they
  // point to.
  static const ComponentClass* const modules[] = {
      module<SpriteAtlasModule>(),
      module<DataModule>(),
      module<MiscModule>(),
      module<AssetLoader>(),
      module<AudioListenerManager>(),
      module<SoundPlayer>(),
      module<BattleResourcePool>(),
      module<RendererEffectManager>(),
      module<LogWriter>(),
      module<ChatClient>(),
      module<CameraObstacleManager>(),
      module<LockRotate>(),
      module<StayOnGround>(),
      module<UIFollowTarget>(),
      module<TutorialMgr>(),
      module<GameGuideMgr>(),
      module<ShortcutSlotDataMgr>(),
      module<ItemUsageMgr>(),
      module<CombatantHudPool>(),
      module<MainUIModule>(),
      module<HudTextEntryPool>(),
      module<HUDVisibleManager>(),
      module<BatterySaver>(),
      module<OptionManager>(),
      module<GameObjectHolder>(),
      module<GameNotificationManager>(),
      module<GameContentsModule>(),
      module<AutoFeedManager>(),
      module<SyncedTickProvider>(),
      module<UITemplatePool>(),
      module<ScreenEffectMgr>(),
      module<NoticeDataManager>(),
      module<StoreLockManager>(),
      module<ContentsLockManager>(),
      module<PeriodItemManager>(),
      module<EventDataManager>(),
      module<GlobalDropManager>(),
      module<SpecialInfoManager>(),
      module<UILinkActionManager>(),
      module<TextureUpDownLoader>(),
      module<IngamePushManager>(),
      module<CraftInfoManager>(),
      module<AcquirableInfoManager>(),
      module<ContentsUnlockStore>(),
      module<BadWordChecker>(),
      module<SystemMsgStore>(),
      module<PvpSystemMsgStore>(),
      module<EffectAutoDestroyModule>(),
  };
  // The span takes its length from the array, so no count has to be adjusted when an entry is
  // added.
  return modules;
}

}  // namespace Kelvo
