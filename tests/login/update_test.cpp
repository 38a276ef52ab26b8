// Updates come as packages. Whatever is in them, and whenever the client is killed, it must have the files of a single
// version.
#include <fcntl.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>
#include <zip.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <functional>
#include <map>
#include <set>

#include "app/login/check.h"
#include "app/login/package.h"
#include "app/login/start.h"
#include "client.h"
#include "frame/config.h"
#include "frame/network.h"
#include "platform/device/archive.h"
#include "platform/device/files.h"
#include "platform/net/http.h"
#include "platform/random.h"
#include "practice/server.h"
#include "tables/load.h"

namespace {
namespace fs = std::filesystem;
using Files = std::map<std::string, std::string>;  // their contents by name
constexpr uint32_t PLAIN = 0100644, LINK = 0120777, PIPE = 0010644;

std::string textOf(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

void write(const fs::path& path, const std::string& text) {
    fs::create_directories(path.parent_path());
    std::ofstream(path, std::ios::binary) << text;
}

void zip(const fs::path& path, const Files& files, uint32_t mode = PLAIN) {
    fs::remove(path);
    zip_t* const archive = zip_open(path.c_str(), ZIP_CREATE, nullptr);
    for (const auto& [name, text] : files) {
        zip_source_t* const source = zip_source_buffer(archive, text.data(), text.size(), 0);
        const zip_int64_t index = zip_file_add(archive, name.c_str(), source, ZIP_FL_ENC_UTF_8);
        zip_file_set_external_attributes(archive, zip_uint64_t(index), 0, ZIP_OPSYS_UNIX, mode << 16);
    }
    ASSERT_EQ(zip_close(archive), 0);
}

// Called before each change of the disk, except when files are written to. So a test can end the process before any
// change.
int changesLeft = -1;  // calls `atTheLast` after so many changes; -1: never
std::function<void()> atTheLast;

void beforeChange() {
    if (changesLeft >= 0 && changesLeft-- == 0) atTheLast();
}
}  // namespace

extern "C" {
int rename(const char* from, const char* to) noexcept {
    beforeChange();
    return int(syscall(SYS_renameat2, AT_FDCWD, from, AT_FDCWD, to, 0));
}

int mkdir(const char* path, mode_t mode) noexcept {
    beforeChange();
    return int(syscall(SYS_mkdirat, AT_FDCWD, path, mode));
}

int unlinkat(int folder, const char* path, int flags) noexcept {
    beforeChange();
    return int(syscall(SYS_unlinkat, folder, path, flags));
}
}

namespace {

// A device with files of its own, and beside it the place of the server's packages.
struct Update : testing::Test {
    const fs::path place = fs::temp_directory_path() / ("client_update_" + std::to_string(getpid()));
    const fs::path device = place / "device", updates = place / "updates";
    const std::atomic<bool> stop{false};

    Update() {
        fs::remove_all(place);
        fs::create_directories(updates);
        fs::create_directories(device);
        folders.writable = device;
    }

    ~Update() override {
        folders.writable = "";
        fs::remove_all(place);
    }

