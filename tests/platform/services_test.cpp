// The device as the client uses it: its files, its store, its loudspeaker and the net.
#include <arpa/inet.h>
#include <fcntl.h>
#include <gtest/gtest.h>
#include <poll.h>
#include <signal.h>
#include <sys/resource.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <future>

#include "platform/device/file_lock.h"
#include "platform/device/files.h"
#include "platform/device/sound.h"
#include "platform/device/store.h"
#include "platform/net/http.h"
#include "platform/random.h"
#include "platform/words.h"
#include "platform/xml.h"

namespace {
// A device with its own folders for installed and for written files. Records all reports.
class Device : public testing::Test {
protected:
    const std::string place = std::filesystem::temp_directory_path() / ("client_test_" + std::to_string(getpid()));
    std::vector<std::string> reports;

    void SetUp() override {
        std::filesystem::create_directories(place + "/installed/res/marlo/ccs");
        std::filesystem::create_directories(place + "/installed/res/ccs");
        folders = {place + "/installed", place + "/own", ""};
        onReport = [this](const std::string& line) { reports.push_back(line); };
    }

    void TearDown() override {
        folders = {};
        onReport = nullptr;
        std::filesystem::remove_all(place);
    }

    void put(const std::string& file, std::string_view content) {
        std::ofstream(place + "/" + file, std::ios::binary) << content;
    }

    static std::string readWhole(const std::string& file) {
        std::ifstream in(file, std::ios::binary);
        return {std::istreambuf_iterator<char>(in), {}};
    }

    std::string filesIn(const std::string& folder) {
        std::string names;
        for (const auto& each : std::filesystem::directory_iterator(place + "/" + folder))
            names += each.path().filename().string() + " ";
        return names;
    }
};
}  // namespace

TEST_F(Device, UpdatesLieOverInstalledFilesAndAnEditionOverBoth) {
    put("installed/res/ccs/UIBag.xml", "installed");
    EXPECT_EQ(readFile("res/ccs/UIBag.csb") + readFile("ccs/UIBag.csb"), "installedinstalled");
    EXPECT_TRUE(writeFile("res/ccs/UIBag.xml", "update"));
    EXPECT_EQ(readFile("res/ccs/UIBag.csb"), "update");
    put("installed/res/marlo/ccs/UIBag.xml", "marlo");
    folders.edition = "marlo";
    EXPECT_EQ(readFile("res/ccs/UIBag.csb"), "marlo");
    folders.edition = "";
    removeFile("res");
    EXPECT_EQ(readFile("res/ccs/UIBag.csb"), "installed");
    EXPECT_EQ(g_getdecode("res/ccs/UIAbsent.csb"), "");
}

TEST_F(Device, AnyTextCanNameAFile) {
    for (const char* path : {"ccs/", "ccs/a", "res/ccs/", "res/ccs/.csb", "ccs/a.b/", ".", "/", "font/", "csb", ".csb"})
        EXPECT_EQ(readFile(path), "") << path;
    EXPECT_TRUE(reports.empty());
}

TEST_F(Device, WhatCannotBeReadIsEmptyAndReported) {
    std::filesystem::create_directories(place + "/installed/folder");
    std::filesystem::create_symlink("/proc/self/mem", place + "/installed/worn");  // a file whose first byte fails
    EXPECT_EQ(readFile("worn"), "");
    EXPECT_EQ(contentOf(place + "/installed/folder"), "");
    EXPECT_EQ(reports.size(), 2u);
    EXPECT_FALSE(XmlFile(place + "/installed/folder").root());
}

TEST_F(Device, OneProgramAtATimeWorksWithAFile) {
    const std::string file = place + "/practice.db";
    auto first = std::make_unique<FileLock>(file);
    FileLock second(file);
    EXPECT_TRUE(!first->taken() && second.taken());
    EXPECT_FALSE(second.call(.05)) << "nobody looks";
    EXPECT_FALSE(first->called()) << "too late";
    const auto answer = std::async(std::launch::async, [&] {
        for (int i = 0; i < 500 && !first->called(); i++) usleep(10000);
    });
    EXPECT_TRUE(second.call(5));
    answer.wait();
    const auto end = std::async(std::launch::async, [&] {
        usleep(50000);
        first.reset();
    });
    EXPECT_FALSE(second.call(5)) << "it has ended instead";
    EXPECT_TRUE(!second.taken() && FileLock(file).taken());
    EXPECT_FALSE(FileLock("").taken() || FileLock(place + "/none/practice.db").taken());
}

