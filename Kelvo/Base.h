/*
 * Declares types of the battle library and the engine by name alone and opens both namespaces
 * inside Kelvo, so that headers can hold pointers and references to these types without including
 * their definitions. Code that uses a member, derives from such a type or needs its size must
 * include the header that defines it.
 */
#pragma once
#include "engine/Base.h"
#include "KelvoBattleLib/Base.h"
#include "TovakCoreLib/base/Event.h"

namespace KelvoBattleLib {  // forward declarations for headers of the client
struct AvatarGuildSchema;
class BattleSimulation;
struct ChrData;
class Entity;
struct FieldData;
struct IBelongItem;
struct ItemData;
struct ItemSchema;
struct MaterialSchema;
class Monster;
class MonsterAbilityContext;
struct MonsterInfo;
struct NetMsgResult;
struct NpcPointData;
struct PetData;
struct PetSchema;
struct QuestInfo;
struct RewardInfo;
struct RewardItem;
class Skill;
struct SkillData;
struct StoreData;
struct TeamInfo;
struct VehicleData;
struct VehicleSchema;
}  // namespace KelvoBattleLib

namespace engine {  // forward declarations for headers of screens
class AnimationPlayer;
class Button;
class Camera;
class Canvas;
class Dropdown;
class Graphic;
class GridLayout;
class Image;
class Label;
class LayoutGroup;
class Material;
class Particles;
class PlainLabel;
class Rect;
class ScrollView;
class Slider;
class Sprite;
class TextInput;
class Texture;
class TimelinePlayer;
}  // namespace engine

namespace Kelvo {
using namespace engine;
using namespace KelvoBattleLib;
}  // namespace Kelvo