    Files here() const {
        Files all;
        for (const auto& each : fs::recursive_directory_iterator(device))
            if (each.is_regular_file() && each.path().extension() != ".lock")
                all[each.path().lexically_relative(device)] = textOf(each.path());
        return all;
    }
};

TEST_F(Update, APackageReplacesWhatItBrings) {
    write(device / "res/old.txt", "old");
    write(device / "res/ccs/UIBag.xml", "old");
    zip(device / PACKAGE_FILE, {{"res/ccs/UIBag.xml", "new"}, {"src/data/TAB_New_1", ""}, {"res/version", "7"}});
    EXPECT_EQ(installPackage(md5Of(device / PACKAGE_FILE), "1.0.1", stop), "");
    const Files after{{"res/old.txt", "old"},
                      {"res/ccs/UIBag.xml", "new"},
                      {"src/data/TAB_New_1", ""},
                      {"res/version", "1.0.1"},
                      {"res/version_big", textOf("res/version_big")}};
    EXPECT_EQ(here(), after);
    finishPackage();
    EXPECT_EQ(here(), after);
    write(device / "res/version_big", "0.9.0");  // they belong to an installation that has been replaced
    write(device / "store.db", "kept");
    finishPackage();
    EXPECT_EQ(here(), (Files{{"store.db", "kept"}}));
}

TEST_F(Update, HostilePackagesChangeNothing) {
    write(device / "res/ccs/UIBag.xml", "old");
    write(device / "res/version", "1.0.0");
    write(device / "store.db", "accounts");
    const Files before = here();
    const std::string fine = "res/fine.txt", outside = place / "outside";

    const struct {
        const char* what;
        Files files;
        uint32_t mode = PLAIN;
        std::function<void(std::string& archive)> spoil = nullptr;
    } cases[] = {
        {"beside the device's files", {{fine, ""}, {"../outside", "x"}}},
        {"the same from further below", {{fine, ""}, {"res/../../outside", "x"}}},
        {"an absolute path", {{outside, "x"}}},
        {"backslashes", {{"res\\..\\..\\outside", "x"}}},
        {"a drive", {{"res/C:/outside", "x"}}},
        {"neither data nor pictures", {{fine, ""}, {"store.db", "x"}}},
        {"a folder's own name", {{"res", "x"}}},
        {"a name in disguise", {{"res/./ccs", "x"}}},
        {"a name that no device takes", {{"res/" + std::string(300, 'a'), "x"}}},
        {"control characters", {{"res/a\nb", "x"}}},
        {"a link", {{"res/link", outside}}, LINK},
        {"a pipe", {{"res/pipe", ""}}, PIPE},
        {"a file in place of a folder", {{fine, ""}, {"res/ccs", "x"}}},
        {"a folder in place of a file", {{fine, ""}, {"res/ccs/UIBag.xml/a", "x"}}},
        {"a folder in place of its own file", {{"res/a", "x"}, {"res/a/b", "x"}}},
        {"a file twice",
         {{"res/a1", "x"}, {"res/a2", "x"}},
         PLAIN,
         [](std::string& archive) {
             for (size_t at; (at = archive.find("res/a2")) != archive.npos;) archive[at + 5] = '1';
         }},
        {"cut off", {{fine, "x"}}, PLAIN, [](std::string& archive) { archive.resize(archive.size() - 9); }},
        {"its middle is missing",
         {{fine, std::string(1 << 16, 'x') + std::to_string(getpid())}},
         PLAIN,
         [](std::string& archive) { archive.erase(60, 9); }},
        {"another content", {{fine, "content"}}, PLAIN, [](std::string& archive) { archive[archive.find("cont")]++; }},
        {"no archive", {{fine, "x"}}, PLAIN, [](std::string& archive) { archive = "<html>"; }},
    };

    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        zip(device / PACKAGE_FILE, one.files, one.mode);
        if (one.spoil) {
            std::string archive = textOf(device / PACKAGE_FILE);
            one.spoil(archive);
            write(device / PACKAGE_FILE, archive);
        }
        EXPECT_NE(installPackage(md5Of(device / PACKAGE_FILE), "1.0.1", stop), "");
        EXPECT_EQ(here(), before);
        EXPECT_FALSE(fs::exists(outside));
    }
    zip(device / PACKAGE_FILE, {{fine, "x"}});
    EXPECT_NE(installPackage(md5Of("res/version"), "1.0.1", stop), "") << "not what was announced";
    EXPECT_EQ(here(), before);
}

TEST_F(Update, PackagesHaveLimits) {
    const struct {
        ArchiveRules rules;
        const char* fault;
    } cases[] = {
        {{{"res/"}, 2, 2000}, ""}, {{{"res/"}, 1, 2000}, "2 files"}, {{{"res/"}, 2, 1999}, "more than 1999 bytes"}};
    zip(place / "a.zip", {{"res/a", std::string(1000, ' ')}, {"res/b", std::string(1000, ' ')}});
    for (const auto& one : cases) {
        EXPECT_EQ(unpack(place / "a.zip", place / "a", one.rules, stop), one.fault);
        fs::remove_all(place / "a");
    }
    // On some devices, names that differ only in case are one file. Then unpacking must fail, or a file would be lost
    // silently.
    zip(place / "a.zip", {{"res/a", "small"}, {"res/A", "large"}});
    if (unpack(place / "a.zip", place / "a", {{"res/"}}, stop).empty())
        EXPECT_EQ(textOf(place / "a/res/a") + textOf(place / "a/res/A"), "smalllarge");
}

// A client that starts at the logo, with a game server beside it.
struct Start {
    Client client;
    MyApp app;
    practice::Server* server;  // null if it is polled elsewhere

