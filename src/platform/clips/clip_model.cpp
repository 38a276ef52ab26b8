#include "platform/clips/clip_model.h"

#include <algorithm>

#include "platform/device/files.h"
#include "platform/device/from_files.h"

static std::shared_ptr<const ClipModel> load(const std::string& file) {
    const std::string stored = g_getdecode(file);
    if (stored.empty()) return nullptr;
    const auto model = ClipModel::read(contentOf(stored), stored);
    const std::string installed = model->clips.empty() ? installedInstead(stored) : "";
    return installed.empty() ? model : ClipModel::read(contentOf(installed), installed);
}

static std::string_view firstWord(std::string_view event) { return event.substr(0, event.find('_')); }

static std::map<std::string, std::shared_ptr<const ClipModel>>& models() {  // null: there is no such file
    static FromFiles<std::map<std::string, std::shared_ptr<const ClipModel>>> all;
    return *all;
}

static std::string clipFolder(ClipKind kind) {
    static const char* const folders[] = {"sbody", "seffect", "sbuff", "sanim", "uieffect", "sstay"};
    return folders[size_t(kind)];
}

std::shared_ptr<const ClipModel> ClipModel::own(ClipKind kind, std::string_view id) {
    const std::string folder = clipFolder(kind);
    const std::string file = "res/" + folder + "/" + folder + "_" + std::string(id) + ".clip";
    const auto known = models().find(file);
    return known != models().end() ? known->second : models()[file] = load(file);
}

// 60001 is the model of the first artifact.
static bool isArtifact(std::string_view id) { return id.size() == 5 && id[0] == '6'; }

std::shared_ptr<const ClipModel> ClipModel::standIn(ClipKind kind, std::string_view id, ClipUse use) {
    static const char* const effects[] = {"effect", "cast", "shot", "hit", "support"};
    const std::string name = kind == ClipKind::Effect      ? effects[size_t(use)]
                             : kind == ClipKind::Buff      ? "buff"
                             : kind == ClipKind::Interface ? "interface"
                             : isArtifact(id)              ? "artifact"
                                                           : "puppet";
    auto& model = models()["res/clips/" + name + ".clip"];
    if (!model) model = load("res/clips/" + name + ".clip");
    if (!model) model = std::make_shared<ClipModel>();
    return model;
}

const ClipModel::Clip* ClipModel::clip(std::string_view name) const {
    auto found = clips.find(name);
    if (found == clips.end()) found = clips.find(first);
    return found == clips.end() ? nullptr : &found->second;
}

// Used when even the default file can't be read, so that battles still go on.
static ClipInfo unreadable(std::string_view clip, ClipUse use) {
    const bool acts = clip == "att" || clip.find("skill") != clip.npos || use == ClipUse::Support;
    return {.length = 1,
            .events = acts ? std::vector<ClipEvent>{{.3, "faqi_1"}, {.6, "back"}} : std::vector<ClipEvent>()};
}

ClipInfo clipInfo(ClipKind kind, std::string_view id, std::string_view clip, ClipUse use) {
    const auto own = ClipModel::own(kind, id), standIn = ClipModel::standIn(kind, id, use);
    const ClipModel::Clip* usual = standIn->clip(clip);
    const auto found = own ? own->clips.find(clip) : standIn->clips.end();
    if (!own || found == own->clips.end()) return usual ? usual->info : unreadable(clip, use);
    ClipInfo info = found->second.info;
    if (const std::string ends = usual ? usual->ends : ""; !ends.empty()) {
        const auto isEnd = [&](const ClipEvent& event) {
            return ends == firstWord(ends) ? event.name == ends : firstWord(event.name) == firstWord(ends);
        };
        if (std::none_of(info.events.begin(), info.events.end(), isEnd)) info.events.push_back({info.length, ends});
    }
    return info;
}

Point clipAnchor(ClipKind kind, std::string_view id, std::string_view name) {
    const auto own = ClipModel::own(kind, id);
    for (const auto& model : {own, ClipModel::standIn(kind, id, ClipUse::None)})
        if (const auto found = model ? model->anchors.find(name) : decltype(model->anchors.find(name)){};
            model && found != model->anchors.end())
            return found->second;
    return {};
}
