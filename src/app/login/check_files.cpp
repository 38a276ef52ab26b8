#include <SDL_mixer.h>

#include <filesystem>
#include <mutex>
#include <set>

#include "app/login/check.h"
#include "app/login/start.h"
#include "frame/settings_file.h"
#include "frame/texts.h"
#include "platform/clips/clip_model.h"
#include "platform/crew.h"
#include "platform/device/files.h"
#include "platform/device/folder.h"
#include "platform/device/score.h"
#include "platform/paint/bitmap.h"
#include "platform/paint/places.h"
#include "platform/text/faces.h"
#include "platform/tile_map.h"
#include "platform/widgets/node.h"
#include "platform/widgets/theme.h"
#include "proto/battle.h"
#include "standin/drawn_pictures.h"
#include "tables/load.h"

static std::mutex mutex;
static std::set<std::string> mistakes;

// Their paths below res/ ("icon/Item/item_8002.png"), as the chosen edition knows them.
static std::set<std::string> allFiles() {
    namespace fs = std::filesystem;
    std::set<std::string> names;
    for (const std::string& root : {folders.writable, folders.installed}) {
        std::error_code error;
        const fs::path res = fs::path(root) / "res";
        for (fs::recursive_directory_iterator file(res, error), end; !root.empty() && file != end;
             file.increment(error)) {
            if (!file->is_regular_file(error)) continue;
            const std::string name = file->path().lexically_relative(res), edition = "marlo/";
            if (name.compare(0, edition.size(), edition) != 0)
                names.insert(name);
            else if (folders.edition + "/" == edition)
                names.insert(name.substr(edition.size()));
        }
    }
    return names;
}

// What an XML file shows: a file, or what the client draws.
static void checkPictures(const XmlFile& file) {
    static std::map<std::string, bool> known;
    const auto exists = [](const std::string& path) {
        if (path.empty() || path.find('{') != path.npos || !g_getdecode(path).empty()) return true;
        const size_t before = mistakes.size();
        return isDrawn(path) && mistakes.size() == before;
    };
    struct Walker : pugi::xml_tree_walker {
        std::function<void(pugi::xml_node)> check;
        bool for_each(pugi::xml_node& node) override {
            check(node);
            return true;
        }
    } walker;
    walker.check = [&](pugi::xml_node node) {
        const std::string path = node.attribute("picture").value();
        const auto [picture, fresh] = known.try_emplace(path);
        if (fresh) picture->second = exists(path);
        if (!picture->second) report({file.place(node), ": there is no picture ", path});
    };
    file.root().traverse(walker);
}

static void checkSound(const std::string& file) {
    static const bool works = [] {
        SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);  // nobody is to hear it
        return Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, MIX_DEFAULT_CHANNELS, 1024) == 0;
    }();
    Mix_Music* const sound = works ? Mix_LoadMUS(file.c_str()) : nullptr;
    if (!sound) report({file, " is no sound: ", Mix_GetError()});
    Mix_FreeMusic(sound);
}

static void checkFile(const std::string& name) {
    const std::string file = g_getdecode("res/" + name), ending = std::filesystem::path(name).extension();
    const auto isIn = [&](const char* folder) { return name.compare(0, strlen(folder), folder) == 0; };
    if (ending == ".png") {
        Crew::get().add([file] {
            if (!readPicture(contentOf(file)).width) report({file, ": no picture that can be read"});
        });
    } else if (ending == ".ogg" || ending == ".mp3" || ending == ".wav") {
        checkSound(file);
    } else if (isIn("music/") || ending == ".jpg" || ending == ".jpeg" || ending == ".webp" || ending == ".gif") {
        report({file, ": only .png is shown, and .ogg, .mp3 and .wav are played"});
    } else if (ending == ".clip") {
        ClipModel::read(contentOf(file), file);
        checkPictures(XmlFile(file));
    } else if (isIn("ccs/") && ending == ".xml") {
        loadLayout("res/" + name);
        checkPictures(XmlFile(file));
    } else if (isIn("theme")) {
        checkPictures(XmlFile(file));
    } else if (ending == ".tmx") {
        TileMap{XmlFile(file)};
    } else if (ending == ".json") {
        SettingsFile{file};
    } else if (battle::BattleData record; isIn("report/") && ending == ".bin") {
        if (!decode(typeOf(&record), contentOf(file), &record) || record.round.empty())
            report({file, ": no battle that can be read"});
    }
}

std::set<std::string> checkInstallation() {
    mistakes.clear();
    const auto before = std::exchange(onReport, [](const std::string& problem) {
        if (problem.find(": left out, ") != problem.npos) return;  // as an operator may
        const std::lock_guard lock(mutex);
        mistakes.insert(problem);
    });
    readAhead();
    initLocalDatasTab();
    checkTables();
    reloadTheme();
    scores();
    fontFace(false);
    withoutBanned("");
    g_getVersionId();
    for (const std::string& file : filesIn("res/look/places", ".xml")) groupsOf(std::filesystem::path(file).stem());
    for (const std::string& name : allFiles()) checkFile(name);
    Crew::get().finish();
    onReport = before;
    return mistakes;
}
