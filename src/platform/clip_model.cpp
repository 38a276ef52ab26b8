#include "platform/clip_model.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <pugixml.hpp>
#include <sstream>

#include "platform/words.h"

namespace {
std::vector<std::string> words(const char* text) {
    std::istringstream from(text);
    std::vector<std::string> all;
    for (std::string word; from >> word;) all.push_back(word);
    return all;
}

class Reader {
public:
    Reader(const std::string& text, const std::string& file) : text(text), file(file) {}
    std::shared_ptr<const ClipModel> read() {
        pugi::xml_document document;
        if (const auto result = document.load_buffer(text.data(), text.size()); !result)
            complain(result.offset, result.description());
        for (pugi::xml_node clip : document.child("Model").children("Clip")) readClip(clip);
        return model;
    }

private:
    const std::string &text, &file;
    const std::shared_ptr<ClipModel> model = std::make_shared<ClipModel>();

    void complain(ptrdiff_t offset, const Words& what) {
        const auto end = text.begin() + std::clamp<ptrdiff_t>(offset, 0, ptrdiff_t(text.size()));
        report({file, ":", 1 + long(std::count(text.begin(), end, '\n')), ": ", what});
    }
    // Seconds that a clip can last or an event can stand at.
    double seconds(pugi::xml_node node, const std::string& number, double least) {
        char* end = nullptr;
        const double value = strtod(number.c_str(), &end);
        if (*end || number.empty() || !std::isfinite(value)) {
            complain(node.offset_debug(), {"no number: ", number});
            return least;
        }
        return std::clamp(value, least, 600.);
    }
    void readClip(pugi::xml_node node) {
        ClipModel::Clip clip;
        clip.info.length = seconds(node, node.attribute("length").as_string("0"), .01);
        clip.info.loop = node.attribute("loop").as_bool();
        clip.ends = node.attribute("ends").value();
        const auto events = words(node.attribute("events").value());
        if (events.size() % 2) complain(node.offset_debug(), "events are pairs of time and name");
        for (size_t i = 0; i + 1 < events.size(); i += 2)
            clip.info.events.push_back({std::min(seconds(node, events[i], 0), clip.info.length), events[i + 1]});
        std::stable_sort(clip.info.events.begin(), clip.info.events.end(),
                         [](const ClipEvent& a, const ClipEvent& b) { return a.at < b.at; });
        for (const std::string& name : words(node.attribute("name").value())) {
            if (model->first.empty()) model->first = name;
            model->clips[name] = clip;
        }
    }
};

std::shared_ptr<const ClipModel> load(const std::string& file) {
    std::ifstream in(file);
    if (!in) return nullptr;
    std::stringstream text;
    text << in.rdbuf();
    return ClipModel::read(text.str(), file);
}

std::string_view firstWord(std::string_view event) { return event.substr(0, event.find('_')); }
}  // namespace

std::shared_ptr<const ClipModel> ClipModel::read(const std::string& text, const std::string& file) {
    return Reader(text, file).read();
}

std::shared_ptr<const ClipModel> ClipModel::own(ClipKind kind, std::string_view id) {
    static const char* const folders[] = {"sbody", "seffect", "sbuff", "sanim", "uieffect", "sstay"};
    static std::map<std::string, std::shared_ptr<const ClipModel>> all;
    const std::string folder = folders[size_t(kind)], file = "res/" + folder + "/" + folder + "_" + std::string(id);
    const auto known = all.find(file);
    return known != all.end() ? known->second : all[file] = load(file + ".clip");
}

std::shared_ptr<const ClipModel> ClipModel::standIn(ClipKind kind, ClipUse use) {
    static std::map<std::string, std::shared_ptr<const ClipModel>> all;
    static const char* const effects[] = {"effect", "cast", "shot", "hit", "support"};
    const std::string name = kind == ClipKind::Effect      ? effects[size_t(use)]
                             : kind == ClipKind::Buff      ? "buff"
                             : kind == ClipKind::Interface ? "interface"
                                                           : "puppet";
    auto& model = all[name];
    if (!model) model = load("res/clips/" + name + ".clip");
    if (!model) model = std::make_shared<ClipModel>();
    return model;
}

ClipInfo clipInfo(ClipKind kind, std::string_view id, std::string_view clip, ClipUse use) {
    const auto own = ClipModel::own(kind, id), standIn = ClipModel::standIn(kind, use);
    auto usual = standIn->clips.find(clip);
    if (usual == standIn->clips.end()) usual = standIn->clips.find(standIn->first);
    const auto found = own ? own->clips.find(clip) : standIn->clips.end();
    if (!own || found == own->clips.end()) return usual == standIn->clips.end() ? ClipInfo{} : usual->second.info;
    ClipInfo info = found->second.info;
    if (const std::string& ends = usual->second.ends; !ends.empty()) {
        const auto isEnd = [&](const ClipEvent& event) {
            return ends == firstWord(ends) ? event.name == ends : firstWord(event.name) == firstWord(ends);
        };
        if (std::none_of(info.events.begin(), info.events.end(), isEnd)) info.events.push_back({info.length, ends});
    }
    return info;
}