    explicit Start(const std::string& address, practice::Server* server = nullptr) : server(server) {
        http = httpNetwork();
        NetWorkManager::sharedInstance().start(lineNetwork());
        useConfig("configQDN");
        useServer(address);
        app.run();
    }

    bool until(const std::function<bool()>& seen) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (!seen() && std::chrono::steady_clock::now() < end) {
            if (server) server->poll(1);
            g_manager->frame(.1);
        }
        return seen();
    }

    bool until(const char* screen) {
        return until([this, screen] { return client.isOpen(screen); });
    }
};

TEST_F(Update, LeadsThroughAllPackagesIntoTheGame) {
    std::string noise(3000000, 0);
    for (char& byte : noise) byte = char(randomNumber(0, 255));
    zip(updates / "1.0.1.zip",
        {{"src/data/TAB_Describe_2", "TAB_Describe[1603]={\"one\"}\n"}, {"res/images/large.png", noise}});
    zip(updates / "1.0.2.zip", {{"src/data/TAB_Describe_2", "TAB_Describe[1603]={\"two\"}\n"}});
    zip(updates / "0.9.zip", {{"res/images/old.png", noise}});  // the installed client already contains it
    practice::World world({.updates = updates});
    practice::Server server(world, {.port = 0});
    {
        Start start(server.address(), &server);
        Client& client = start.client;
        ASSERT_TRUE(start.until("UISureAgain"));
        EXPECT_EQ(client.text("Text_tips"), "有新内容，共2.86m，现在更新吗？");
        client.tap("Button_Sure");
        std::vector<int> percents{0};
        std::set<std::string> words;
        ASSERT_TRUE(start.until([&] {
            if (const int now = client.isOpen("UIUpdate") ? atoi(client.text("Text_loading").c_str()) : 100;
                now != percents.back())
                percents.push_back(now);
            if (client.isOpen("UIUpdate")) words.insert(client.text("Text_dec"));
            return client.isOpen("UILoginMain");
        }));
        EXPECT_TRUE(std::is_sorted(percents.begin(), percents.end()));
        EXPECT_GT(percents.size(), 3u) << "the bar moves";
        EXPECT_EQ(percents.back(), 100);
        EXPECT_EQ(words.count("正在解压第1个更新包，共2个."), 1u);
        EXPECT_EQ(client.text("Text_verson"), "版本 1.0.2");
        EXPECT_EQ(g_getStrById(1603 /*请先阅读并同意《用户协议…*/), "two");
        EXPECT_FALSE(fs::exists(device / PACKAGE_FILE));
    }
    folders.writable = "";
    initLocalDatasTab();
    EXPECT_NE(g_getStrById(1603 /*请先阅读并同意《用户协议…*/), "two");
}

TEST_F(Update, PackagesAreCheckedBeforeTheyAreOut) {
    zip(updates / "1.0.9.zip", {{"res/ccs/UIOwn.xml", "<Layout><Buton/></Layout>"}, {"res/own.png", "none"}});
    zip(updates / "1.0.10.zip", {{"res/ccs/UIOwn.xml", "<Layout>\n<Txt/></Layout>"}});
    zip(updates / "1.0.11.zip", {{"readme", "belongs elsewhere"}});
    onReport = nullptr;
    std::string told;
    const std::string folder = updates.string() + "/";
    for (const std::string& mistake : checkInstallation("configQDN", updates))
        if (mistake.find(folder) == 0) told += mistake.substr(folder.size()) + "\n";
    EXPECT_EQ(told,
              "1.0.9.zip: res/own.png: its content is no PNG\n"
              "1.0.10.zip: res/ccs/UIOwn.xml:2: no widget kind Txt\n"
              "1.0.11.zip: no place for readme\n");
    EXPECT_TRUE(here().empty()) << "the device keeps its files";
}