TEST_F(Device, NoPathLeadsOutOfTheFolders) {
    put("secret", "secret");
    for (std::string path : {place + "/secret", std::string("../secret"), std::string("res/../../secret"),
                             std::string("..\\secret"), std::string("c:secret"), std::string(), std::string("..")}) {
        EXPECT_EQ(readFile(path), "") << path;
        EXPECT_FALSE(writeFile(path, "x")) << path;
        removeFile(path);
    }
    EXPECT_TRUE(std::filesystem::exists(place + "/secret"));
}

TEST_F(Device, ALongLogReachesTheDatabaseWhileTheStoreIsInUse) {
    const std::string file = place + "/store", text(40000, 'x');
    Store busy(file);
    for (int i = 0; i < 300; i++) busy.set(std::to_string(i), text);
    for (int i = 0; i < 3000 && std::filesystem::file_size(file) < 1000000; i++) usleep(10000);
    EXPECT_GE(std::filesystem::file_size(file), 1000000u);
    Store other(file);
    for (int i = 0; i < 300; i++) EXPECT_EQ(other.get(std::to_string(i)).size(), text.size());
}

TEST_F(Device, TheStoreKeepsTextsAndSurvivesADamagedFile) {
    const std::string file = place + "/store", odd = std::string("a\0b", 3) + "'\"\n";
    {
        Store store(file);
        store.set("music", "open");
        store.set("music", "");
        store.set("record", odd);
    }
    EXPECT_EQ(Store(file).get("record"), odd);
    EXPECT_EQ(Store(file).get("music") + Store(file).get("never set"), "");
    EXPECT_TRUE(reports.empty());

    put("store", "no database at all, but long enough to hold the header of one .....................................");
    auto fresh = std::make_unique<Store>(file);
    EXPECT_EQ(fresh->get("record"), "");
    fresh->set("record", "new");
    EXPECT_EQ(Store(file).get("record"), "new");
    EXPECT_EQ(reports.size(), 1u);

    // Damage behind the header only shows when a text is read. Only the texts at that place are lost.
    const auto key = [](int number) { return std::to_string(1000 + number); };
    for (int i = 0; i < 300; i++) fresh->set(key(i), std::string(500, 'x'));
    fresh.reset();
    std::string bytes = readWhole(file);
    const size_t page = bytes.find(key(150)) / 4096 * 4096;
    put("store", bytes.replace(page, 64, std::string(64, '\xff')));
    Store damaged(file);
    int lost = 0;
    for (int i = 0; i < 300; i++) lost += damaged.get(key(i)).empty();
    EXPECT_TRUE(lost > 0 && lost < 20) << lost;
    damaged.set(key(150), "new");
    EXPECT_EQ(damaged.get(key(150)) + damaged.get("record"), "newnew");
    EXPECT_TRUE(std::filesystem::exists(file + ".damaged"));

    // A table whose columns have other names.
    { Store(place + "/other").set("a", "b"); }
    bytes = readWhole(place + "/other");
    bytes.replace(bytes.find("value TEXT"), 5, "valu_");
    put("other", bytes);
    Store other(place + "/other");
    other.set("a", "c");
    EXPECT_EQ(Store(place + "/other").get("a"), "c");

    // A file that was cut off keeps the texts before the cut.
    {
        Store whole(place + "/cut");
        for (int i = 0; i < 300; i++) whole.set(key(i), std::string(500, 'x'));
    }
    std::filesystem::resize_file(place + "/cut", std::filesystem::file_size(place + "/cut") - 4096);
    EXPECT_EQ(Store(place + "/cut").get(key(0)).size(), 500u);
}

