// Whatever comes from outside (texts, pictures' names, messages, the files of the device) may break one widget at most.
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <random>

#include "app/login/start.h"
#include "client.h"
#include "frame/config.h"
#include "frame/network.h"
#include "kit/rich_text.h"
#include "platform/device/files.h"
#include "platform/device/from_files.h"
#include "platform/device/store.h"
#include "platform/paint/canvas.h"
#include "platform/widgets/theme.h"
#include "practice_player.h"
#include "tables/load.h"

namespace {
namespace fs = std::filesystem;

// Nonsense may be reported, but nothing may throw.
struct Outside : testing::Test {
    Client client;

    Outside() {
        onReport = [](const std::string& line) {
            if (line.find(" failed") != line.npos) ADD_FAILURE() << line;
        };
    }

    void look() {
        Canvas canvas;
        canvas.begin(client.stage().size(), .1f);
        draw(client.stage().root, canvas);
        canvas.end();
    }
};

TEST_F(Outside, AnyTextAndAnyPictureCanBeDrawn) {
    Node& place = client.stage().root.add(std::make_unique<Node>()).setFill();
    const auto show = [&](const std::string& markup) {
        SCOPED_TRACE(markup);
        place.clear();
        setRich(place.add(std::make_unique<Node>(Node::Kind::Text)).setWrap(true).setSize(300, 200), markup);
        client.advance(0);
        look();
    };
    const std::vector<std::string> paths{
        "ccs/",        "ccs/a",      "res/ccs/",  "ccs/.csb",  ".",
        "/",           "..",         "font/",     "res/icon/", "res/icon/Item/item_.png",
        "look/stars-", "scene/none", "res/clips/"};
    for (const std::string& path : paths) {
        show("#I()" + path);
        show("#N(B)" + path);
        show("#N(E)" + path);
    }
    std::vector<std::string> pieces = paths;
    for (const char* piece : {"#",          "#C(",      "#C(#FF0000 Ux L#335778)",
                              "#I(T0)",     "#N(E)",    "#N(B)",
                              ")",          "(",        "\n",
                              " ",          "圣光",     "Stars",
                              "7",          "\xE4\xB8", "\xFF",
                              "\u200B",     "\uFEFF",   "😀",
                              "\t",         "%s",       "|",
                              "{\"cn\":\"", "……",       "\u202E"})
        pieces.emplace_back(piece);
    std::mt19937 random(7);
    for (int i = 0; i < 100; i++) {
        std::string text;
        for (size_t count = random() % 30; count > 0; count--) text += pieces[random() % pieces.size()];
        show(text);
    }
}

// --- messages --------------------------------------------------------------------------------------------------------
struct Place {
    const MessageType::Field* field;
    void* at;
};

void collect(const MessageType& type, void* message, std::vector<Place>& places) {
    for (const MessageType::Field* field = type.fields; field != type.fields + type.count; field++) {
        void* const at = static_cast<char*>(message) + field->offset;
        places.push_back({field, at});
        if (field->kind == MessageType::Record) collect(*field->record, at, places);
        for (size_t i = 0; field->kind == MessageType::Records && i < 3; i++)
            if (const void* record = field->record->at(at, i))
                collect(*field->record, const_cast<void*>(record), places);
    }
}

void spoil(const Place& place, std::mt19937& random) {
    const int64_t numbers[] = {0, 1, -1, 3, 1 << 20, INT32_MAX, INT64_MAX, -INT64_MAX};
    const std::string texts[] = {"",  "#I()ccs/", "0",        "-1",  "圣光", std::string(20000, '#'),
                                 "{", "a|b||",    "\xFF\xFE", "1=2="};
    const int64_t number = numbers[random() % std::size(numbers)];
    const std::string& text = texts[random() % std::size(texts)];
    switch (place.field->kind) {
        case MessageType::Number:
            *static_cast<int64_t*>(place.at) = number;
            break;
        case MessageType::Flag:
            *static_cast<bool*>(place.at) ^= true;
            break;
        case MessageType::Text:
            *static_cast<std::string*>(place.at) = text;
            break;
        case MessageType::Numbers:
            static_cast<std::vector<int64_t>*>(place.at)->assign(random() % 3, number);
            break;
        case MessageType::Texts:
            static_cast<std::vector<std::string>*>(place.at)->assign(random() % 3, text);
            break;
        case MessageType::Records:
            place.field->record->append(place.at);
            break;
        default:
            break;
    }
}

TEST_F(Outside, AMessageWithAnOddFieldCostsNothingElse) {
    client.logInVeteran().enterCity();
    Gamer server(Gamer::Veteran);  // its answers are real ones
    const std::vector<std::string> screens = screenNames();
    const std::vector<int> ids = messageIds();
    std::mt19937 random(7);
    for (int told = 0; told < 100;) {
        if (told % 10 == 0) client.openSample(screens[random() % screens.size()]);
        const MessageType& asked = *MessageType::find(ids[random() % ids.size()]);
        if (asked.id >= 10000 || std::string_view(asked.name).substr(0, 6) == "login.") continue;
        const std::unique_ptr<void, void (*)(void*)> request(asked.make(), asked.free);
        server.heard.clear();
        server.line->send(uint32_t(asked.id), encode(asked, request.get()));
        server.step();
        for (const auto& [id, bytes] : server.heard) {
            const MessageType& type = *MessageType::find(id);
            const std::unique_ptr<void, void (*)(void*)> answer(type.make(), type.free);
            ASSERT_TRUE(decode(type, bytes, answer.get()));
            std::vector<Place> places;
            collect(type, answer.get(), places);
            if (places.empty()) continue;
            const Place& place = places[random() % places.size()];
            spoil(place, random);
            SCOPED_TRACE(std::string(type.name) + " " + place.field->name);
            deliver(id, encode(type, answer.get()));
            client.advance(0);
            look();
            told++;
        }
    }
}

// --- files -----------------------------------------------------------------------------------------------------------
// The files on a device where the client has run, has been updated and has saved a game.
constexpr const char* FILES[] = {"store.db",
                                 "practice.db",
                                 "error.log",
                                 "update.zip",
                                 "update.new",
                                 "res/version",
                                 "res/version_big",
                                 "res/theme.xml",
                                 "res/theme/arena.xml",
                                 "res/look/arena.xml",
                                 "res/ccs/UILoginMain.xml",
                                 "res/images/login_bg.png",
                                 "res/font/body.otf",
                                 "res/banned_words.txt",
                                 "src/data/TAB_Describe_2"};

TEST(DamagedFiles, TheClientStartsAndAPlayerLogsIn) {
    const fs::path device = fs::temp_directory_path() / ("client_files_" + std::to_string(getpid()));
    enum { Nothing, Garbage, Folder, Worn, Kinds };

    for (int kind = 0; kind < Kinds; kind++)
        for (const bool sameInstallation : {true, false}) {
            SCOPED_TRACE(kind);
            fs::remove_all(device);
            for (const fs::path file : FILES) {
                fs::create_directories((device / file).parent_path());
                if (kind == Folder) fs::create_directories(device / file / "more");
                if (kind == Worn) fs::create_symlink("/proc/self/mem", device / file);  // its first byte fails
                if (kind == Nothing || kind == Garbage)
                    std::ofstream(device / file) << (kind == Garbage ? std::string(9999, '\x9f') : "");
            }
            if (sameInstallation) {  // else all updates are dropped at once
                fs::remove_all(device / "res/version_big");
                fs::copy("res/version_big", device / "res/version_big");
            }
            folders.writable = device;
            readAhead();
            Client client;
            onReport = nullptr;
            forgetFiles();
            store = std::make_unique<Store>(writablePath("store.db"));
            practice::World world({.file = writablePath("practice.db")});
            MyApp app;
            NetWorkManager::sharedInstance().start(world.line());
            useServer("http://127.0.0.1");
            app.run();
            client.advance(6).tap("Button_login_show").advance(.3);
            client.type("TextField_1", "lantern").type("TextField_2", "secret").tap("Button_regist").advance(.3);
            EXPECT_TRUE(client.shows("Panel_ready_login"));
            NetWorkManager::sharedInstance().disconnect();  // the world ends before the client
        }
    folders.writable = "";
    fs::remove_all(device);
    forgetFiles();
    initLocalDatasTab();
}
}  // namespace