// A second process updates the client from 1.0.1 to 1.0.2.
struct SecondUpdate : Update {
    const Files old = content("1.0.1");
    Files both = content("1.0.2");

    static Files content(const std::string& version) {
        return {{"res/news/1.txt", version}, {"res/news/" + version + "/2.txt", ""}, {"src/news.txt", version}};
    }

    SecondUpdate() {
        for (const auto& each : old) both.insert(each);
        zip(place / "1.0.1.zip", old);
        zip(place / "1.0.2.zip", content("1.0.2"));
    }

    void installFirst() {
        fs::remove_all(device);
        fs::create_directories(device);
        fs::copy(place / "1.0.1.zip", device / PACKAGE_FILE);
        ASSERT_EQ(installPackage(md5Of(device / PACKAGE_FILE), "1.0.1", stop), "");
        fs::copy(place / "1.0.2.zip", device / PACKAGE_FILE);
    }

    pid_t start(int changes) {  // runs `atTheLast` after so many changes of the disk
        const pid_t client = fork();
        if (client) return client;
        alarm(60);
        changesLeft = changes;
        finishPackage();
        if (fs::exists(device / PACKAGE_FILE)) installPackage(md5Of(device / PACKAGE_FILE), "1.0.2", stop);
        _exit(0);
    }

    static bool ends(pid_t client) {  // waits; returns true if it wasn't killed
        int status = 0;
        waitpid(client, &status, 0);
        return WIFEXITED(status) && WEXITSTATUS(status) == 0;
    }

    std::string soundVersion() {
        const std::string version = g_getVersionId();
        Files found = here();
        for (const char* other : {"res/version", "res/version_big", PACKAGE_FILE}) found.erase(other);
        EXPECT_EQ(found, version == "1.0.2" ? both : old);
        return version;
    }
};

// The process is killed before its first, second, … change of the disk.
TEST_F(SecondUpdate, EveryStartAfterACutIsSound) {
    atTheLast = [] { _exit(1); };
    std::map<std::string, int> reached;
    bool whole = false;
    for (int changes = 0; !whole && !HasFailure(); changes++) {
        SCOPED_TRACE(changes);
        installFirst();
        whole = ends(start(changes));
        if (!whole) ends(start(changes % 5));  // the next start may be cut off as well
        finishPackage();
        reached[soundVersion()]++;
    }
    EXPECT_EQ(reached.size(), 2u);
    EXPECT_GT(reached["1.0.1"], 5);
    EXPECT_GT(reached["1.0.2"], 5);
}

// Another client starts while the process is at one of its changes.
TEST_F(SecondUpdate, AStartMeanwhileDisturbsNothing) {
    int now[2] = {};
    atTheLast = [&now] {
        if (::write(now[1], "!", 1) == 1) usleep(10000);
    };
    bool meanwhile = true;
    for (int changes = 0; meanwhile && !HasFailure(); changes += 3) {
        SCOPED_TRACE(changes);
        installFirst();
        ASSERT_EQ(pipe(now), 0);
        const pid_t first = start(changes);
        close(now[1]);
        char told = 0;
        meanwhile = read(now[0], &told, 1) == 1;
        close(now[0]);
        finishPackage();
        EXPECT_TRUE(ends(first));
        EXPECT_EQ(soundVersion(), "1.0.2");
    }
}

TEST_F(SecondUpdate, APackageThatAnotherClientHasOutrunChangesNothing) {
    installFirst();
    ASSERT_TRUE(ends(start(-1)));
    fs::copy(place / "1.0.1.zip", device / PACKAGE_FILE);
    EXPECT_EQ(installPackage(md5Of(device / PACKAGE_FILE), "1.0.1", stop), "");
    EXPECT_EQ(soundVersion(), "1.0.2");
}

// Answers with the pages that the test has set.
struct Shelf : Http {
    std::map<std::string, std::string> pages;
    std::string asked;

    std::string page(const std::string& url) {
        const std::string name = url.substr(0, url.find('?'));
        asked += name + " ";
        return pages[name];
    }

    void request(Request wanted) override {
        later.push_back([=, this] { wanted.answer(page(wanted.url)); });
    }

