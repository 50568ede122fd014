/*
 * Holds a character's sequences by name, lets priorities decide which one runs, and falls back to
 * moving or idling when it is done. StartSequence looks the name up and handles the change
 * callback, then play compares priorities and makes the switch. Each update first ages the
 * priority, then replaces an ended sequence, then considers idle poses, so each step sees what the
 * one before it started. Weapon visibility is only noted at the start of a sequence and applied by
 * update.
 */
#include "engine/play/ShowRandom.h"
#include "Kelvo/effects/EffectTargetPos.h"
#include "Kelvo/effects/Sequence.h"
#include "Kelvo/world/models/Character.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/random/RandomPicks.h"

// Starts the sequences of a character, and chooses the next one when a sequence has ended.
namespace Kelvo {

static bool contains(const Text& text, std::string_view part) { return text.view().find(part) != std::string::npos; }

Character::Character(uint64_t selfId, const RaceType& race, const CreateOptions& options)
    : raceType(race), chrData(Data::GetChrData(race)), selfId_(selfId), myChr_(options.myChr), boss_(options.boss) {
  // Must come before the choice of the idle sequence, which asks HasSequence.
  CreateSequences();
  if (!options.preferIdleSeq.isEmpty() && HasSequence(options.preferIdleSeq))
    idleSeq_ = options.preferIdleSeq;
  else if (!HasSequence("idle") && HasSequence("LobbyAni_stand"))
    idleSeq_ = "LobbyAni_stand";
  // Kept so that play can go back to this choice after idle poses.
  idleSeqInited_ = idleSeq_;
}

void Character::CreateSequences() {
  auto seqId = chrData ? chrData->GetSeqId() : RaceType();
  if (seqId.isAbsent()) return;
  auto table = Data::table<SeqTable>();
  auto rows = table ? table->GetSeqs(seqId) : nullptr;
  if (!rows) return Logger::error(format("No SeqTable {0} {1}", raceType, seqId));
  for (auto [name, row] : *rows) {
    if (auto seq = Sequence::create(name, row.get()))
      seqMap_.set(name, seq);
    else
      Logger::error("seq is null: " + toText(raceType));
  }
}

Text Character::CurSequence() const { return curSequence_ ? curSequence_->name : ""; }

bool Character::StartSequence(const Text& seqname, const Start& start) {
  if (seqname.isAbsent()) return false;
  auto* known = seqMap_.find(seqname);
  if (!known) {
    Logger::warning((start.target ? "" : toText(raceType) + " ") + "NoSeq " + seqname.str());
    // The null entry makes later requests for this name pass the lookup, so the warning comes only
    // once. play ignores the null, and StartSequence then returns true.
    seqMap_.set(seqname, nullptr);
    return false;
  }
  auto seq = *known;
  if (!start.target) {
    // The callbacks are swapped before play compares priorities, so a refused sequence also
    // triggers the old one and leaves its own behind. Sequences with a target do not touch the
    // callback.
    auto changed = std::exchange(onChangeSequence_, start.onChange);
    if (changed && curSequence_ && curSequence_->name != seqname) changed();
  }
  shouldShowWeapon_ = start.showWeapon;
  play(seq, start);
  return true;
}

void Character::play(const Ref<Sequence>& seq, const Start& start) {
  if (!seq) return;
  if (auto running = curSequence_) {
    // Equal priority interrupts: 10 replaces 10, but 0 does not replace 10. With nothing running,
    // every priority is accepted.
    if (start.priority < curSeqPriority_) return;
    running->Stop(*this, EffectSpawner::Stop::Stop);
  }
  // Serves as the target when the caller gives none, so the sequence then aims at the character's
  // own position.
  auto here = make<EffectTargetPos>(soundPos(), EffectTargetPos::Owner{myChr(), selfId_, hidden});
  seq->playNow = start.playNow;
  seq->Start(*this, start.target ? start.target : Live<IEffectTarget>(*here), start.effect, start.attacker,
             start.onComplete);
  curSequence_ = seq;
  curSeqPriority_ = start.priority;
  curSeqPriorityDuration_ = start.priorityDuration;
  // A negative duration holds the priority without a time limit, while 0 runs out at the next
  // update.
  curSeqPriorityTimeout_ = start.priorityDuration >= 0;

  // Any other sequence ends the idle poses, but not the pose after a battle.
  bool stays = contains(idleSeq_, "victory") || contains(idleSeq_, "defeat") || contains(idleSeq_, "die");
  // With LobbyAni_stand as idle sequence, starting "hit" restores the initial one; with "victory"
  // it is kept.
  if (myChr_ && !stays && !contains(seq->name, "LobbyAni_") && !contains(seq->name, "select_ani"))
    idleSeq_ = idleSeqInited_;
}

void Character::StopSequence(const Text& seqname, bool stopAnimation, bool stopEffect) {
  // An absent name stops whatever is running.
  if (!curSequence_ || (!seqname.isAbsent() && curSequence_->name != seqname)) return;
  auto stopped = std::exchange(curSequence_, nullptr);
  if (stopAnimation) StopAnimation();
  if (stopEffect) stopped->Stop(*this, EffectSpawner::Stop::Terminate);
}

void Character::StartIdleSequence(bool force) {
  // With `force`, the priority is held for one frame.
  StartSequence(idleSeq_, {.priority = force ? 30 : 0, .priorityDuration = force ? 0.f : -1});
}

void Character::setMoving(bool moving) {
  if (std::exchange(moving_, moving) == moving) return;
  if (!moving)
    StopSequence(moveSeq_, false, true);
  else if (!moveSeq_.isEmpty())
    StartSequence(moveSeq_, {.priority = moveSeqPriority_});
}

void Character::SetMoveSeq(const Text& seqname, int priority) {
  // Nothing is started here. A character that is already moving takes the new sequence up when the
  // current one has ended.
  moveSeq_ = seqname;
  moveSeqPriority_ = priority;
}

void Character::Die(bool knockback) { StartSequence(knockback ? "die2" : "die1", {.priority = 100}); }

// --- per-frame update

void Character::update() {
  if (!model) return;
  endPriority();
  returnToIdleOrMove();
  playIdlePoses();
  updateFacialAni();
  if (effectSpawner) effectSpawner->update();
  if (showingWeapon_ == shouldShowWeapon_) return;
  showingWeapon_ = shouldShowWeapon_;
  showEquipment(PartType::Weapon, showingWeapon_);
  showEquipment(PartType::Shield, showingWeapon_);
}

void Character::endPriority() {
  if (!curSequence_ || !curSeqPriorityTimeout_) return;
  curSeqPriorityDuration_ -= frameTime.delta;
  // Only the priority ends, not the sequence. It falls to 1, so a sequence of priority 0 is still
  // refused.
  if (curSeqPriorityDuration_ <= 0 && !moveSeq_.isEmpty()) curSeqPriority_ = 1;
}

// Returns to the move or idle sequence when the current one has ended.
void Character::returnToIdleOrMove() {
  // At an action speed of 0 nothing is replaced, so a paused character stays as it is.
  if ((curSequence_ && !Sequence::IsDone(*this)) || actionAniSpeed_ <= 0) return;
  // Cleared before the start below, so that play neither stops the ended sequence nor compares
  // with its priority.
  curSequence_ = nullptr;
  curSeqPriority_ = -1;
  if (moving_ && !moveSeq_.isEmpty()) {
    StartSequence(moveSeq_, {});
  } else if (!idleSeq_.isEmpty()) {
    StartSequence(idleSeq_, {});
    idleSeqDuration_ = idleDurationLimit;
  }
}

// The player's own hero plays idle poses after standing still for a while.
void Character::playIdlePoses() {
  if (!myChr_ || onPositionedUI_ || !curSequence_) return;
  if (curSequence_->name == "idle") {
    idleSeqDuration_ -= frameTime.delta;
    if (idleSeqDuration_ > 0) return;
    idleSeqDuration_ = idleDurationLimit;
    if (!HasSequence("LobbyAni_stand")) return;
    // Being the idle sequence now, it is also what returnToIdleOrMove starts after each pose.
    idleSeq_ = "LobbyAni_stand";
    StartSequence(idleSeq_, {});
  } else if (contains(curSequence_->name, "LobbyAni_")) {
    peacefulSeqDuration_ += frameTime.delta;
    if (peacefulSeqDuration_ < peacefulDurationLimit) return;
    peacefulSeqDuration_ = 0;
    List<Text> pieces = empty;
    // Skips the null entries of unknown names, and the standing sequence, which is the rest
    // between the poses.
    for (auto [name, seq] : seqMap_)
      if (seq && contains(name, "LobbyAni_") && name != "LobbyAni_stand") pieces.add(name);
    if (!pieces.isEmpty()) StartSequence(Pick(pieces, showRandom()), {});
  }
}

}  // namespace Kelvo
