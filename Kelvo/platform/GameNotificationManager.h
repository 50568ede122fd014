#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

// A reminder that comes from the character's own state.
struct IGameNotificationItem : Object {
  ENUM(NotificationState, Invalid, Waiting, Show);  // the first is dropped, the last can be seen
  virtual NotificationState GetState() const = 0;
  virtual int GetPriority() const = 0;  // the highest stands first
  virtual Text GetTitle() const = 0;
  virtual Text GetDesc() const = 0;
  virtual uint32_t GetEndTime() const = 0;  // when it wants to be updated next; 0 for always
  virtual void Update() = 0;
  virtual void OnClick() = 0;
};

// The pet whose search ends next.
class PetSearching : public IGameNotificationItem {
 public:
  NotificationState GetState() const override;
  int GetPriority() const override { return 1; }
  Text GetTitle() const override;
  Text GetDesc() const override;
  uint32_t GetEndTime() const override;
  void Update() override;  // tells the player when it is back
  void OnClick() override;

 private:
  Ref<PetSchema> searchingPet_;
  int finishedCount_ = 0;
};

// Looks after reminders while the player is in a field or dungeon.
class GameNotificationManager : public Module<GameNotificationManager> {
 public:
  using Items = List<Ref<IGameNotificationItem>>;
  void RefreshPet() { petSearching_->Update(); }
  void FireListUpdated();
  Event<const Items&> OnListUpdated;  // those that can be seen, by priority

  Routine Init() override;
  void OnBattleStageInit(Ptr<const FieldData>) override { items_.add(petSearching_); }
  void OnBattleStageRelease(SceneType, Ptr<const FieldData>) override { items_.clear(); }
  void OnLogOut() override {
    items_.clear();
    petSearching_ = make<PetSearching>();  // the next character has other pets
  }

 private:
  Routine refresh();
  Items items_ = empty;
  Ref<PetSearching> petSearching_ = make<PetSearching>();
};

}  // namespace Kelvo