    void download(Download wanted) override {
        later.push_back([=, this] {
            const std::string body = page(wanted.url);
            const bool whole = !body.empty() && body.size() <= wanted.most;
            if (whole) writeFile(wanted.path, body);
            wanted.done(whole);
        });
    }

    void poll() override {
        for (const Fn& each : std::exchange(later, {})) each();
    }

    std::vector<Fn> later;
};

TEST_F(Update, TakesNoPackageOverLessThanItWasOfferedOver) {
    write(device / "res/version", "1");
    Client client;
    Shelf& shelf = *new Shelf;
    http.reset(&shelf);
    useServer("https://console.example");
    const Value package{{"ion_s", "1"}, {"url", "http://files.example/2.zip"}, {"url_ion", "https://files.example/2"}};
    g_versionData = Value{{"res", 0}, {"up_gn", true}, {"up_packages", Value::list({package})}};
    client.open("UIUpdate").tap("Button_Sure").advance(6);
    EXPECT_EQ(shelf.asked, "");
    EXPECT_EQ(client.text("Text_tips"), g_getStrById(4907 /*更新包暂时无法安装，请检…*/));
}

TEST_F(Update, AfterARefusalTheConsoleIsAskedAnew) {
    write(device / "res/version", "1");
    zip(place / "a.zip", {{"res/news.txt", "2"}});
    const std::string digest = md5Of(place / "a.zip");
    const auto offer = [](const std::string& md5) {
        return R"({"res":0,"up_gn":true,"up_packages":[{"ion_s":"1","ion":"2","url":"2.zip","url_ion":"2.txt","md5":")" +
               md5 + "\"}]}";
    };
    Client client;
    MyApp app;
    Shelf& shelf = *new Shelf;
    http.reset(&shelf);
    console_ip_address = "";
    shelf.pages = {{"2.txt", "2"}, {"2.zip", textOf(place / "a.zip")}, {"/master/GM/api/version", offer(digest)}};
    std::set<std::string> told;
    const auto before = std::exchange(onReport, [&](const std::string& problem) { told.insert(problem); });
    const auto until = [&](const std::function<bool()>& seen) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
        while (!seen() && std::chrono::steady_clock::now() < end) client.advance(.05);
        return seen();
    };
    g_versionData = strToTable(offer("0123"));
    client.open("UIUpdate").tap("Button_Sure");
    ASSERT_TRUE(until([&] { return client.isOpen("UISureAgain"); }));
    onReport = before;
    EXPECT_EQ(told, std::set{"update: 2.zip: its md5 is " + digest + ", announced is \"0123\""});
    EXPECT_EQ(client.text("Text_tips"), g_getStrById(4907 /*更新包暂时无法安装，请检…*/));
    client.tap("Button_Sure");
    EXPECT_TRUE(until([&] { return g_manager->root.find("LoadingImg") != nullptr; }));
    EXPECT_EQ(g_getVersionId(), "2");
}

TEST_F(Update, WhoWantsNoDownloadNowLeaves) {
    write(device / "res/version", "1");
    Client client;
    Shelf& shelf = *new Shelf;
    http.reset(&shelf);
    const Value package{{"ion_s", "1"}, {"url", "2.zip"}, {"url_ion", "2.txt"}};
    g_versionData = Value{{"res", 0}, {"up_gn", true}, {"up_packages", Value::list({package})}};
    EXPECT_EQ(client.open("UIUpdate").text("Text_close"), "退出");
    client.tap("Button_Close").advance(2);
    EXPECT_TRUE(g_manager->quit);
    EXPECT_EQ(shelf.asked, "");
}

TEST(Versions, CountByTheirNumbers) {
    const std::pair<const char*, const char*> rising[] = {
        {"1.0.9", "1.0.10"}, {"1.9.9", "2.0.0"}, {"1.0", "1.0.1"}, {"7", "7a"}};
    for (const auto& [earlier, later] : rising)
        EXPECT_TRUE(isLater(later, earlier) && !isLater(earlier, later)) << later;
    EXPECT_FALSE(isLater("1.01", "1.1") || isLater("", "1"));
}