TEST_F(Device, WhatTheStoreCannotKeepIsTold) {
    std::string told;
    onStoreFault = [&](const std::string& file, StoreFault fault) {
        told += file.substr(file.rfind('/') + 1) + std::to_string(int(fault));
    };
    std::filesystem::create_directories(place + "/folder");
    Store(place + "/folder").set("a", "b");
    EXPECT_EQ(Store(place + "/folder").get("a"), "b") << "what lay in its place is set aside";
    Store nowhere(place + "/none/store");
    nowhere.set("a", "b");
    EXPECT_EQ(nowhere.get("a"), "b");
    EXPECT_EQ(std::exchange(told, ""), "folder0store1");

    Store full(place + "/full");
    full.set("a", "old");
    signal(SIGXFSZ, SIG_IGN);
    rlimit room{};
    getrlimit(RLIMIT_FSIZE, &room);
    const rlimit none{1, room.rlim_max};
    setrlimit(RLIMIT_FSIZE, &none);
    for (const char* text : {"b", "c"}) full.setAll({{"a", text}, {text, text}});
    EXPECT_EQ(full.get("a") + full.get("b"), "cb");
    EXPECT_EQ(Store(place + "/full").get("a"), "old");
    setrlimit(RLIMIT_FSIZE, &room);
    full.set("d", "d");
    EXPECT_EQ(told, "full2");
    const Store after(place + "/full");
    EXPECT_EQ(after.get("a") + after.get("b") + after.get("d"), "cbd");
    onStoreFault = nullptr;
}

TEST_F(Device, AFullDiskIsStillReadAndItsLogWrittenAnew) {
    const std::string file = place + "/store";
    signal(SIGXFSZ, SIG_IGN);
    rlimit room{};
    getrlimit(RLIMIT_FSIZE, &room);
    const auto leave = [&](uintmax_t bytes) {
        const rlimit most{bytes, room.rlim_max};
        setrlimit(RLIMIT_FSIZE, &most);
    };
    Store(file).set("a", "old");
    leave(1);
    Store store(file);
    EXPECT_EQ(store.get("a"), "old");
    leave(room.rlim_cur);
    store.set("a", "new");
    EXPECT_EQ(Store(file).get("a"), "new") << "another program can open it, too";

    for (int i = 0; i < 50; i++) store.set("a", std::string(2000, 'x'));
    leave(std::filesystem::file_size(file + "-wal"));  // from now on no file can grow beyond this size
    for (const char* text : {"b", "c"}) store.set("a", text);
    const std::string kept = Store(file).get("a");
    leave(room.rlim_cur);
    EXPECT_EQ(kept, "c");
}

TEST_F(Device, WhatCannotBeWrittenIsStillRead) {
    const struct {
        const char* folder;
        unsigned mode, ofFile;
        const char* seen;
    } cases[] = {
        {"shut folder", 0555, 0666, "old1 new"}, {"shut file", 0777, 0444, "old1 new"}, {"secret", 0777, 0, "1 new"}};
    const bool root = !getuid();

    for (const auto& [name, mode, ofFile, seen] : cases) {
        const std::string folder = place + "/" + name, file = folder + "/store";
        std::filesystem::create_directories(folder);
        Store(file).set("a", "old");
        std::filesystem::permissions(file, std::filesystem::perms(ofFile));
        std::filesystem::permissions(folder, std::filesystem::perms(mode));
        if (root) ASSERT_EQ(setresuid(65534, 65534, 0), 0);  // for a while, as root may open everything
        {
            std::string told;
            onStoreFault = [&](const std::string&, StoreFault fault) { told += std::to_string(int(fault)); };
            Store shut(file);
            told = shut.get("a") + told;
            shut.set("a", " new");
            EXPECT_EQ(told + shut.get("a"), seen) << name;
            onStoreFault = nullptr;
        }
        if (root) ASSERT_EQ(setresuid(0, 0, 0), 0);
        std::filesystem::permissions(folder, std::filesystem::perms(0755));
        EXPECT_FALSE(std::filesystem::exists(file + "-wal")) << "it could not be written later on";
    }
}

