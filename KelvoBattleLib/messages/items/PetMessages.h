/*
 * Defines the requests that a client makes about its pets, each with its answer nested as Result.
 * The number given to Request or Reply is the code of the message, and FIELDS names the members
 * that make up its content. Records such as PetSchema are only forward-declared, so a source file
 * that needs their contents must include the record headers itself.
 */
#pragma once
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {

struct MaterialSchema;
struct PetSchema;
struct RewardInfo;
struct SearchEndTime;

struct ChangePet : Request<275> {
  uint64_t petId = 0;  // 0 for no pet
  FIELDS(petId)

  struct Result : Reply<1064> {
    uint64_t petId = 0;
    FIELDS(petId)
  };
};

struct ChangePetName : Request<288> {
  uint64_t petId = 0;
  Text nameToChange;
  FIELDS(petId, nameToChange)

  struct Result : Reply<1076> {
    FIELDS()
  };
};

struct LockPet : Request<1481> {
  uint64_t id = 0;
  bool islocked = false;
  FIELDS(id, islocked)

  struct Result : Reply<1484> {
    // The reply has the new state but no pet id, so the id is known only from the request.
    bool islocked = false;
    FIELDS(islocked)
  };
};

struct LevelUpPet : Request<281> {
  uint64_t petId = 0;
  List<uint64_t> itemUids;  // items to feed to the pet, like the materials
  List<Ref<MaterialSchema>> materials;
  FIELDS(petId, itemUids, materials)

  struct Result : Reply<1069> {
    Ref<PetSchema> pet;
    FIELDS(pet)
  };
};

struct StrengthenPet : Request<282> {
  uint64_t petId = 0;
  List<ItemType> stones;
  FIELDS(petId, stones)

  struct Result : Reply<1070> {
    Ref<PetSchema> pet;
    // A failed attempt still gets a normal reply, with false here.
    bool success = false;
    FIELDS(pet, success)
  };
};

struct PromotePet : Request<283> {
  uint64_t petId = 0;
  uint64_t composePetId = 0;  // pet that is used up
  List<ItemType> stones;
  FIELDS(petId, composePetId, stones)

  struct Result : Reply<1071> {
    Ref<PetSchema> pet;
    bool success = false;
    List<Ref<MaterialSchema>> returnStones;
    FIELDS(pet, success, returnStones)
  };
};

struct CombinePet : Request<290> {
  List<uint64_t> materialPets;
  FIELDS(materialPets)

  struct Result : Reply<1078> {
    // A count, not a flag as in PromotePet, with a single reward for the whole request.
    int successCount = 0;
    Ref<RewardInfo> reward;
    uint64_t mailId = 0;  // 0 unless the reward was sent by mail
    FIELDS(successCount, reward, mailId)
  };
};

struct GivePet : Request<280> {
  uint64_t petId = 0;
  List<Ref<MaterialSchema>> materials;  // presents for the pet
  FIELDS(petId, materials)

  struct Result : Reply<1068> {
    Ref<PetSchema> petInfo;
    FIELDS(petInfo)
  };
};

struct SellPet : Request<276> {
  List<uint64_t> petIds;
  FIELDS(petIds)

  struct Result : Reply<1065> {
    FIELDS()
  };
};

struct RecallPet : Request<284> {
  // The request names no pet; the reply tells which one it is in selectedPetId.
  FIELDS()

  struct Result : Reply<1072> {
    uint64_t selectedPetId = 0;
    FIELDS(selectedPetId)
  };
};

struct SendSearchPet : Request<278> {
  List<uint64_t> petIds;
  FIELDS(petIds)

  struct Result : Reply<1066> {
    List<Ref<SearchEndTime>> searchEndTimes;
    FIELDS(searchEndTimes)
  };
};

// Collects what a pet has found.
struct RecvSearchPet : Request<279> {
  // Takes one pet for each request, while SendSearchPet takes a list.
  uint64_t petId = 0;
  FIELDS(petId)

  struct Result : Reply<1067> {
    Ref<RewardInfo> reward;
    FIELDS(reward)
  };
};

}  // namespace KelvoBattleLib