TEST_F(Update, GoesOnFromTheVersionThatIsHere) {
    const struct {
        const char *what, *here;
        bool offered;
        Files broken;
        const char *left, *asked, *after;
        bool question = false;
        const char* lastAnnounced = "4";
    } cases[] = {
        {"a chain", "1", true, {}, "", "1.txt 1.zip 2.txt 2.zip 3.txt 3.zip ", "4"},
        {"its end", "3", true, {}, "", "3.txt 3.zip ", "4"},
        {"nothing leads on", "9", true, {}, "", "", "9"},
        {"the first is here already", "1", true, {{"1.txt", "1"}}, "", "1.txt ", "1"},
        {"it leads back", "2", true, {{"3.txt", "2"}}, "", "2.txt 2.zip 3.txt ", "3"},
        {"no version", "3", true, {{"3.txt", "../4"}}, "", "3.txt 3.txt 3.txt ", "3", true},
        {"a page about maintenance", "3", true, {{"3.txt", "busy"}}, "", "3.txt 3.txt 3.txt ", "3", true},
        {"the same, and no version announced", "2", true, {{"2.txt", "busy"}}, "", "2.txt 2.txt 2.txt ", "2", true},
        {"an error's number, and an old version announced",
         "3",
         true,
         {{"3.txt", "503"}},
         "",
         "3.txt 3.txt 3.txt ",
         "3",
         true,
         "3"},
        {"0 announces nothing", "3", true, {}, "", "3.txt 3.zip ", "4", false, "0"},
        {"another package", "3", true, {{"3.zip", "x"}}, "", "3.txt 3.zip 3.txt 3.zip 3.txt 3.zip ", "3", true},
        {"larger than said",
         "3",
         true,
         {{"3.zip", std::string(999, 'x')}},
         "",
         "3.txt 3.zip 3.txt 3.zip 3.txt 3.zip ",
         "3",
         true},
        {"fetched before it was cut off", "3", true, {}, "3.zip", "3.txt ", "4"},
        {"the same, no longer asked for", "3", false, {}, "3.zip", "", "4"},
        {"something else left over", "3", false, {}, "x", "", "3"},
    };

    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        fs::remove_all(device);
        write(device / "res/version", one.here);
        Client client;
        MyApp app;
        Shelf& shelf = *new Shelf;
        http.reset(&shelf);
        if (!one.broken.empty()) onReport = nullptr;
        std::vector<Value> packages;
        for (int i = 1; i <= 3; i++) {
            const std::string name = std::to_string(i);
            zip(place / "a.zip", {{"res/news.txt", name}});
            shelf.pages[name + ".zip"] = textOf(place / "a.zip");
            shelf.pages[name + ".txt"] = std::to_string(i + 1) + "\n";
            std::string digest = md5Of(place / "a.zip");
            for (char& letter : digest) letter = char(toupper(letter));
            packages.push_back(Value{{"ion_s", name},
                                     {"ion", i == 3   ? one.lastAnnounced
                                             : i == 2 ? ""
                                                      : "2"},  // the console may not say it
                                     {"url", name + ".zip"},
                                     {"url_ion", name + ".txt"},
                                     {"md5", digest},
                                     {"size", "500"}});
        }
        if (*one.left) write(device / PACKAGE_FILE, shelf.pages.count(one.left) ? shelf.pages[one.left] : one.left);
        for (const auto& [url, body] : one.broken) shelf.pages[url] = body;
        g_versionData = Value{{"res", 0}, {"up_packages", Value::list(packages)}};
        if (one.offered) g_versionData = g_versionData.with("up_gn", true);
        client.open("UIUpdate");
        if (client.isOpen("UISureAgain")) client.tap("Button_Sure");
        const auto entered = [] { return g_manager->root.find("LoadingImg") != nullptr; };
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
        while (!entered() && !client.isOpen("UISureAgain") && std::chrono::steady_clock::now() < end)
            client.advance(.05);
        EXPECT_EQ(entered(), !one.question);
        EXPECT_EQ(shelf.asked, one.asked);
        EXPECT_EQ(g_getVersionId(), one.after);
        EXPECT_FALSE(fs::exists(device / PACKAGE_FILE));
    }
}
}  // namespace
