#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

// A reminder about the state of the character.
struct IGameNotificationItem : Object {
  ENUM(NotificationState, Invalid, Waiting, Show);  // invalid items are removed, and only those with Show are visible
  virtual NotificationState GetState() const = 0;
  virtual int GetPriority() const = 0;  // highest first
  virtual Text GetTitle() const = 0;
  virtual Text GetDesc() const = 0;
  virtual uint32_t GetEndTime() const = 0;  // when to call Update() next; 0 for every check
  virtual void Update() = 0;
  virtual void OnClick() = 0;
};

// Reminds the player of the pet whose search ends next.
class PetSearching : public IGameNotificationItem {
 public:
  NotificationState GetState() const override;
  int GetPriority() const override { return 1; }
  Text GetTitle() const override;
  Text GetDesc() const override;
  uint32_t GetEndTime() const override;
  void Update() override;  // notifies the player when the pet is back
  void OnClick() override;

 private:
  Ref<PetSchema> searchingPet_;
  int finishedCount_ = 0;
};

// Updates the reminders while the player is in a field or dungeon.
class GameNotificationManager : public Module<GameNotificationManager> {
 public:
  using Items = List<Ref<IGameNotificationItem>>;
  void RefreshPet() { petSearching_->Update(); }
  void FireListUpdated();
  Event<const Items&> OnListUpdated;  // visible items, by priority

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
