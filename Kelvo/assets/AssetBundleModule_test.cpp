/*
 * Tests the start and the download of archives with two folders below one temporary folder: one
 * plays the host, the other the device. A test publishes zip archives, which writes them to the
 * host folder and lists them in the status data, then calls start(), download() and end(), and
 * looks at the device folder and the messages. The watcher collects log lines and errors, and the
 * frame loop stops at the first error. Archives must be published before start(), which writes the
 * manifest only if the status data lists none. A test that wants a new manifest therefore removes
 * or publishes "Android" itself.
 */
#include "Kelvo/assets/AssetBundleModule.h"

#include <gmock/gmock.h>

#include <thread>

#include "engine/net/TestServer.h"
#include "engine/platform/Files.h"
#include "engine/ResetAtStart.h"
#include "engine/scene/Scene.h"
#include "Kelvo/assets/AssetBundleManager.h"
#include "Kelvo/assets/AssetBundleUtil.h"
#include "Kelvo/assets/CompressHelper.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "TovakCoreLib/util/Json.h"

namespace Kelvo {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

// Serves as the name of the archive, as the folder below the device folder where its files are
// unpacked, and as the key for FileSystemDataProvider.
constexpr const char* texts = "customassetbundles/binlocalstring";

// Each start() creates a new watcher, so errors, lines and the paused time begin empty for every
// run of the application.
struct Watcher : Component, IModuleEventHandler {
  std::vector<std::string> errors, lines;
  float bytes = 0;
  float wait = 0;        // duration of the next frame in seconds
  bool pausing = false;  // between a failure and the next attempt
  float paused = 0;      // seconds
  Text shown;
  // Static, because a test sets it before start() has created the watcher.
  static inline bool serverStalls;
  void OnError(const Text& error, ErrorNextAction next) override {
    EXPECT_EQ(next, ErrorNextAction::QuitApp);
    errors.push_back(error.str());
  }
  void OnLog(const Text& line) override {
    lines.push_back(line.str());
    // Lines about a failed attempt end with the reason in parentheses, such as "ui - 5 (The size
    // is wrong)". The ordinary line "LoadAssetBundlesFromServer" does not, so it starts no pause.
    pausing = line.view().ends_with(')');
  }
  void OnLoadStep(ModuleBase&, const Text& step, float progress, float curRate, float) override {
    EXPECT_LE(curRate, 1);
    // An absent step marks the beginning of the next attempt, which ends the pause.
    if (step.isAbsent()) {
      pausing = false;
    } else {
      bytes += progress;
      shown = step;
    }
    // The stalling server sends 5 of the 10 bytes that it announces, so the rate stays at 0.5. One
    // frame of 16 seconds then lets the delay pass without real waiting.
    if (step.isAbsent() && curRate == 0.5f && serverStalls) wait = 16;
  }
};

// A device, and a host with archives that the test publishes.
struct AssetsTest : KelvoTest {
  // The folder is emptied first, because all tests of a process use the same path. The texts are
  // published here because start() fails without them.
  AssetsTest() {
    files::remove(folder);
    files::setDataFolder(device);
    publishFiles(texts, {{"greeting.txt", "hello"}});
  }
  // The data folder and the folder of the texts are global, so the next test would otherwise
  // inherit paths that no longer exist.
  ~AssetsTest() override {
    files::setDataFolder(before);
    files::remove(folder);
    FileSystemDataProvider::addAssetBundleFolder(texts, textsBefore);
  }