TEST_F(Device, SoundsPlayOrAreSilence) {
    std::filesystem::create_directories(place + "/own/res");
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    std::string wave("RIFF\x44\x08\0\0WAVEfmt \x10\0\0\0\1\0\1\0\x44\xac\0\0\x88\x58\1\0\2\0\x10\0data\x20\x08\0\0",
                     44);
    put("installed/res/click.wav", wave.append(2080, '\0'));
    for (const char* damaged : {"installed/res/broken.wav", "own/res/updated.wav"})
        put(damaged, "RIFF and nothing else");
    put("installed/res/updated.wav", wave);
    put("own/res/marlo/lantern.wav", "RIFF and nothing else");
    put("installed/res/lantern.wav", wave);
    const std::unique_ptr<Sound> device = soundDevice();
    EXPECT_EQ(device->play("res/absent.mp3"), 0);
    device->playMusic("res/absent.mp3", true);
    EXPECT_TRUE(reports.empty());
    const int number = device->play("res/click.wav");
    EXPECT_GT(number, 0);
    device->stop(number);
    EXPECT_NE(device->play("res/click.wav"), number) << "stopping the first sound again must not stop this one";
    device->playMusic("res/click.wav", true);
    EXPECT_TRUE(reports.empty());
    EXPECT_EQ(device->play("res/broken.wav"), 0);
    EXPECT_EQ(reports.size(), 1u);
    EXPECT_GT(device->play("res/updated.wav"), 0) << "the installed one";
    EXPECT_EQ(reports.size(), 2u);
    folders.edition = "marlo";
    EXPECT_GT(device->play("res/lantern.wav"), 0) << "the one of all editions";
    folders.edition = "";
}

namespace {
// A local web server that gives one answer, between two polls.
class Web {
    int listener = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0);
    sockaddr_in address{AF_INET, 0, {htonl(INADDR_LOOPBACK)}, {}};

public:
    std::string asked;

    Web() {
        socklen_t size = sizeof address;
        bind(listener, reinterpret_cast<sockaddr*>(&address), size);
        listen(listener, 8);
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
    }

    ~Web() { close(listener); }

    std::string url(const std::string& path) {
        return "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + path;
    }

    void serve(Http& http, const std::string& answer, const bool& done) {
        for (int client = -1, tries = 0; !done && tries < 3000; tries++) {
            http.poll();
            pollfd waiting{client < 0 ? listener : client, POLLIN, 0};
            if (poll(&waiting, 1, 1) < 1) continue;
            if (client < 0) {
                client = accept(listener, nullptr, nullptr);
                continue;
            }
            char bytes[4096];
            const ssize_t count = read(client, bytes, sizeof bytes);
            asked.append(bytes, size_t(std::max<ssize_t>(0, count)));
            if (asked.find("\r\n\r\n") == asked.npos) continue;
            EXPECT_EQ(write(client, answer.data(), answer.size()), ssize_t(answer.size()));
            close(client);
            client = -1;
        }
        EXPECT_TRUE(done);
    }
};
}  // namespace

static std::string page(const std::string& body, const char* status = "200 OK") {
    return std::string("HTTP/1.1 ") + status +
           "\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
}

TEST_F(Device, RequestsAlwaysComeBackAndFailuresAreEmpty) {
    const std::unique_ptr<Http> net = httpNetwork();
    setenv("http_proxy", "http://127.0.0.1:1", 1);  // must not be asked

    const struct {
        std::string answer, body;
        size_t most;
    } cases[] = {{page("success,7"), "success,7", 100},
                 {page("success"), "", 3},
                 {page("success", "404 Not Found"), "", 100},
                 {page("success", "302 Found\r\nLocation: file:///etc/passwd"), "", 100},
                 {"HTTP/1.1 200 OK\r\nContent-Length: 50\r\n\r\ncut off", "", 100}};

    for (auto& row : cases) {
        Web web;
        bool done = false;
        std::string body;
        Http::Request request{web.url("/pay?token=" + g_encodeURI("a b&c")), [&](auto& text) {
                                  body = text;
                                  done = true;
                              }};
        request.post = true;
        request.most = row.most;
        net->request(request);
        EXPECT_FALSE(done);
        web.serve(*net, row.answer, done);
        EXPECT_EQ(body, row.body) << row.answer;
        EXPECT_EQ(web.asked.substr(0, web.asked.find("\r\n")), "POST /pay?token=a%20b%26c HTTP/1.1");
    }
    unsetenv("http_proxy");
    for (const std::string& line : reports) EXPECT_EQ(line.find("token"), line.npos) << line;
    EXPECT_EQ(withoutSecrets("https://me:secret@host:1/a/b?sign=1"), "https://host:1/a/b");
}

