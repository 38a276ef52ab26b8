#include "standin/look_book.h"

#include <algorithm>
#include <cctype>
#include <sstream>

#include "platform/device/folder.h"
#include "platform/device/from_files.h"
#include "platform/widgets/attributes.h"
#include "platform/widgets/theme.h"
#include "standin/picture_family.h"

static std::vector<std::string> wordsOf(const std::string& text) {
    std::vector<std::string> words;
    std::istringstream from(text);
    for (std::string word; from >> word;) words.push_back(word);
    return words;
}

// Reads one element.
class LookBookReader {
public:
    LookBookReader(LookBook& book, const XmlFile& file, pugi::xml_node element)
        : _book(book), _file(file), _element(element), _place(file.place(element)) {}

    void readLand() {
        const Attributes given(
            _file, _element,
            {"name", "sky", "ridges", "floor", "horizon", "back", "ground", "wings", "moon", "air", "grass"});
        Land land{.sky = colors(given, "sky", 4),
                  .ridges = colors(given, "ridges", 3),
                  .floor = colors(given, "floor", 3),
                  .horizon = given.number("horizon", 548),
                  .back = use("group", given.word("back")),
                  .ground = use("group", given.word("ground")),
                  .air = choice(given, "air", {"snow", "embers", "petals", "fireflies"}),
                  .grass = given.flag("grass", true)};
        for (const std::string& group : wordsOf(given.word("wings"))) land.wings.push_back(use("group", group));
        std::istringstream moon(given.word("moon"));
        if (moon >> land.moon.group) {
            use("group", land.moon.group);
            if (!(moon >> land.moon.x >> land.moon.y >> land.moon.size))
                given.complain("moon takes a group, x, y, size");
        }
        for (const char letter : given.word("name")) land.seed = land.seed * 31 + uint8_t(letter);
        if (isFirst("land " + given.word("name"))) {
            _book._lands[given.word("name")] = std::move(land);
            _book._bareLands[given.word("name")].land = given.word("name");
        }
    }

    void readScene() {
        const Attributes given(_file, _element, {"name", "land", "main", "beside", "heroes", "dress"});
        DrawnScene scene;
        scene.land = use("land", given.word("land"));
        scene.main = use("group", given.word("main"));
        for (const std::string& group : wordsOf(given.word("beside"))) scene.beside.push_back(use("group", group));
        scene.heroes = wordsOf(given.word("heroes"));
        scene.dress = choice(given, "dress", {"lanterns", "curtain", "pennants"});
        for (const pugi::xml_node child : _element.children("Put")) {
            const Attributes put(_file, child, {"group", "x", "y", "size"});
            scene.puts.push_back(
                {use("group", put.word("group")), put.number("x"), put.number("y"), put.number("size", 1)});
        }
        if (isFirst("scene " + given.word("name"))) _book._scenes[given.word("name")] = std::move(scene);
    }

    void readPicture() {
        const Attributes given(_file, _element, {"name", "family", "groups", "as"});
        std::vector<std::string> paths = wordsOf(given.word("as"));
        for (const std::string& path : paths)
            if (namesScene(path)) use("scene", path.substr(path.find('/') + 1));
        for (const std::string& group : wordsOf(given.word("groups"))) paths.push_back("icon:" + use("group", group));
        if (paths.empty()) return given.complain("a picture needs `groups` or `as`");
        std::string families = given.word("family");
        std::transform(families.begin(), families.end(), families.begin(), [](char c) { return char(tolower(c)); });
        std::vector<std::string> keys;
        for (const std::string& family : wordsOf(families)) keys.push_back("family " + family);
        for (const std::string& name : wordsOf(given.word("name"))) keys.push_back("name " + name);
        for (const std::string& key : keys)
            if (isFirst("picture " + key)) _book._pictures[key] = paths;
    }

    void readIcon() {
        const Attributes given(_file, _element, {"name", "base", "main", "trim", "emblem", "ink", "size"});
        if (given.word("base").empty()) return given.complain("an icon needs a `base`");
        const auto color = [&](const char* name) {
            return given.word(name).empty() ? Color{0xF6, 0xB8, 0x3F} : colors(given, name, 1)[0];
        };
        const DrawnIcon icon{.base = use("group", given.word("base")),
                             .emblem = use("group", given.word("emblem")),
                             .main = color("main"),
                             .trim = color("trim"),
                             .ink = color("ink"),
                             .size = given.number("size", .5f)};
        for (const std::string& name : wordsOf(given.word("name")))
            if (isFirst("picture name " + name)) _book._icons[name] = icon;
    }

private:
    LookBook& _book;
    const XmlFile& _file;
    const pugi::xml_node _element;
    const std::string _place;

