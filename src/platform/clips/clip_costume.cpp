#include "platform/clips/clip_costume.h"

#include <algorithm>
#include <cstdlib>

#include "platform/paint/color.h"

namespace {
constexpr const char *HAIRS[] = {"6B4A3A", "F2C14E", "E9735A", "4A4E78", "F5EEDF",
                                 "7C5BB8", "3FA8A0", "F293B0", "3B3340", "B5D0F0"},
                     *SKINS[] = {"FFE2C8", "FFE2C8", "FBD0AE", "E9B088", "B97A56"},
                     *EYES[] = {"3E7BC4", "2F9E7E", "B4663A", "8B5AC9", "C94560", "3C3A66"},
                     *SUITS[][3] = {{"2FB6CE", "EAF6F7", "FF9F4A"}, {"3E83C9", "E6EEF8", "FFC94F"},
                                    {"2FAE9A", "F4F1E4", "F2704F"}, {"7E5BE0", "EADDFB", "FFD35C"},
                                    {"5B63D6", "E7E3FA", "F59AC0"}, {"A150C8", "F6E6F6", "7FE0DA"},
                                    {"EE6A3E", "FFE9CB", "4C3A52"}, {"D9483F", "FFE3C0", "FFC24A"},
                                    {"E08A2B", "FBEBD0", "7A3B2E"}, {"F4F0E4", "F3B63B", "4E8FD0"},
                                    {"FDF3DA", "E98B4A", "F3C04B"}, {"E8F1F7", "F0B93F", "6CA8DD"},
                                    {"4A3157", "C93A72", "FFC24A"}, {"7A2C50", "F2D7DF", "F0803C"},
                                    {"39385E", "A84FD0", "8CE0C8"}},
                     *MAGIC[][3] = {{"25B7CE", "B9F7FF", "14506E"},
                                    {"8A63EE", "EBD9FF", "3B2376"},
                                    {"F0643C", "FFE08A", "7A1E2C"},
                                    {"F0AE2C", "FFF8CE", "8A4B12"},
                                    {"C73A72", "FFC2DC", "3A1A48"}};  // of each camp: full, bright, dark

void dressMagic(Costume& costume, uint32_t camp) {
    costume.set("magic", MAGIC[camp - 1][0]);
    costume.set("shine", MAGIC[camp - 1][1]);
    costume.set("gloom", MAGIC[camp - 1][2]);
}

// A hero's number has five digits and begins with camp and profession; those of models and effects add to it.
struct Number {
    std::string digits;
    uint32_t value, worn = 0;  // worn: what follows "_"

    explicit Number(std::string_view id) : digits(id.substr(0, std::min({id.find('_'), id.size(), size_t(5)}))) {
        value = uint32_t(strtoul(digits.c_str(), nullptr, 10));
        if (const size_t line = id.find('_'); line < id.size())
            worn = uint32_t(strtoul(std::string(id.substr(line + 1)).c_str(), nullptr, 10));
    }

