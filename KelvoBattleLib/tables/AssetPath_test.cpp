/*
 * Checks how asset paths are split, hashed, compared and cached, and that they survive tables and
 * binary data. The round trip reads rows with shortened paths, writes them back with full ones,
 * and repeats this after a binary copy. Exact hashes and bytes are expected because existing data
 * contains them, so a failure there means that stored data would no longer match.
 */
#include "KelvoBattleLib/tables/AssetPath.h"

#include <gtest/gtest.h>

#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/CSVTable.h"
#include "KelvoBattleLib/tables/CSVWriter.h"
#include "KelvoBattleLib/tables/PathList.h"
#include "TovakCoreLib/log/LogLines.h"

namespace KelvoBattleLib {
namespace {

TEST(AssetPath, SplitsIntoArchiveAndAssetName) {
  struct {
    std::string_view path, bundle, assetname;
  } cases[] = {
      {"UI/Atlas/Sword.png", "ui", "Sword.png"},
      {"Characters/Hero01/Body/Hero01.png", "characters/characters_hero01", "Hero01.png"},
      {"Sword.png", "", "Sword.png"},
      {"icon/item/", "icon/icon_item", ""},
  };
  for (auto& [text, bundle, assetname] : cases) {
    AssetPath path(text);
    EXPECT_EQ(path.bundle().view(), bundle);
    EXPECT_EQ(path.assetname().view(), assetname);
    EXPECT_EQ(path.isEmpty(), assetname.empty());
    EXPECT_FALSE(path.isAbsent());
  }
  EXPECT_TRUE(AssetPath("").isAbsent());
  // "icon" is a split bundle, but the only slash is the one before the name, so there is no second
  // folder.
  EXPECT_THROW(AssetPath("icon/x.png"), Error);
}

TEST(AssetPath, HashMatchesStoredData) {
  EXPECT_EQ(AssetPath("abc").hashcode(), 1099313834);
  // The length of 5 keeps the zero character and the "d" in the view; the hash must stop before
  // them.
  EXPECT_EQ(AssetPath(std::string_view("abc\0d", 5)).hashcode(), 1099313834);
  // Both join to "uia.png": bundle "ui" with name "a.png", and no bundle with name "uia.png".
  // Equal hashes therefore don't mean equal paths.
  EXPECT_EQ(AssetPath("ui/a.png").hashcode(), AssetPath("uia.png").hashcode());
}

TEST(AssetPath, ComparesFoldersWithoutCase) {
  TexturePath sword("Icon/Item/Sword.png");
  EXPECT_EQ(sword, TexturePath("icon/item/Sword.png"));
  EXPECT_EQ(sword, ResourcePath("icon/item/Sword.png"));
  EXPECT_FALSE(sword == TexturePath("icon/item/sword.png"));
  // Bundle "ui" and name "x.png" are the same in both, so only the folder comparison can tell them
  // apart.
  EXPECT_FALSE(TexturePath("ui/a/x.png") == TexturePath("ui/b/x.png"));
  EXPECT_EQ(AssetPath(), AssetPath(""));

  Dict<SoundPath, int> volumes{{SoundPath("voice/hero/Hit.wav"), 1}};
  // Both spellings give the bundle "voice/voice_hero" and so the same hash; without that, the
  // lookup could miss the key.
  EXPECT_TRUE(volumes.has(SoundPath("Voice/hero/Hit.wav")));
  EXPECT_TRUE(SoundPath("Voice/hero/Hit.wav").isVoice());
  // "sound" isn't a split bundle, so its second folder "voice" doesn't become part of the bundle.
  EXPECT_FALSE(SoundPath("sound/voice/Hit.wav").isVoice());
}

TEST(AssetPath, CachesTheObjectLoadedForAVariant) {
  const TexturePath icon("ui/a.png");
  auto sprite = make<Buffer>(std::vector<uint8_t>());
  icon.sprite.set(sprite, "grey");
  EXPECT_EQ(icon.sprite.get("grey").object(), sprite.get());
  // Without an argument, get() asks for the empty variant, which isn't the "grey" one that was
  // set.
  EXPECT_FALSE(icon.sprite.get());
  auto copy = icon;
  EXPECT_EQ(copy, icon);
  EXPECT_EQ(copy.path(), "ui/a.png");
  EXPECT_FALSE(copy.sprite.get("grey"));
}

struct Look : CSVTableData {
  Text id;
  TexturePath icon;
  ResourcePath model;
  SoundPath sound;
  MaterialPath material;
  List<TexturePath> more;
  FIELDS(id, icon, model, sound, material, pathList(more))
};
struct Textures : Record {
  List<TexturePath> list;
  FIELDS(pathList(list))
};
struct Sounds : Record {
  List<SoundPath> list;
  FIELDS(list)
};
RECORDS(Look, Textures, Sounds)

TEST(AssetPath, RoundTripsInTablesAndInBinaryForm) {
  LogLines log;
  resourceChecker = [](const AssetPath& path) { return path.bundle() != "lost"; };
  // The first icon has a dot only in a folder and still gets ".png", while "d.mp3" keeps its own
  // extension. The empty entry between the two semicolons is dropped from the list. In row b, "x."
  // gets the whole ".template" after its dot.
  auto looks = readRows<Look>("a,ui/big.icons/a,lost/b,c/d.mp3,e/f.mat,x/1;;x/2.jpg\nb,,x.,,,\n", {},
                              [](auto& e) { FAIL() << toText(e); }, {.headers = false});
  // The checker is global, so it must not stay set for other tests.
  resourceChecker = nullptr;
  // Only the model in column C has the bundle "lost". It is logged with its completed name and
  // still kept in the row.
  EXPECT_EQ(log.take(), std::vector<std::string>{"E checkResource [Look 1,C] lost/b.template"});

  std::string text = "\na,ui/big.icons/a.png,lost/b.template,c/d.mp3,e/f.mat,x/1.png;x/2.jpg\nb,,x..template,,,\n";
  EXPECT_EQ(writeRows(looks, ""), text);
  EXPECT_EQ(writeRows(clone(looks), ""), text);  // after a binary round trip
  EXPECT_EQ(toText(looks[0]->sound), "[SoundPath]c.c/d.mp3");
  EXPECT_EQ(parseResource("lost/b"), looks[0]->model);

  // Textures and resources are stored as text only, sounds and materials with archive, name and hash.
  Look look;
  // Neither path has a folder, so the sound's archive is empty and its name equals its path.
  look.icon = TexturePath("a");
  look.sound = SoundPath("abc");
  EXPECT_EQ(toBytes(look), (std::vector<uint8_t>{0x1e, 1, 'a', 0, 0, 3, 'a', 'b', 'c', 3, 'a', 'b', 'c',  //
                                                 0xaa, 0x32, 0x86, 0x41}));

  // In lists, all asset types are stored the same way.
  Textures textures;
  Sounds sounds;
  textures.list = {TexturePath("ui/a.png"), TexturePath()};
  sounds.list = {SoundPath("ui/a.png"), SoundPath()};
  // Textures get here through pathList() and sounds through their own syncMember(); both end in
  // syncParts().
  EXPECT_EQ(toBytes(textures), toBytes(sounds));
  Textures read;
  // Bytes written from sounds can therefore be read as textures, and the absent second path stays
  // absent.
  fromBytes(toBytes(sounds), read);
  EXPECT_EQ(read.list, textures.list);
}

}  // namespace
}  // namespace KelvoBattleLib
