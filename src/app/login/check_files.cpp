#include <SDL_mixer.h>
#include <unistd.h>

#include <algorithm>
#include <cstring>
#include <filesystem>
#include <functional>
#include <map>
#include <mutex>
#include <optional>
#include <set>
#include <utility>

#include "app/login/check.h"
#include "app/login/package.h"
#include "app/login/start.h"
#include "frame/config.h"
#include "frame/dlg_manager.h"
#include "frame/edition.h"
#include "frame/settings_file.h"
#include "frame/texts.h"
#include "platform/clips/clip_model.h"
#include "platform/crew.h"
#include "platform/device/archive.h"
#include "platform/device/files.h"
#include "platform/device/folder.h"
#include "platform/device/from_files.h"
#include "platform/device/score.h"
#include "platform/paint/bitmap.h"
#include "platform/paint/places.h"
#include "platform/text/faces.h"
#include "platform/tile_map.h"
#include "platform/widgets/node.h"
#include "platform/widgets/theme.h"
#include "proto/battle.h"
#include "standin/drawn_pictures.h"
#include "standin/look_book.h"
#include "tables/load.h"

namespace fs = std::filesystem;

static std::mutex mutex;
static std::set<std::string> mistakes;
static bool lookIsWhole;  // if not, missing pictures can't be told from drawn ones

// The paths of all files below res/ ("icon/Item/item_8002.png"), as the chosen edition sees them.
static std::set<std::string> allFiles() {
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

// Every picture that an XML file names must be a file, or drawn by the client.
static void checkPictures(const XmlFile& file) {
    static FromFiles<std::map<std::string, bool>> known;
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
        std::string path = node.attribute("picture").value();
        if (const std::string group = node.attribute("shapes").value(); !group.empty()) path = "look/" + group;
        const auto [picture, fresh] = known->try_emplace(path);
        if (fresh) picture->second = exists(path);
        if (!picture->second) report({file.place(node), ": there is no picture ", path});
    };
    file.root().traverse(walker);
}

static void checkSound(const std::string& file) {
    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);  // nobody is to hear it
    if (!Mix_QuerySpec(nullptr, nullptr, nullptr)) Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, MIX_DEFAULT_CHANNELS, 1024);
    Mix_Music* const sound = Mix_LoadMUS(file.c_str());
    if (!sound) report({file, " is no sound: ", Mix_GetError()});
    Mix_FreeMusic(sound);
}

static void checkFile(const std::string& name, const std::string& file) {
    const std::string ending = fs::path(name).extension();
    std::string kind = ending;  // in small letters: the client finds no .PNG, and this reports it
    std::transform(kind.begin(), kind.end(), kind.begin(), [](char c) { return char(tolower(uint8_t(c))); });
    constexpr std::string_view PICTURES[] = {".png", ".jpg", ".jpeg", ".webp", ".gif", ".bmp"};
    const auto isIn = [&](const char* folder) { return name.compare(0, strlen(folder), folder) == 0; };
    if ((isIn("look/") || isIn("clips/")) && ending != ".md") lookIsWhole &= !XmlFile(file).root().empty();
    if (ending == ".ogg" || ending == ".mp3" || ending == ".wav") {
        checkSound(file);
    } else if (isIn("music/") || std::count(std::begin(PICTURES), std::end(PICTURES), kind)) {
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

namespace {
// Installs packages in a temporary folder, which is removed by the destructor.
class TriedPackages {
public:
    explicit TriedPackages(const std::string& from) {
        folders.writable = _place;
        std::vector<std::string> versions;
        std::error_code error;
        for (fs::directory_iterator each(from, error), end; each != end; each.increment(error))
            if (each->path().extension() == ".zip") versions.push_back(each->path().stem());
        if (versions.empty()) report({from, " holds no VERSION.zip"});
        std::sort(versions.begin(), versions.end(), [](auto& one, auto& other) { return isLater(other, one); });
        for (const std::string& version : versions) {
            const std::string file = from + "/" + version + ".zip";
            fs::copy_file(file, writablePath(PACKAGE_FILE), error);
            const std::string fault = installPackage(md5Of(file), version, false);
            if (!fault.empty())
                report({file, ": ", fault});
            else
                for (const std::string& name : namesIn(file)) _packages[name] = file;
        }
    }

    // Replaces the temporary folder in a message by the package that the file has come with.
    std::string named(std::string mistake) const {
        const std::string place = _place + "/";
        for (size_t at; (at = mistake.find(place)) != mistake.npos;) {
            std::string package;
            for (const auto& [name, from] : _packages)
                if (mistake.compare(at + place.size(), name.size(), name) == 0) package = from + ": ";
            mistake.replace(at, place.size(), package);
        }
        return mistake;
    }

    ~TriedPackages() {
        std::error_code error;
        fs::remove_all(_place, error);
        folders.writable = _before;
        forgetFiles();
    }

private:
    const std::string _before = folders.writable,
                      _place = fs::temp_directory_path() / ("wujie_" + std::to_string(getpid()));
    std::map<std::string, std::string> _packages;  // by the names of their files
};
}  // namespace

static bool isAboutLook(const std::string& mistake) {
    for (const char* missing :
         {": there is no picture ", "no drawn picture ", ": no group ", ": no land ", ": no scene ", "no <Scene> in "})
        if (mistake.find(missing) != mistake.npos) return true;
    return false;
}

std::vector<std::string> checkInstallation(const std::string& variant, const std::string& packages) {
    mistakes.clear();
    lookIsWhole = true;
    const auto before = std::exchange(onReport, [](const std::string& problem) {
        if (problem.find(": left out, ") != problem.npos) return;  // operators may leave out columns
        const std::lock_guard lock(mutex);
        mistakes.insert(problem);
    });
    checkConfig(variant);
    std::optional<TriedPackages> tried;
    if (!packages.empty()) tried.emplace(packages);
    readAhead();
    initLocalDatasTab();
    checkTables();
    const std::string chosen = folders.edition;
    std::set<std::string> known;
    std::vector<std::string> pictures;
    for (const char* edition : {"", "marlo"}) {
        setEdition(edition);
        forgetFiles();
        lookBook();
        scores();
        fontFace(false);
        withoutBanned("");
        g_getVersionId();
        for (const std::string& file : filesIn("res/look/places", ".xml")) groupsOf(fs::path(file).stem());
        for (const std::string& screen : screenNames())
            if (const std::string layout = layoutOf(screen); !layout.empty())
                if (const std::string path = "res/ccs/" + layout; g_getdecode(path + ".csb").empty())
                    report({path, ".xml is missing"});
        for (const std::string& name : allFiles()) {
            const std::string file = g_getdecode("res/" + name);
            const bool fresh = known.insert(file).second;
            if (fresh && fs::path(file).extension() == ".png")
                pictures.push_back(file);
            else if (fresh || name.compare(0, 4, "ccs/") == 0)  // a layout may have parts for one edition only
                checkFile(name, file);
        }
    }
    setEdition(chosen);
    for (const std::string& file : pictures)
        Crew::get().add([file] {
            const std::string content = contentOf(file);
            if (!readPicture(content).width) report({file, pictureFault(content)});
        });
    Crew::get().finish();
    if (Mix_QuerySpec(nullptr, nullptr, nullptr)) Mix_CloseAudio();
    onReport = before;
    std::vector<std::string> told;
    for (const std::string& mistake : mistakes)
        if (lookIsWhole || !isAboutLook(mistake)) told.push_back(tried ? tried->named(mistake) : mistake);
    std::sort(told.begin(), told.end(), [](auto& one, auto& other) { return isLater(other, one); });  // 9 before 10
    return told;
}