    uint32_t digit(size_t at, uint32_t most) const {
        const uint32_t given = digits.size() == 5 ? uint32_t(digits[at] - '0') : 0;
        if (given >= 1 && given <= most) return given;
        return 1 + value / (at ? 7 : 1) % most;
    }
};

void dressFigure(Costume& costume, std::string_view id) {
    const Number number(id);
    const uint32_t camp = number.digit(0, 5), profession = number.digit(1, 4);
    uint32_t chance = ((number.value + number.worn * 1009) * 97 + camp * 13 + profession * 31 + 7) * 2654435761u >> 7;
    const auto take = [&chance](uint32_t of) {
        const uint32_t chosen = chance % of;
        chance /= of;
        return chosen;
    };
    const auto set = [&costume](const char* name, uint32_t value) { costume.set(name, std::to_string(value)); };
    set("camp", camp);
    set("profession", profession);
    for (const char* part : {"gear", "back"}) set(part, camp);
    for (const char* part : {"body", "arm", "leg"}) set(part, profession);
    costume.set("hair", HAIRS[take(10)]);
    set("hairstyle", take(6));
    costume.set("skin", SKINS[take(5)]);
    costume.set("eye", EYES[take(6)]);
    const char* const* suit = SUITS[(camp - 1) * 3 + take(3)];
    costume.set("main", suit[0]);
    costume.set("sub", suit[1]);
    costume.set("trim", suit[2]);
    set("look", take(3));
    set("stature", take(3));
    costume.set("metal", "D8DFEA");
    costume.set("dark", "4A3550");
    costume.set("glow", "FFE27A");
    costume.set("sign", "FFF6DC");
    costume.set("ground", MAGIC[camp - 1][0]);
    dressMagic(costume, camp);
    static const char* const weapons[] = {"sword", "staff", "shield", "lantern"};
    costume.set("weapon", profession == 1 && camp == 3 ? "axe" : weapons[profession - 1]);
    costume.set("offhand", profession == 3 ? "hammer" : profession == 4 ? "book" : "");
    costume.set("halo", camp == 4 ? "gold" : "");
    costume.set("lid", "3A2440");
    set("artifact", 1 + (number.value + 4) % 5);                   // the artifacts' numbers begin at 60001
    if (number.digits == "10000") costume.set("silhouette", "1");  // a hero who hasn't been revealed yet
}

bool wear(Costume& costume, const ClipModel& model, std::string_view skin) {
    const auto found = model.skins.find(skin);
    if (found == model.skins.end()) return false;
    for (const auto& [key, value] : found->second) costume.set(key, value);
    return true;
}

// Applies the costume that the file has for the id's first five digits, which all models of that hero share. Then
// applies what the rest of the id says.
void wearOwn(Costume& costume, const ClipModel& model, std::string_view id) {
    const Number number(id);
    if (!model.skins.count(number.digits)) return;
    const Inks byNumber = costume.inks;
    wear(costume, model, "costumed");
    wear(costume, model, number.digits);
    if (number.worn && !wear(costume, model, number.digits + "_" + std::to_string(number.worn)))
        costume.inks = byNumber;  // an unknown skin at least changes the colours
    if (id.size() > 5 && id[5] == '9') wear(costume, model, "double");
}

// Hundreds of effects share a file; their numbers choose among its variants. A hero's effects begin with his number and
// have the colours of his camp; those that everybody uses are golden.
void dressEffect(Costume& costume, const ClipModel& model, std::string_view id) {
    const Number number(id);
    const bool common = number.digits.size() == 5 && (number.digits[1] < '1' || number.digits[1] > '4');
    const uint32_t camp = common ? 4 : number.digit(0, 5);
    const uint32_t all = uint32_t(strtoull(std::string(id).c_str(), nullptr, 10));
    // Only a few files choose pictures by the effect's id. In all others the effects share their pictures.
    const auto names = [](const ClipModel::Part& part) {
        return std::any_of(part.layers.begin(), part.layers.end(), [](const ClipModel::Layer& layer) {
            return layer.picture.find("{id}") != layer.picture.npos;
        });
    };
    if (std::any_of(model.parts.begin(), model.parts.end(), names)) costume.traits.emplace_back("id", std::string(id));
    costume.set("camp", std::to_string(camp));
    costume.set("variant", std::to_string(1 + (all * 2654435761u >> 16) % 4));
    dressMagic(costume, camp);
}
}  // namespace

bool Costume::operator==(const Costume& other) const {
    const auto same = [](const auto& one, const auto& two) {
        return one.first == two.first && one.second.r == two.second.r && one.second.g == two.second.g &&
               one.second.b == two.second.b;
    };
    return traits == other.traits &&
           std::equal(inks.slots.begin(), inks.slots.end(), other.inks.slots.begin(), other.inks.slots.end(), same);
}

std::string_view Costume::trait(std::string_view name) const {
    for (const auto& [key, value] : traits)
        if (key == name) return value;
    return "";
}

void Costume::set(std::string_view name, std::string_view value) {
    const auto into = [&](auto& list, auto&& fresh) {
        for (auto& [key, old] : list)
            if (key == name) return void(old = fresh);
        list.emplace_back(std::string(name), fresh);
    };
    if (const auto color = hexColor(value))
        into(inks.slots, *color);
    else
        into(traits, std::string(value));
}

bool Costume::fits(const ClipModel::Conditions& all) const {
    return std::all_of(all.begin(), all.end(), [this](const ClipModel::Condition& condition) {
        const auto& values = condition.values;
        return std::find(values.begin(), values.end(), trait(condition.trait)) != values.end();
    });
}

std::string Costume::fill(std::string_view text) const {
    std::string filled;
    for (size_t at = 0; at < text.size();) {
        const size_t open = std::min(text.find('{', at), text.size()), close = text.find('}', open);
        filled += text.substr(at, open - at);
        if (close == text.npos) break;
        filled += trait(text.substr(open + 1, close - open - 1));
        at = close + 1;
    }
    return filled;
}

Costume costumeOf(const ClipModel& model, ClipKind kind, std::string_view id, std::string_view skin) {
    Costume costume;
    const bool figure = kind == ClipKind::Body || kind == ClipKind::Anim || kind == ClipKind::Stay;
    if (figure)
        dressFigure(costume, id);
    else
        dressEffect(costume, model, id);
    wear(costume, model, "");
    if (figure) wearOwn(costume, model, id);
    wear(costume, model, id);
    if (!skin.empty()) wear(costume, model, skin);
    return costume;
}