TEST_F(Device, ADownloadIsThereOnceItIsWhole) {
    const std::unique_ptr<Http> net = httpNetwork();
    for (bool cut : {true, false}) {
        Web web;
        bool done = false, whole = false;
        double percent = -1;
        Http::Download download{web.url("/p1.zip"), "update/p1.zip", [&](bool good) {
                                    done = true;
                                    whole = good;
                                }};
        download.progress = [&](double now) { percent = now; };
        net->download(download);
        const std::string answer = page("an archive");
        web.serve(*net, answer.substr(0, answer.size() - (cut ? 4 : 0)), done);
        EXPECT_EQ(whole, !cut);
        EXPECT_EQ(percent, cut ? 60 : 100);
        EXPECT_EQ(readFile("update/p1.zip"), cut ? "" : "an archive");
        EXPECT_EQ(filesIn("own/update"), cut ? "" : "p1.zip ");
    }
}

TEST_F(Device, TwoClientsFetchTheSameFileAtOnce) {
    const std::unique_ptr<Http> nets[] = {httpNetwork(), httpNetwork()};
    Web webs[2];
    bool done[2] = {}, whole[2] = {};
    for (int i : {0, 1})
        nets[i]->download({webs[i].url("/p1.zip"), "update/p1.zip", [&, i](bool good) {
                               done[i] = true;
                               whole[i] = good;
                           }});
    removeCutDownloads("update/p1.zip");  // as when a third download starts
    for (int i : {0, 1}) {
        webs[i].serve(*nets[i], page("an archive"), done[i]);
        EXPECT_TRUE(whole[i]);
        EXPECT_EQ(readFile("update/p1.zip"), "an archive");
    }
    const pid_t ended = fork();
    if (!ended) _exit(0);
    waitpid(ended, nullptr, 0);
    writeFile("update/p1.zip." + std::to_string(ended) + "-1.part", "an arch");
    removeCutDownloads("update/p1.zip");
    EXPECT_EQ(filesIn("own/update"), "p1.zip ");
}

// Counts the lines that so many reports print. It runs in a process of its own, since reports of other tests would
// count towards the limit.
static int linesToldOf(int reports) {
    FILE* const log = tmpfile();
    dup2(fileno(log), STDERR_FILENO);
    for (int i = 0; i < reports; i++) report({"message ", i, " is unknown"});
    rewind(log);
    int lines = 0;
    for (int letter; (letter = fgetc(log)) != EOF;) lines += letter == '\n';
    return lines;
}

TEST(Reports, EndAfterSomeThousandLines) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_EXIT(_exit(linesToldOf(2000) == 2000 ? 0 : 1), testing::ExitedWithCode(0), "");
    EXPECT_EXIT(_exit(linesToldOf(20000) <= 3001 ? 0 : 1), testing::ExitedWithCode(0), "");
}

TEST(Random, TheSameSeedGivesTheSameNumbersInTheWholeRange) {
    seedRandom(7);
    std::vector<int64_t> first, seen(6);
    for (int i = 0; i < 600; i++) {
        first.push_back(randomNumber(1, 6));
        seen.at(size_t(first.back() - 1))++;
    }
    for (int64_t times : seen) EXPECT_GT(times, 50);
    seedRandom(7);
    for (int64_t number : first) EXPECT_EQ(randomNumber(1, 6), number);
    EXPECT_EQ(randomNumber(5, 5) + randomNumber(5, 2), 10);
    randomNumber(INT64_MIN, INT64_MAX);
}