  using Entries = std::initializer_list<std::pair<std::string_view, std::string_view>>;
  static Bytes zip(Entries entries) {
    ZipWriter zip(0);
    for (auto& [name, content] : entries) zip.add(name, bytesOf(content));
    return zip.finish();
  }
  // The same entry goes into the status data and into "all". A test can change it through the
  // returned reference, for example its URL or "additional", and the change is still there after
  // end().
  AssetUrl& publish(const Text& name, Entries entries, const List<Text>& dependencies = empty) {
    auto content = zip(entries);
    auto url = make<AssetUrl>();
    url->name = name;
    // The version comes from the content: publishing a name again with other content gives another
    // hash, and so another file name on the device.
    url->hash = toText(md5(content));
    url->size = content.size();
    url->url = "file://" + host + name.str();
    url->urlSub = "file:///nowhere";  // only for test servers
    files::write(host + name.str(), content);
    manifest.archives.set(name, {url->hash, dependencies});
    all.set(name, url);
    return *status->assets.set(name, url);
  }
  // Puts the files into a zip within the archive, next to a text with the MD5 of that inner zip.
  // For the texts these are "Assets/Data/_CustomAssetBundles/binlocalstring.bytes" and
  // "binlocalstring.txt".
  void publishFiles(const Text& name, Entries entries) {
    auto inner = zip(entries);
    auto asset = "Assets/Data/_CustomAssetBundles/" + AssetBundleUtil::FileName(name).str();
    publish(name, {{asset + ".bytes", textOf(inner)}, {asset + ".txt", toText(md5(inner))}});
  }

  // Starts the application. Returns whether the module is initialized.
  bool start() {
    // Imitates a new process: static state is reset and the start-up functions run again, while
    // the files on the device stay.
    resetStaticVariables();
    for (auto* function : startUp()) function();
    // The manifest can only be written now, when the test has published its archives. If "Android"
    // is still listed from an earlier start, the host keeps serving that older manifest.
    if (!status->assets.has("Android")) publish("Android", {{"AssetBundleManifest.manifest", toJson(manifest)}});
    VersionCheckModule::testGame = true;
    module<VersionCheckModule>().datastatus = status;
    watcher = create("watcher").add<Watcher>();
    // Must come before the module is added, or errors during its initialization would not reach
    // the watcher.
    ModuleManager::SetModuleEventHandler(*watcher);
    return run(ModuleManager::AddModule<AssetBundleModule>()) && AssetBundleModule::Instance->Initialized();
  }
  // Runs frames until the work is done or an error is reported. The result tells only whether
  // there was no error, so after a failure the work may still be unfinished.
  bool run(const Handle& work) {
    while (!work->done() && watcher->errors.empty()) {
      if (watcher->pausing) {
        EXPECT_EQ(watcher->shown, LocalStringMgr::GetBuiltInMsg("download.retry"));
        // Frames during a pause last 0.1 seconds and are summed up, so that a test can check how
        // long the application waited between attempts.
        watcher->paused += watcher->wait = 0.1f;
      }
      // The wait applies to a single frame; later frames take no time unless something sets it
      // again.
      frame(std::exchange(watcher->wait, 0.f));
      std::this_thread::yield();
    }
    return watcher->errors.empty();
  }
  // The second routine is only started if the first one ended without an error.
  bool download() {
    auto& module = *AssetBundleModule::Instance;
    return run(module.start(module.DownloadStoryBundle())) && run(module.start(module.DownloadAssetBundles()));
  }
  // Ends the application, and restores the status data of the host.
  void end() {
    ModuleManager::Release();
    frame();
    // A start takes entries out of the status data, such as archives that it has already
    // downloaded. "all" keeps every published entry, so the next start sees the full list again.
    for (auto [name, url] : all) {
      url->onDownloaded();
      status->assets.set(name, url);
    }
  }
  static IAssetBundleManager& archives() { return *AssetBundleModule::Instance->GetBundleMgr(); }