    bool isFirst(const std::string& what) {
        const auto [first, fresh] = _book._places.emplace(what, _place);
        if (!fresh) report({_place, ": a second ", what, ", the first is at ", first->second});
        return fresh;
    }

    std::string use(const char* kind, const std::string& name) {
        if (!name.empty()) _book._uses.push_back({kind, name, _place});
        return name;
    }

    static std::vector<Color> colors(const Attributes& given, const char* name, size_t count) {
        std::vector<Color> all;
        for (const std::string& word : wordsOf(given.word(name)))
            if (const auto color = themeColor(word)) all.push_back(*color);
        if (all.size() != count) given.complain({name, " takes ", count, " colours"});
        all.resize(count);
        return all;
    }

    static std::string choice(const Attributes& given, const char* name,
                              std::initializer_list<std::string_view> known) {
        const std::string word = given.word(name);
        if (!word.empty() && !std::count(known.begin(), known.end(), word)) given.complain({"no ", name, " ", word});
        return word;
    }
};

void LookBook::read(const XmlFile& file) {
    for (const pugi::xml_node element : file.root().children()) {
        const std::string_view kind = element.name();
        LookBookReader reader(*this, file, element);
        if (kind == "Land")
            reader.readLand();
        else if (kind == "Scene")
            reader.readScene();
        else if (kind == "Picture")
            reader.readPicture();
        else if (kind == "Icon")
            reader.readIcon();
        else if (kind != "Group")
            report({file.place(element), ": no element ", kind});
    }
}

void LookBook::check() const {
    for (const auto& [kind, name, place] : _uses) {
        if (kind == "group" && name.find('/') != name.npos) continue;  // its place is read when it is first shown
        if (!(kind == "group" ? hasShapes(name) : kind == "land" ? _lands.count(name) > 0 : scene(name) != nullptr))
            report({place, ": no ", kind, " ", name});
    }
}

const Land& LookBook::land(std::string_view name) const {
    constexpr Color NIGHT{0x3D, 0x2F, 0x63};
    static const Land plain{.sky = {4, NIGHT}, .ridges = {3, NIGHT}, .floor = {3, NIGHT}};
    const auto found = _lands.find(name);
    return found == _lands.end() ? plain : found->second;
}

const DrawnScene* LookBook::scene(std::string_view name) const {
    for (const auto* scenes : {&_scenes, &_bareLands})
        if (const auto found = scenes->find(name); found != scenes->end()) return &found->second;
    return nullptr;
}

const DrawnIcon* LookBook::icon(std::string_view name) const {
    const auto found = _icons.find(name);
    return found == _icons.end() ? nullptr : &found->second;
}

std::vector<std::string> LookBook::sceneNames() const {
    std::vector<std::string> names;
    for (const auto& [name, scene] : _scenes) names.push_back(name);
    return names;
}

bool namesScene(std::string_view path) {
    for (const char* kind : {"scene/", "header/"})
        if (path.rfind(kind, 0) == 0) return true;
    return false;
}

std::string LookBook::pathFor(std::string_view path) const {
    for (const char* kind : {"look/", "place/", "strip/"})
        if (path.rfind(kind, 0) == 0) return std::string(path);
    if (namesScene(path)) return std::string(path);
    const Wanted wanted(path);
    if (icon(wanted.name)) return std::string(path);
    auto found = _pictures.find("name " + wanted.name);
    if (found == _pictures.end()) found = _pictures.find("family " + wanted.family);
    if (found == _pictures.end()) return std::string(path);
    const std::vector<std::string>& paths = found->second;
    return paths[size_t(std::max<int64_t>(wanted.number - 1, 0)) % paths.size()];
}

const LookBook& lookBook() {
    static FromFiles<LookBook> book([] {
        LookBook all;
        for (const std::string& file : filesIn("res/look", ".xml")) all.read(XmlFile(file));
        all.check();
        return all;
    });
    return *book;
}
