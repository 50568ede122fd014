/*
 * Tests the choice of parts with small item tables built in memory. Items and expected results are
 * written as short texts: read() turns a text into the parts of an item, and write() turns the
 * chosen parts back into a text to compare. The fixture's item() adds a row and a model to the
 * tables and returns an item of that type, which the tests pass to chosen().
 */
#include "Kelvo/world/models/Outfit.h"

#include "Kelvo/world/models/ModelChecks.h"
#include "TovakCoreLib/log/LogLines.h"

namespace Kelvo {
namespace {

using enum ItemSlotType;

// Reads a list of parts: "Head:hood Face:" describes two, the second of which has nothing to show.
List<Ref<const EquipInfo>> read(std::string_view text) {
  List<Ref<const EquipInfo>> parts = empty;
  std::istringstream words{std::string(text)};
  for (std::string word; words >> word;) {
    auto colon = word.find(':');
    auto& part = asMutable(parts.add(make<EquipInfo>()));
    part.partType = parseEnum<PartType>(word.substr(0, colon));
    // For "Head:hood" the path is "hood". For "Face:" the colon is the last character, so the path
    // stays absent. Each word needs its colon: without one, npos + 1 wraps to 0 and the whole word
    // becomes the path.
    if (colon + 1 < word.size()) part.resrcPath = ResourcePath(word.substr(colon + 1));
  }
  return parts;
}

std::string write(const Outfit::Parts& parts) {
  std::string text;
  for (auto& part : parts)
    text += (text.empty() ? "" : " ") + std::string(toText(part.partType)) + ":" + part.resrcPath.path().str();
  return text;
}

struct OutfitTest : testing::Test {
  OutfitTest() {
    // Just face and body get a path, so the other default parts show up in the expected texts with
    // nothing after the colon.
    auto meshes = make<DefaultMeshes>();
    meshes->face = ResourcePath("face");
    meshes->body = ResourcePath("skin");
    asMutable(Data::row<ChrModelTable>(hero)).defaultmeshes = meshes;
    rows.put(types);
    rows.put(models);
  }
  Ref<ItemSchema> item(ItemSlotType slot, const char* parts) {
    auto row = make<ItemData>();
    // Each call adds a row, so the count gives a new id every time: 90000, 90001 and so on.
    row->id = ItemType(90000 + types->Count());
    row->slot = slot;
    // Slots below Mask_Equip are costumes. The kind has to match the slot, because the costume
    // rules look at both.
    bool costume = int(slot) < int(Mask_Equip);
    row->kindType = costume ? ItemKindType::Costume : ItemKindType::Equip;
    row->kindCategory = costume ? ItemKindCategory::Costume : ItemKindCategory::Equippment;
    types->Add(row);
    auto look = make<ItemEquipInfo>();
    look->races = {hero};
    look->equips = read(parts);
    auto model = make<ItemModelData>();
    model->id = row->id;
    model->equipInfos = {look};
    models->Add(model);
    return ItemSchema::createTmp(row->id);
  }
  std::string chosen(const List<Ref<ItemSchema>>& items, Outfit::Order order = Outfit::Order::CostumesFirst) {
    return write(Outfit::choose(*Data::GetChrData(hero), items, order));
  }

  // Has to stay above the items, like both tables: members are initialised in the order of their
  // declaration, and item() uses these.
  const RaceType hero{"Crusader"};
  ModelRows rows;
  const Ref<ItemTable> types = make<ItemTable>();
  const Ref<ItemModelTable> models = make<ItemModelTable>();

  // The slot decides the order and not which parts an item may have, so the helmet can use a boots
  // slot and still offer HeadTop. An empty "Face:" asks to hide the face.
  const Ref<ItemSchema> set = item(Costume_Set, "Body:set Foot:set"), mask = item(Costume_Face, "Face:mask"),
                        hair = item(Costume_Hair, "Head:hair"), hood = item(Costume_Hair, "Head:hood Face:"),
                        hat = item(Costume_Hat, "HeadTop:hat"), smile = item(Costume_Glasses, "FacialAni:"),
                        armour = item(Equip_Arm, "Body:armour Hand:armour"), plate = item(Equip_Arm, "Body:plate"),
                        helmet = item(Equip_Boots, "HeadTop:helmet Face:");
};

// In the second case the set comes first and takes Body and Foot, so the armour adds just its
// Hand. In the case of the helmet, its empty face removes both the mask and the default face. With
// the hair costume, which has no such part, the default face stays.
TEST_F(OutfitTest, UsesTheFirstItemWithAPart) {
  struct Case {
    const char* what;
    List<Ref<ItemSchema>> items;
    std::string parts;
  } cases[] = {
      {"bare", empty, "Head: Face:face Body:skin Hand: Foot: Weapon:"},
      {"the set over armour", {armour, set}, "Head: Face:face Body:set Hand:armour Foot:set Weapon:"},
      {"costumes over the set",
       {item(Costume_Wing, "Foot:wings"), set},
       "Head: Face:face Body:set Hand: Foot:wings Weapon:"},
      {"nothing new", {set, plate}, "Head: Face:face Body:set Hand: Foot:set Weapon:"},
      {"a face of its own", {smile}, "Head: Face:face Body:skin Hand: Foot: Weapon: FacialAni:"},
      {"a mask", {mask}, "Head: Face:mask Body:skin Hand: Foot: Weapon:"},
      {"a helmet hides the face", {helmet, mask}, "Head: Body:skin Hand: Foot: Weapon: HeadTop:helmet"},
      {"so does a hood", {hood, mask}, "Head:hood Body:skin Hand: Foot: Weapon:"},
      {"but hair alone decides", {hair, helmet}, "Head:hair Face:face Body:skin Hand: Foot: Weapon: HeadTop:helmet"},
  };
  for (auto& [what, items, parts] : cases) EXPECT_EQ(chosen(items), parts) << what;
}

TEST_F(OutfitTest, OrderBySlotIgnoresCostumeRules) {
  // The hood's empty face is skipped here instead of hiding the face, so the default one fills the
  // gap.
  EXPECT_EQ(chosen({armour, set, hood}, Outfit::Order::BySlot),
            "Head:hood Face:face Body:set Hand:armour Foot:set Weapon:");
  // The hat's slot sorts before the helmet's, so the hat takes HeadTop although the helmet is
  // listed first.
  EXPECT_EQ(chosen({helmet, hat}, Outfit::Order::BySlot), "Head: Face:face Body:skin Hand: Foot: Weapon: HeadTop:hat");
}

TEST_F(OutfitTest, UsesTheDefaultWeaponOfTheRace) {
  auto sword = make<EquipInfo>(*read("Weapon:sword")[0]);
  auto& model = asMutable(Data::row<ChrModelTable>(hero));
  // Without default meshes there are no empty parts in the result, and the type Weapon stays free
  // for the sword.
  model.defaultmeshes = nullptr;
  model.defaultWeapon = sword;
  EXPECT_EQ(chosen({plate}), "Body:plate Weapon:sword");
  EXPECT_EQ(chosen({item(Equip_Weapon, "Weapon:axe")}), "Weapon:axe");
}

TEST_F(OutfitTest, LogsAndSkipsMissingItems) {
  LogLines log;
  // The mask is needed as a second item, since the error is logged when two items are compared.
  EXPECT_EQ(chosen({nullptr, mask}), "Head: Face:mask Body:skin Hand: Foot: Weapon:");
  // Checks just the start of the line, because the null item may be either side of the comparison.
  EXPECT_EQ(log.take().at(0).substr(0, 4), "E l:");
}

}  // namespace
}  // namespace Kelvo
