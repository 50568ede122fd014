/*
 * Checks archives from the outside: each test packs small files into a temporary folder, opens
 * them and compares what it can load. The fixture registers a loader for ".linked" files before a
 * test, and afterwards unloads the archives that are still open, because loaders and open archives
 * are shared by the whole process. Linked assets make references between files visible, across
 * archives as well as in a cycle. Background operations make progress only while waitFor() runs
 * the posted callbacks.
 */
#include "engine/assets/Archive.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <thread>

#include "engine/assets/Manifest.h"
#include "engine/assets/Sprite.h"
#include "engine/assets/Zip.h"
#include "engine/platform/Files.h"
#include "engine/platform/Threads.h"

namespace engine {
namespace {

// Custom asset type whose file contains the name of the asset that it refers to.
struct Linked : Object {
  // These references keep their targets alive, so a cycle of them has to be broken by hand.
  Ref<Linked> next;
  Ref<Texture> picture;
};
// Uses the content as the name for both lookups. As find() returns null for another type,
// "b.linked" sets only `next`, and "a.png" only `picture`.
void loadLinked(AssetFile& file) {
  auto asset = make<Linked>();
  // Must come before the lookups: when a.linked and b.linked refer to each other, the lookup in b
  // then finds the a that was already added.
  file.add(asset);
  asset->next = file.find<Linked>(textOf(file.content()));
  asset->picture = file.find<Texture>(textOf(file.content()));
}

struct ArchiveTest : testing::Test {
  // The process id keeps test processes that run at the same time out of each other's folder.
  std::string folder = testing::TempDir() + "engine_archives" + std::to_string(getpid()) + "/";

  void SetUp() override {
    // An earlier process with the same id may have ended before its TearDown().
    files::remove(folder);
    fileLoaders().set(".linked", loadLinked);
  }
  // The loop relies on unload() to take the archive out of opened().
  void TearDown() override {
    while (!Archive::opened().isEmpty()) Archive::opened().last()->unload();
    fileLoaders().remove(".linked");
    files::remove(folder);
  }