  // Initialized before the body of the constructor changes the data folder, so this holds the
  // folder to return to. "host" and "device" are built from "folder" and must stay below it.
  const std::string before = files::dataFolder(),
                    folder = testing::TempDir() + "r1_assets" + std::to_string(getpid()) + "/";
  const std::string host = folder + "host/", device = folder + "device/";
  const std::string textsBefore = FileSystemDataProvider::getFolder(texts);
  Ref<DataStatus> status = make<DataStatus>();
  Dict<Text, Ref<AssetUrl>> all = empty;
  // Filled by publish(). Removing an archive from the status data does not remove it here.
  Manifest manifest;
  Live<Watcher> watcher;
};

TEST(AssetBundleUtil, AddressesOfOtherComputersAreEncrypted) {
  for (auto& [url, complete] : {std::pair("https://cdn.example/ui", "https://cdn.example/ui"),
                                {"cdn.example/ui", "https://cdn.example/ui"},
                                {"http://127.0.0.1:80/ui", "http://127.0.0.1:80/ui"},
                                {"http://127.0.0.1:80@cdn.example/ui", "https://http://127.0.0.1:80@cdn.example/ui"}})
    EXPECT_EQ(AssetBundleUtil::CompleteUrl(url), complete);
}

TEST_F(AssetsTest, DownloadsAllArchivesOnce) {
  publish("font", {{"archive.json", R"({"name": "font"})"}, {"assets/data/letters.txt", "abc"}});
  // Only "story", "ui" and "map/town" count. "font" and the texts are already fetched by start(),
  // and "voice/en" is additional.
  auto size = publish("story", {{"assets/data/story.txt", "once"}}).size;
  size += publish("ui", {{"assets/data/Title.txt", "title"}}, {"font"}).size;
  size += publish("map/town", {{"assets/data/map/Town.scene", R"({"children": [{"name": "gate"}]})"}}).size;
  publish("voice/en", {{"assets/data/hello.txt", "hi"}}).additional = true;

  // In the second pass the host has only the manifest left, so everything else must come from the
  // device and the download size is 0.
  for (bool first : {true, false}) {
    ASSERT_TRUE(start());
    EXPECT_EQ(FileSystemDataProvider::loadCSV(texts, "greeting.txt"), "hello");
    EXPECT_FALSE(status->assets.has("font"));  // already downloaded before the patch
    EXPECT_EQ(AssetBundleModule::Instance->CalcDownloadSize(), first ? size : 0);
    ASSERT_TRUE(download());
    EXPECT_EQ(AssetBundleModule::Instance->CalcDownloadSize(), 0);
    // A failed attempt would add a line of its own, so this also shows that nothing had to be
    // repeated.
    EXPECT_THAT(watcher->lines, testing::Each("LoadAssetBundlesFromServer"));

    EXPECT_TRUE(Archive::opened().isEmpty());
    // The asset is stored as "Title.txt", so its name is found regardless of case. Loading it
    // opens "ui" and, because the manifest names it as a dependency, "font".
    EXPECT_EQ(archives().LoadAsset<TextAsset>("ui", "TITLE.txt")->text(), "title");
    EXPECT_EQ(Archive::opened().size(), 2);  // including its dependency
    archives().UnloadAssetBundle("ui");
    EXPECT_EQ(Archive::opened().size(), 2);
    // Additional archives are not downloaded, so loading from one yields nothing.
    EXPECT_FALSE(archives().LoadAsset<TextAsset>("voice/en", "hello.txt"));

    end();
    while (!Archive::opened().isEmpty()) Archive::opened().last()->unload();
    for (auto& name : files::list(host, true))  // only the manifest is requested again
      if (name != "Android") files::remove(host + name.str());
  }
}

TEST_F(AssetsTest, LoadingASceneClosesItsArchiveOnce) {
  publish("map/town", {{"assets/data/map/Town.scene", R"({"children": [{"name": "gate"}]})"}});
  ASSERT_TRUE(start() && download());
  auto opening = archives().LoadBundleAsync("map/town");
  while (!opening->done()) frame(0);
  EXPECT_EQ(Archive::opened().size(), 1);
  // The archive contains only "Town.scene", yet the scene is found under another name.
  auto loading = archives().LoadLevelAsync("map/town", "anything", true);
  EXPECT_FALSE(loading->done());
  frame();
  EXPECT_TRUE(findNode("gate"));
  // The order of these checks matters: the scene is there after one frame, but its archive is
  // closed only when done() is asked and returns true.
  EXPECT_EQ(Archive::opened().size(), 1);
  EXPECT_TRUE(loading->done());
  EXPECT_TRUE(Archive::opened().isEmpty());
  archives().LoadLevel("map/town", "town", true);
  // The archive is open again for another load. Asking the finished handle once more must not
  // close it a second time.
  EXPECT_TRUE(loading->done());
  EXPECT_EQ(Archive::opened().size(), 1);
  // An archive that is not listed gives no handle at all.
  EXPECT_FALSE(archives().LoadLevelAsync("map/none", "none", false));

  AssetBundleModule::Instance->UnloadAssetBundle("map/town");
  opening = archives().LoadBundleAsync("map/town");
  // The opening still runs to its end, but the archive must not stay open afterwards.
  AssetBundleModule::Instance->UnloadAssetBundle("map/town");  // while it is being opened
  while (!opening->done()) frame(0);
  EXPECT_TRUE(Archive::opened().isEmpty());
}

TEST_F(AssetsTest, UsesAnOldVersionUntilANewOneReplacesIt) {
  auto& ui = publish("ui", {{"assets/data/title.txt", "old"}});
  ASSERT_TRUE(start() && download());
  // Copied now, because publishing "ui" again below puts a new entry in place of this one.
  auto old = ui.version();
  auto oldSize = ui.size;
  EXPECT_TRUE(AssetBundleUtil::IsVersionCached("ui", old, oldSize));
  EXPECT_FALSE(AssetBundleUtil::IsVersionCached("ui", old, oldSize + 1));
  // Neither file may be taken for a version of "ui": "gui_" has another beginning, and with
  // ".part" at its end the rest of the name is no hash.
  files::write(device + "_bundles/gui_" + toText(old), "");
  files::write(device + "_bundles/ui_" + toText(old) + ".part", "");
  EXPECT_EQ(AssetBundleUtil::GetCachedVersions("ui"), List<Hash128>{old});

  auto& next = publish("ui", {{"assets/data/title.txt", "newer"}});
  // hashExtra and sizeExtra name an older version that is still accepted. As it is on the device,
  // no download is needed and "found" receives that version.
  next.hashExtra = toText(old);
  next.sizeExtra = oldSize;
  Hash128 found;
  EXPECT_FALSE(next.ShouldBeDownloaded(found, false));
  EXPECT_EQ(found, old);
  next.hashExtra = nullptr;
  next.onDownloaded();
  EXPECT_TRUE(next.ShouldBeDownloaded(found, false));

  // The new version is not on the device, so the old one is opened instead and the mismatch is
  // logged.
  AssetBundleDB db("ui", next.version(), 0);  // not downloaded yet
  EXPECT_EQ(db.Get()->load<TextAsset>("assets/data/title.txt")->text(), "old");
  EXPECT_THAT(log.take(), Contains(HasSubstr("UNMATCH BUNDLE VER: ui")));

  end();
  status->assets.remove("Android");
  ASSERT_TRUE(start() && download());
  // Once the new version has arrived, the old file is gone.
  EXPECT_EQ(AssetBundleUtil::GetCachedVersions("ui"), List<Hash128>{next.version()});
}

// A host that lists the archive "map/town" in its first version only.
struct NextVersionTest : AssetsTest {
  // Goes through a complete first run, so every test begins with these archives on the device and
  // the full list in the status data.
  NextVersionTest() {
    publish("font", {{"assets/data/letters.txt", "abc"}});  // downloaded before the patch
    publish("voice/en", {{"assets/data/hello.txt", "hi"}});
    publish("map/town", {{"assets/data/town.txt", "town"}});
    EXPECT_TRUE(start() && download());
    end();
  }
  // end() puts "map/town" back into the status data, so it has to be taken out before every start.
  // Removing "Android" makes start() write a new manifest.
  bool startNext() {
    status->assets.remove("map/town");
    status->assets.remove("Android");
    return start();
  }
  // Looks in "all" rather than in the status data, which no longer lists "map/town".
  bool has(const Text& name) const {
    return AssetBundleUtil::IsVersionCached(name, all[name]->version(), all[name]->size);
  }
};

TEST_F(NextVersionTest, RemovesArchivesThatAreNoLongerListed) {
  // The name resembles NAME_HASH, but "1.txt" is no hash, so cleaning up must leave the file
  // alone.
  files::write(device + "_bundles/map/notes_1.txt", "not an archive");
  all["voice/en"]->additional = true;  // the player has disabled voices
  ASSERT_TRUE(startNext() && download());
  EXPECT_FALSE(has("map/town"));
  // "voice/en" stays although it is additional now, because it is still listed.
  for (auto* name : {texts, "font", "voice/en"}) EXPECT_TRUE(has(name)) << name;
  EXPECT_TRUE(files::exists(device + "_bundles/map/notes_1.txt"));

  end();  // the host goes back to the first version
  ASSERT_TRUE(start() && download());
  EXPECT_TRUE(has("map/town"));
}

TEST_F(NextVersionTest, IncompleteVersionRemovesArchivesOnlyIfItNeedsTheirSpace) {
  auto& film = publish("film", {{"assets/data/film.txt", "film"}});
  // This archive can never arrive, so the new version stays incomplete in both passes.
  film.url = "file:///nowhere";
  // A copy, because publish() replaces the entry in "all".
  auto old = *all["voice/en"];
  auto& voices = publish("voice/en", {{"assets/data/hello.txt", "hello"}});
  voices.hashExtra = old.hash;  // the old version may still be used
  voices.sizeExtra = old.size;
  for (bool fits : {true, false}) {
    // With 2^60 bytes the film fits on no disk, so "map/town" is removed to gain space. In the
    // first pass the film has a few bytes and "map/town" stays.
    if (!fits) film.size = int64_t(1) << 60;
    ASSERT_TRUE(startNext());
    EXPECT_FALSE(download());
    EXPECT_EQ(has("map/town"), fits);
    // The old voices survive even when space is needed, because hashExtra still names them.
    EXPECT_TRUE(AssetBundleUtil::IsVersionCached("voice/en", old.version(), old.size));
    end();
  }
}

// The player has returned to the first screen while the servers were closed.
TEST_F(AssetsTest, DetectsNewArchivesWhileTheGameRuns) {
  publish("ui", {{"assets/data/Title.txt", "old"}});
  ASSERT_TRUE(start() && download());
  EXPECT_FALSE(AssetBundleModule::Instance->isOutdated());
  publish("ui", {{"assets/data/Title.txt", "new"}});
  // start() has already published a manifest, so the changed one must be published by hand while
  // the application runs.
  publish("Android", {{"AssetBundleManifest.manifest", toJson(manifest)}});
  EXPECT_TRUE(AssetBundleModule::Instance->isOutdated());
}

TEST_F(AssetsTest, ArchivesWantedLaterAreDownloadedAfterARestart) {
  auto& voices = publish("voice/en", {{"assets/data/hello.txt", "hi"}});
  voices.additional = true;
  ASSERT_TRUE(start() && download());
  voices.additional = false;  // the player has changed the option
  // The choice is made at the start, so a changed option has no effect on the running application.
  EXPECT_EQ(AssetBundleModule::Instance->CalcDownloadSize(), 0);
  end();
  ASSERT_TRUE(start());
  EXPECT_EQ(AssetBundleModule::Instance->CalcDownloadSize(), voices.size);
}

TEST_F(AssetsTest, TriesAFailingArchiveFiveTimes) {
  std::atomic<int> count = 0;
  TestServer server([&](auto& request) -> TestServer::Response {
    // Every attempt sends one request, so a count of 5 rules out both an early end and a sixth
    // attempt.
    ++count;
    auto path = TestServer::pathOf(request);
    if (path == "broken") return {"HTTP/1.1 500 Broken\r\nContent-Length: 0\r\n\r\n"};
    // A complete answer whose 5 bytes differ from the published size. "cut" and "stall" instead
    // get 5 of 10 announced bytes and differ in the second value of the response: one must fail
    // with an error about 5 bytes, the other with the delay.
    if (path == "other") return {"HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\n01234"};
    return {"HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\n01234", path == "cut"};
  });
  std::string name = texts;
  for (auto& [path, error] : {std::pair("broken", "HTTP/1.1 500 Broken"),
                              {"cut", ".* 5 bytes .*"},
                              {"other", "The size is wrong"},
                              {"stall", "Delay occurred in a network"}}) {
    count = 0;
    Watcher::serverStalls = path == std::string("stall");
    status->assets[texts]->url = server.url(path);
    EXPECT_FALSE(start());
    EXPECT_EQ(count, 5) << path;
    EXPECT_GT(watcher->paused, 3.5f) << "a short outage must not end the download";
    std::vector<testing::Matcher<std::string>> expected;
    // The number in each line counts down from 5 to 1.
    for (int left = 5; left > 0; --left)
      expected.push_back(testing::MatchesRegex(format("{0} - {1} \\({2}\\)", name, left, error)));
    EXPECT_THAT(watcher->lines, testing::ElementsAreArray(expected));
    EXPECT_THAT(watcher->errors, ElementsAre("Assetbundle Download failed " + name));
    // Failed attempts leave no file behind, not even a partial one.
    EXPECT_TRUE(files::list(device, true).isEmpty());
    ModuleManager::Release();
    frame();
  }
}

TEST_F(AssetsTest, SaysThatTheDiskIsFull) {
  // Only the listed size is raised; the file on the host stays small. start() still succeeds,
  // because it does not need "ui".
  publish("ui", {{"assets/data/title.txt", "title"}}).size = int64_t(1) << 60;
  ASSERT_TRUE(start());
  EXPECT_FALSE(download());
  EXPECT_THAT(watcher->errors, ElementsAre("download.nospace"));
}

TEST_F(AssetsTest, SaysThatTheDiskIsTooFullToUnpackTexts) {
  // This loader runs after the archive has arrived and before its texts are unpacked. Writing to
  // /dev/full always fails for lack of space, so the link makes exactly the unpacking of
  // greeting.txt fail.
  fileLoaders().set(".bytes", [](AssetFile& file) {
    EXPECT_EQ(symlink("/dev/full", (files::dataFolder() + "/" + texts + "/greeting.txt.part").c_str()), 0);
    file.add(make<TextAsset>(file.content()));
  });
  EXPECT_FALSE(start());
  fileLoaders().remove(".bytes");
  EXPECT_THAT(watcher->errors, ElementsAre("download.nospace"));
}

TEST_F(AssetsTest, NewTextsReplaceAllOldFiles) {
  publishFiles(texts, {{"greeting.txt", "hello"}, {"farewell.txt", "bye"}});
  ASSERT_TRUE(start());
  end();
  publishFiles(texts, {{"greeting.txt", "welcome"}});
  // Without this the host would go on serving the manifest with the old hash.
  status->assets.remove("Android");
  ASSERT_TRUE(start());
  EXPECT_EQ(FileSystemDataProvider::loadCSV(texts, "greeting.txt"), "welcome");
  // "farewell.txt" must be gone: files of the older texts are not mixed with the new ones.
  EXPECT_EQ(files::list(device + texts), (List<Text>{"greeting.txt", "hash", "ziphash"}));
}

TEST_F(AssetsTest, DownloadsDamagedTextsAgainAtTheNextStart) {
  ASSERT_TRUE(start());
  end();
  files::remove(device + texts);  // unpacked again from the damaged archive
  auto path = AssetBundleUtil::GetCachedPath(texts, all[texts]->version());
  auto content = files::readText(path);
  // Five characters replace five, so the size stays right and only the content reveals the damage.
  // This works because the text lies uncompressed in the archive.
  files::write(path, content.replace(content.find("hello"), 5, "he??o"));
  // The first start finds the damage and runs on without the texts; the second downloads them
  // again.
  for (bool isWhole : {false, true}) {
    ASSERT_TRUE(start());
    EXPECT_EQ(files::exists(device + texts + "/greeting.txt"), isWhole);
    end();
  }
}

// A failing disk or a loss of power has left zeros.
TEST_F(AssetsTest, DownloadsDamagedArchivesAgainAtTheNextStart) {
  publish("ui", {{"assets/data/title.txt", "title"}});
  ASSERT_TRUE(start() && download());
  end();
  auto cached = device + "_bundles/";
  // The zeros keep the length of each file, so the check of the size alone still accepts it.
  for (auto& name : files::list(cached, true))
    files::write(cached + name.str(), std::string(size_t(files::size(cached + name.str())), '\0'));
  // In the first pass "ui" still counts as downloaded and its asset can not be loaded. The pass
  // after it has a whole archive again.
  for (bool isWhole : {false, true}) {
    ASSERT_TRUE(start() && download());
    EXPECT_EQ(bool(archives().LoadAsset<TextAsset>("ui", "title.txt")), isWhole);
    end();
  }
  for (auto& name : files::list(cached, true)) EXPECT_NO_THROW(ZipReader(cached + name.str()));
}

TEST_F(AssetsTest, RemovesDownloadsThatWereInterrupted) {
  // Leftovers of a packed group, of an archive at the top and of one in a subfolder, so the
  // cleaning must go through all levels.
  for (auto* file : {"_groups/fx/fx.group", "_bundles/ui_0123.part", "_bundles/map/town_0123.part"})
    files::write(device + file, "half of it");
  ASSERT_TRUE(start());
  EXPECT_TRUE(files::list(device + "_groups", true).isEmpty());
  EXPECT_THAT(files::list(device + "_bundles", true), testing::Not(Contains(HasSubstr(".part"))));
}

TEST_F(AssetsTest, DoesNotStartWithoutManifestOrTexts) {
  status->assets.remove(texts);
  EXPECT_FALSE(start());
  EXPECT_THAT(watcher->errors, ElementsAre(std::string("Assetbundle Download failed ") + texts));
  ModuleManager::Release();
  frame();
  // "Android" is still listed from the first start, so it is not written again. The texts are
  // missing as well, but the manifest is needed first and its error ends the start.
  files::remove(host + "Android");
  EXPECT_FALSE(start());
  EXPECT_THAT(watcher->errors, ElementsAre("Failed to load assetbundle manifest"));
}

// The archives "fx/a" and "fx/b", which a packed group contains, too.
struct GroupTest : AssetsTest {
  // The single archives have addresses that lead nowhere, so unless a test changes them, they can
  // only arrive through the group.
  GroupTest() {
    for (auto* name : {"fx/a", "fx/b"}) {
      auto& url = publish(name, {{"assets/data/x.txt", name}});
      files::write(folder + "pack/" + AssetBundleUtil::FileName(name).str(), files::read(host + name));
      url.url = "file:///nowhere";
    }
    files::write(folder + "pack/readme.txt", "left out");
    CompressHelper::CompactFolder(folder + "fx.group", folder + "pack");
    packed = files::readText(folder + "fx.group");
  }
  // Lists the group with the real size of the content, whether or not it can be unpacked. A test
  // that wants another size changes the entry afterwards.
  void publishGroup(std::string_view content) {
    auto group = make<AssetUrl>();
    group->name = "fx";
    group->url = "file://" + folder + "served.group";
    group->size = int64_t(content.size());
    files::write(folder + "served.group", content);
    status->groups.set("fx", group);
  }
  bool has(const Text& name) {
    auto& url = *status->assets[name];
    return AssetBundleUtil::IsVersionCached(name, url.version(), url.size);
  }
  std::string packed;
};

TEST_F(GroupTest, DownloadsAMissingGroupAsOneFile) {
  publishGroup(packed);
  // A group that has neither archives nor an address must not stop the download.
  auto alone = make<AssetUrl>();  // a group without archives
  alone->name = "alone";
  status->groups.set("alone", alone);
  ASSERT_TRUE(start() && download());
  EXPECT_TRUE(has("fx/a") && has("fx/b"));
  EXPECT_EQ(archives().LoadAsset<TextAsset>("fx/b", "x.txt")->text(), "fx/b");
  EXPECT_TRUE(files::list(device + "_groups", true).isEmpty());
  // The packed group also contains this file, but only listed archives are kept.
  EXPECT_FALSE(files::exists(device + "_bundles/fx/readme.txt"));
}

TEST_F(GroupTest, DownloadsArchivesSinglyIfOneOfTheGroupIsPresent) {
  // This content can not be unpacked, so the test passes only if the group is not used.
  publishGroup("would be refused");
  auto& a = *status->assets["fx/a"];
  // Places "fx/a" on the device under its right version, as if downloaded earlier. Only "fx/b" is
  // then given an address that works.
  files::write(AssetBundleUtil::GetCachedPath("fx/a", a.version()), files::read(host + "fx/a"));
  status->assets["fx/b"]->url = "file://" + host + "fx/b";
  ASSERT_TRUE(start() && download());
  EXPECT_TRUE(has("fx/a") && has("fx/b"));
}

TEST_F(GroupTest, DownloadsArchivesSinglyIfTheGroupHasAnotherSize) {
  publishGroup("page of a proxy");
  // The listed size is now one byte more than the host serves. The group is given up without an
  // error, and the archives are fetched one by one.
  ++status->groups["fx"]->size;
  for (auto* name : {"fx/a", "fx/b"}) status->assets[name]->url = "file://" + host + name;
  ASSERT_TRUE(start() && download());
  EXPECT_TRUE(has("fx/a") && has("fx/b"));
}

TEST_F(GroupTest, SaysThatAGroupCanNotBeDownloaded) {
  TestServer server([&](auto& request) -> TestServer::Response {
    // The request for the size succeeds, so the group is chosen, but its transfer fails. At that
    // point there is no return to single archives; the error names the group.
    if (request.starts_with("HEAD")) return {TestServer::file(request, packed)};
    return {"HTTP/1.1 500 Broken\r\nContent-Length: 0\r\n\r\n"};
  });
  publishGroup(packed);
  status->groups["fx"]->url = server.url("fx");
  ASSERT_TRUE(start());
  EXPECT_FALSE(download());
  EXPECT_THAT(watcher->errors, ElementsAre("Assetbundle Download failed fx"));
}

TEST_F(GroupTest, TruncatedGroupLeavesNoPartialArchive) {
  // The cut falls into "fx/b": "fx/a" before it is whole and stays, while the unfinished "fx/b"
  // must leave no file.
  publishGroup(packed.substr(0, packed.find("left out") - 30));
  ASSERT_TRUE(start());
  EXPECT_FALSE(download());
  EXPECT_THAT(watcher->errors, ElementsAre("Decompact failed"));
  EXPECT_TRUE(has("fx/a"));
  EXPECT_EQ(files::list(device + "_bundles/fx").size(), 1);
}

TEST_F(GroupTest, IgnoresNamesThatLeadOutOfTheDeviceFolder) {
  using namespace std::string_literals;
  // Puts an entry "../../x" in front of the real ones; the literal stands in for the first four
  // bytes of the packed group.
  publishGroup("\2\0\0\0\7../../x\1\0\0\0"s + "1" + packed.substr(4));
  // A copy of a usable entry, so that only its name can be the reason to drop it.
  auto outside = make<AssetUrl>(*status->assets["fx/a"]);
  outside->name = "fx/../../../x";
  status->assets.set("fx/../../../x", outside);
  auto above = make<AssetUrl>();
  above->name = "..";
  status->groups.set("..", above);
  files::write(folder + "mine", "stays");
  ASSERT_TRUE(start());
  EXPECT_FALSE(status->assets.has("fx/../../../x"));
  EXPECT_FALSE(status->groups.has(".."));
  // The result is not checked: the download may succeed or fail, as long as nothing is written
  // outside the device folder.
  download();
  for (auto& name : files::list(folder, true)) EXPECT_FALSE(name.view().ends_with("/x") || name == "x") << name.str();
  EXPECT_EQ(files::readText(folder + "mine"), "stays");
}

}  // namespace
}  // namespace Kelvo
