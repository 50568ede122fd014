#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace engine {
class Label;
}

namespace Kelvo {

class NotifierWidget;

// Counts what waits for the player in one feature.
struct Notifier : Object {
  virtual int check() = 0;
  static inline uint64_t teamId = 0;  // of the signed-in character
};

// The badges on buttons, and what they count.
class NotifierManager {
 public:
  ENUM(NotifyType, EventData, Chat, Whisper, Collection, Craft, Achievement, Mission, Mail, IngamePush, Skill,
       DeprecatedPassiveSkill, Job, Mastery, Pet, Vehicle, Combine, EventAchievement, EventPremiumPass, Warehouse,
       Fieldguide, FamilyChat);

  static void StaticInit();
  static void init();
  static void registerNotifier(NotifyType type, Ref<Notifier> notifier);
  static void RegisterWidget(NotifyType type, NotifierWidget& widget);
  static int check(const List<NotifyType>& types);  // of the first type that has anything
  static void Notify(NotifyType type);              // the state behind it has changed
};

// A badge. It hides itself while there is nothing to tell.
class NotifierWidget : public Component {
 public:
  Live<Label> tmp_countLabel;
  Live<Node> notifyIcon;  // its own node when there is none
  List<NotifierManager::NotifyType> types = empty;
  FIELDS(tmp_countLabel, notifyIcon, types)

  void Register();  // also before it starts
  virtual int Check();
  virtual void Invalidate();
  virtual void SetOff();
  virtual void DoRegister();
};

// Which ids of one kind the player hasn't looked at yet.
namespace LocalSavedNotifier {
void RemoveSaved(uint64_t teamId, std::string_view type);
}

}  // namespace Kelvo