  // Returns the path of the zip file. A second call with the same name replaces the file.
  std::string pack(const std::string& name, std::initializer_list<std::pair<const char*, std::string>> entries) {
    ZipWriter zip(0);
    for (auto& [entry, content] : entries) zip.add(entry, bytesOf(content));
    files::write(folder + name, zip.finish());
    return folder + name;
  }
  // One row of `width` pixels with four bytes each. The tests tell pictures apart by their width
  // alone.
  static std::string picture(int width) {
    Bytes pixels;
    pixels.resize(width * 4);
    return std::string(textOf(make<Texture>(width, 1, pixels)->toPng()));
  }
};

// Delivers results on the calling thread, as archives are for the main thread only. There is no
// timeout, so an operation that never completes hangs the test.
void waitFor(const AsyncOp& op) {
  while (!op.done()) {
    runPosted();
    std::this_thread::yield();
  }
}

TEST_F(ArchiveTest, FindsAssetsByTypeAndByNameIgnoringCase) {
  auto archive = Archive::open(pack("ui", {{"assets/data/ui/Rules.txt", "be kind"}, {"assets/data/ui/a.scene", "{}"}}));
  auto rules = archive->load<TextAsset>("Assets/Data/UI/rules.TXT");
  // Stops the test here if nothing was found, since the next line dereferences the result.
  ASSERT_TRUE(rules);
  EXPECT_EQ(rules->text(), "be kind");
  EXPECT_EQ(archive->load<TextAsset>("assets/data/ui/rules"), rules);
  // A .txt file has no loader and became a TextAsset, so the cast to Texture gives null although
  // the name exists.
  EXPECT_FALSE(archive->load<Texture>("assets/data/ui/rules.txt"));
  EXPECT_FALSE(archive->load<TextAsset>("assets/data/ui/other.txt"));
  // Names keep their case, and upper case sorts first: "R" is 82 and "a" is 97.
  EXPECT_EQ(archive->names(), (List<Text>{"assets/data/ui/Rules.txt", "assets/data/ui/a.scene"}));
  EXPECT_EQ(archive->scenes(), List<Text>{"assets/data/ui/a.scene"});
}

TEST_F(ArchiveTest, FolderWorksLikeAnArchive) {
  // Each file contains its own relative path, which shows below which file was read.
  for (auto name : {"ui/b.txt", "ui/a.scene", "c.txt"}) files::write(folder + name, name);
  auto archive = Archive::ofFolder(folder, "assets/data/");
  EXPECT_EQ(archive->names(), (List<Text>{"assets/data/c.txt", "assets/data/ui/a.scene", "assets/data/ui/b.txt"}));
  EXPECT_EQ(archive->load<TextAsset>("assets/data/UI/b")->text(), "ui/b.txt");
  EXPECT_TRUE(Archive::opened().isEmpty());
}

TEST_F(ArchiveTest, ReferencesFindDependenciesAndOutliveTheArchive) {
  // Dependencies use the name in archive.json, "font", and not the file name "font_1".
  auto font = Archive::open(pack("font_1", {{"archive.json", R"({"name":"font"})"}, {"far.png", picture(3)}}));
  // Stays open without a variable, because opened() holds a Ref. The archive "ui" doesn't list it
  // as a dependency, so hidden.png must not be found from there.
  Archive::open(pack("other_1", {{"archive.json", R"({"name":"other"})"}, {"hidden.png", picture(4)}}));
  auto ui = Archive::open(pack("ui_1", {{"archive.json", R"({"name":"ui","dependencies":["font"]})"},
                                        {"a.linked", "b.linked"},
                                        {"b.linked", "a.linked"},
                                        {"far.linked", "FAR.png"},
                                        {"hidden.linked", "hidden.png"}}));
  auto a = ui->load<Linked>("a.linked");
  EXPECT_EQ(a->next->next, a);
  // Breaks the cycle, as the two assets would otherwise keep each other in memory after the test.
  a->next->next = nullptr;

  auto far = ui->load<Linked>("far.linked");
  // The reference leads to the object that the other archive has cached, not to a second copy.
  EXPECT_EQ(far->picture, font->load<Texture>("far.png"));
  EXPECT_FALSE(ui->load<Linked>("hidden.linked")->picture);

  ui->unload();
  font->unload();
  EXPECT_TRUE(ui->isDestroyed());
  EXPECT_FALSE(ui->load<Linked>("far.linked"));
  // The linked asset holds a Ref to the texture, which therefore outlives both archives.
  EXPECT_EQ(far->picture->width(), 3);
}

TEST_F(ArchiveTest, UnusedAssetsAreFreed) {
  auto archive = Archive::open(pack("ui", {{"a.png", picture(2)}, {"b.png", picture(3)}, {"a.linked", "a.png"}}));
  auto linked = archive->load<Linked>("a.linked");
  // A raw pointer doesn't count as a reference, so only the sprite below keeps this texture from
  // being freed.
  Texture* b = archive->load<Texture>("b.png").get();
  Ref<Sprite> held = archive->load<Sprite>("b.png");
  Archive::freeUnused();
  EXPECT_EQ(archive->load<Texture>("b.png"), b);
  EXPECT_EQ(archive->load<Linked>("a.linked"), linked);
  EXPECT_EQ(archive->load<Texture>("a.png"), linked->picture);

  Ref<Texture> picture = linked->picture;
  linked = nullptr;
  // Now only the texture of a.png is referenced from outside. The linked asset can go, and so can
  // any sprite of a.png.
  Archive::freeUnused();
  // A remaining sprite or linked asset would hold the texture too, and make the count at least 3.
  EXPECT_EQ(picture->refCount(), 1 + 1);  // held by the archive and by this variable
  // The entry of a.png has lost its sprite and must be loaded again, yet the texture that is still
  // in use has to remain the same object.
  EXPECT_EQ(archive->load<Sprite>("a.png")->texture()->width(), 2);
  EXPECT_EQ(archive->load<Texture>("a.png"), picture);
}

TEST_F(ArchiveTest, LoadsInTheBackground) {
  Ref<Archive> archive;
  auto opening = Archive::openAsync(pack("ui", {{"a.txt", "text"}}), [&](Ref<Archive> opened) { archive = opened; });
  // Relies on completion being delivered by runPosted(), which hasn't been called yet.
  EXPECT_FALSE(opening->done());
  waitFor(*opening);
  ASSERT_TRUE(archive);

  auto load = archive->loadAsync("A.txt");
  EXPECT_FALSE(load->asset<TextAsset>());
  waitFor(*load);
  // Background loading and load() share one cache, so both return the same object.
  EXPECT_EQ(load->asset<TextAsset>(), archive->load<TextAsset>("a.txt"));
  EXPECT_FALSE(load->asset<Texture>());

  auto missing = archive->loadAsync("b.txt");
  auto late = archive->loadAsync("a.txt");
  // Unloads while both operations are pending. They still have to complete, without assets, or
  // waitFor() would never return.
  archive->unload();
  waitFor(*missing);
  waitFor(*late);
  EXPECT_FALSE(missing->asset<TextAsset>());
  EXPECT_FALSE(late->asset<TextAsset>());

  bool refused = false;
  // The temporary Ref lives until the end of the full expression, and so keeps the operation valid
  // while waitFor() polls it.
  waitFor(*Archive::openAsync(folder + "none", [&](Ref<Archive> opened) { refused = !opened; }));
  EXPECT_TRUE(refused);
}

TEST_F(ArchiveTest, DamageAffectsOnlyOneAsset) {
  std::string file = pack("ui", {{"bad.txt", "some content"}, {"good.txt", "text"}, {"no.png", "no picture"}});
  std::string bytes = files::readText(file);
  // Seven bytes replace seven, so the offsets and sizes in the zip still fit, and only the
  // checksum of bad.txt is wrong. The text must be stored uncompressed: if find() had no match,
  // replace() would throw std::out_of_range.
  bytes.replace(bytes.find("content"), 7, "c0ntent");
  files::write(file, bytes);
  auto archive = Archive::open(file);
  EXPECT_FALSE(archive->load<TextAsset>("bad.txt"));
  EXPECT_FALSE(archive->load<Texture>("no.png"));
  EXPECT_TRUE(archive->load<TextAsset>("good.txt"));
  files::write(file, "no archive at all");
  EXPECT_THROW(Archive::open(file), Error);
}

TEST_F(ArchiveTest, LoadsSpritesFromImagesAndAtlases) {
  auto archive = Archive::open(pack(
      "ui",
      {{"sheet.png", picture(8)},
       {"ui.atlas", R"({"tag":"ui","texture":"sheet.png","sprites":[{"name":"sword","x":2,"width":4,"height":1}]})"},
       {"icons/sword.png.sprite", R"({"atlas":"ui","shape":{"name":"sword"}})"},
       {"icons/cut.sprite", R"({"texture":"sheet.png","shape":{"x":1,"width":2,"height":1,"pivotX":0}})"}}));
  EXPECT_EQ(archive->load<Sprite>("sheet.png")->shape().width, 8);
  EXPECT_EQ(archive->load<Sprite>("icons/cut")->shape().pivotX, 0);
  EXPECT_EQ(archive->sprites("ui.atlas").size(), 1);

  // The sprite has the name of its original image, which was moved into the atlas.
  auto sword = archive->load<Sprite>("icons/Sword.png");
  ASSERT_TRUE(sword);
  // Without a listener the sprite doesn't count this call as its request, so it can still ask
  // later.
  EXPECT_FALSE(sword->texture());  // no listener can provide the atlas yet
  int requests = 0;
  // Keeps the reply, to answer only after more calls have been made.
  AtlasReply reply;
  auto listening = onAtlasRequest().listen([&](Text tag, AtlasReply answer) {
    EXPECT_EQ(tag, "ui");
    ++requests;
    reply = answer;
  });
  EXPECT_FALSE(sword->texture());
  EXPECT_FALSE(sword->texture());
  EXPECT_EQ(sword->shape().width, 0);
  // The three calls above share a single request.
  EXPECT_EQ(requests, 1);
  reply(archive->load<SpriteAtlas>("ui.atlas"));
  // The atlas refers to the cached texture of sheet.png, so both ways lead to the same object.
  EXPECT_EQ(sword->texture(), archive->load<Texture>("sheet.png"));
  EXPECT_EQ(sword->shape().width, 4);
}

TEST_F(ArchiveTest, ManifestListsAllArchives) {
  auto archive = Archive::open(files::read(pack("Android", {{"AssetBundleManifest.manifest", R"({"archives":{
      "ui":{"hash":"d41d8cd98f00b204e9800998ecf8427e","dependencies":["font","shaders"]},
      "font":{"hash":"d41d8cd98f00b204e9800998ecf8427f"}}})"}})));
  auto manifest = archive->load<Manifest>("AssetBundleManifest");
  ASSERT_TRUE(manifest);
  EXPECT_EQ(manifest->dependencies("ui"), (List<Text>{"font", "shaders"}));
  EXPECT_EQ(manifest->hash("ui"), md5({}));
  // The entry has no "dependencies" in the JSON, so the field keeps its default, an empty list.
  EXPECT_TRUE(manifest->dependencies("font").isEmpty());
  EXPECT_EQ(manifest->hash("none"), Hash128());
}

}  // namespace
}  // namespace engine
